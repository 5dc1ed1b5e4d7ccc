import { expect, expectNotice, openAddress, test } from './fixtures'

const store = '/pages/system/socialSources/warehouseManagement'

test('a corrected stock is booked, logged and counted', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/inventoryCorrection`)
  const oil = page.getByRole('row', { name: /废机油/ })
  await oil.getByRole('textbox').fill('1a2.5')
  await expectNotice(page, '请输入正确的数字！', () =>
    page.getByRole('button', { name: '确认修改' }).click(),
  )
  await oil.getByRole('textbox').fill('12.5')
  await page.getByRole('button', { name: /贮存设施 废电池库A区/ }).click()
  await page.getByRole('option', { name: '废电池库B区' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '确认修改' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(oil.getByRole('cell').first()).toHaveText('12.5')
  await expect(oil.getByRole('textbox')).toHaveValue('')

  await openAddress(page, `${store}/inventoryCorrectionRecord`)
  const log = page.getByRole('listitem')
  await expect(log).toHaveCount(1)
  await expect(log).toContainText('仓库管理员-李仓修正了库存重量信息')
  await expect(log).toContainText(/废机油.*修正后：\s*12.5吨/s)

  await openAddress(page, `${store}/statisticalChart`)
  await page.getByRole('radio', { name: '废矿物油' }).click()
  await expect(page.getByRole('row', { name: /废机油/ }).last()).toContainText('12.5')
})
