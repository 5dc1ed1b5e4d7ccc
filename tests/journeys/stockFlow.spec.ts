import { calmly, expect, expectNotice, openAddress, test } from './fixtures'

const driver = '/pages/system/socialSources/driver'
const reviews = '/pages/system/socialSources/common/reviewProcess'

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

test('the keeper checks what was received and pushes it to the driver', async ({
  page,
  desk,
  logIn,
}) => {
  const [order] = await desk.get<{ id: string; tripartiteName: string }[]>('orders?status=DHSQR')
  await desk.post('orders/receive', { id: order!.id })
  await logIn('13800000004')
  await openAddress(page, `${reviews}/poundList`)
  const first = page.getByRole('listitem').first()
  await expect(first).toContainText(order!.tripartiteName)
  const id = /BD\d+/.exec((await first.textContent())!)![0]
  await first.getByRole('button').click()

  await page.getByRole('button', { name: '修改' }).click()
  const tare = page.getByLabel('皮重')
  await tare.fill('9999.999')
  await expect(tare).toHaveValue('9999.99')
  await expectNotice(page, '毛重必须大于皮重！', () => tare.blur())
  await expect(tare).toHaveValue('')
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('3160', { exact: true })).toBeVisible()
  await expectNotice(page, '提交成功', () => page.getByRole('button', { name: '推送' }).click())
  await expect(page.getByRole('heading', { name: '过磅单审批' })).toBeVisible()
  await expect(page.getByText(id)).toBeHidden()
})
