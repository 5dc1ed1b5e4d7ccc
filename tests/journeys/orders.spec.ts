import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, changeReplies } from './steps'

test('a waiting order is corrected, and list, details and label show it', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000001')
  await desk.post('driver/ready', { userName: '13800000001' })
  await openAddress(page, '/pages/system/socialSources/driver/myOrder?isBack=true')
  await desk.post('faults', { path: 'status=YRK', kind: 'slow', ms: 400, times: 1 })
  const late = page.waitForResponse(/status=YRK/)
  await page.getByRole('tab', { name: '已入库' }).click()
  await page.getByRole('tab', { name: '待入库' }).click()
  const first = page.getByRole('listitem').first()
  await expect(first).toContainText('0.25吨')
  await late
  await expect(page.getByText('查询结果（8）')).toBeVisible()
  await first.getByRole('button', { name: '修改' }).click()

  await expect(page.getByRole('heading', { name: '修改订单' })).toBeVisible()
  await expect(page.getByLabel('经办人')).toHaveValue('李建国')
  await page.getByRole('button', { name: /^动力电池 预估重量/ }).click()
  const editor = page.getByRole('dialog', { name: '已选：动力电池' })
  await expect(editor.getByLabel('重量')).toHaveValue('250')
  await editor.getByLabel('重量').fill('320')
  await editor.getByRole('button', { name: '确定' }).click()
  const submit = button(page, '确认并报送国家平台')
  // The warehouse may have received it while the form was open.
  const details = /cfGetInfo/
  await changeReplies<{ status: string }>(page, details, ([order]) => (order!.status = 'YRK'))
  await expectNotice(page, '该订单已入库或退单，不能修改！', () => submit.click())
  await page.unroute(details)
  const saved = page.waitForRequest(/socialSource\/edit$/)
  await submit.click()
  // The store, not its account.
  expect((await saved).postDataJSON()).toMatchObject({ sysAccount: { companyId: '3001' } })

  await expect(first).toContainText('0.32吨')
  await expect(first).toContainText('2816.00元')
  await first.getByRole('button', { name: '打印废物标签' }).click()
  await expect(page.getByRole('dialog', { name: '打印预览' })).toContainText('0.32吨')
  await page.getByRole('button', { name: '关闭' }).click()
  await first.getByText(/SHD\d+/).click()
  await expect(page.getByText('共 0.32 吨')).toBeVisible()
})
