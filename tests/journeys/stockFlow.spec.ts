import { calmly, expect, expectNotice, openAddress, test } from './fixtures'

const driver = '/pages/system/socialSources/driver'

test('a driver rejects a weigh ticket, and his lists follow', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, `${driver}/weighingSheet`)
  const number = (await page
    .getByText(/^磅单号：/)
    .first()
    .textContent())!
  await page.getByText(number).click()
  await page.getByRole('button', { name: '驳回' }).click()
  const dialog = page.getByRole('dialog')
  await expectNotice(page, '请填写审批意见！', () =>
    dialog.getByRole('button', { name: '确认' }).click(),
  )
  await dialog.getByLabel('审批意见').fill('毛重不对')
  await expectNotice(page, '提交成功', () =>
    dialog.getByRole('button', { name: '确认' }).click(calmly),
  )
  await expect(page.getByText('驳回时间')).toBeVisible()
  await expect(page.getByText('毛重不对')).toBeVisible()
  await expect(page.getByRole('button', { name: '驳回' })).toBeHidden()

  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByText(number)).toBeHidden()
  await page.getByRole('tab', { name: '已驳回' }).click()
  await expect(page.getByText(number)).toBeVisible()
})
