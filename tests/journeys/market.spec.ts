import type { Page } from '@playwright/test'
import { expect, expectNotice, test } from './fixtures'
import { changeReplies } from './steps'

const recycler = '13800000051'
const warehouse = '13800000052'

const openOrders = (page: Page) =>
  page.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '订单' }).click()

const cardOf = (page: Page, weight: string) =>
  page.getByRole('article').filter({ hasText: `合计：${weight}KG` })

async function choose(page: Page, field: string, option: string) {
  await page.getByRole('button', { name: field }).click()
  await page.getByRole('dialog').getByRole('option', { name: option }).click()
}

test("a recycler's delivery is weighed by the warehouse and confirmed", async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(recycler)
  await openOrders(page)
  await page.getByRole('button', { name: '新增送仓' }).click()
  const send = page.getByRole('button', { name: '确认发送至仓库' })
  await expectNotice(page, '请选择危废类型！', () => send.click())
  await choose(page, '请选择危废类型', '废铜')
  await choose(page, '请选择仓库', '城东再生仓')
  await expectNotice(page, '至少填写一个产品的重量！', () => send.click())
  await page.getByLabel('光亮铜线').fill('100.5')
  await expect(page.getByText('合计：100.5KG')).toBeVisible()
  await send.dblclick()
  await page.getByRole('alertdialog').getByRole('button', { name: '返回列表' }).click()
  await expect(page.getByText('查询结果（1）')).toBeVisible()
  await expect(cardOf(page, '100.5')).toContainText('城东再生仓')

  // The recycler withdraws the order, corrects the weight and sends it again.
  await page.getByRole('button', { name: '送仓撤回' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByLabel('光亮铜线')).toHaveValue('100.5')
  await page.getByLabel('光亮铜线').fill('80')
  await send.click()
  await page.getByRole('alertdialog').getByRole('button', { name: '返回列表' }).click()
  await expect(page.getByText('查询结果（1）')).toBeVisible()
  await expect(cardOf(page, '80')).toBeVisible()

  // A price published after the order does not change its amount.
  await desk.post('recycle-prices', { id: '530400', price: 50 })
  await logIn(warehouse)
  await openOrders(page)
  await page.getByRole('button', { name: '废铜' }).click()
  await cardOf(page, '80').getByRole('button', { name: '确认' }).click()
  const deduction = page.getByLabel('扣减(KG)').first()
  const back = page.getByRole('button', { name: '确认发送至回收员' })
  await expectNotice(page, '扣减不能大于等于毛重', () => deduction.fill('80'))
  await back.click()
  await expect(deduction).toBeFocused()
  await expect(deduction).toHaveValue('80')
  await deduction.fill('-5')
  await expect(page.getByText('总金额：--')).toBeVisible()
  await page.getByLabel('扣减(KG)').last().fill('0')
  await deduction.fill('0.5')
  await expect(page.getByText('总重量：79.5KG')).toBeVisible()
  await expect(page.getByText('总金额：¥4889.25')).toBeVisible()
  await desk.post('faults', { path: 'prodOrder/editOrder', kind: '500', times: 1 })
  await back.click()
  await expect(back).toBeEnabled()
  await back.click()
  await expect(page.getByText('查询结果（0）')).toBeVisible()

  await logIn(recycler)
  await openOrders(page)
  await page.getByRole('button', { name: '废铜' }).click()
  await page.getByRole('tab', { name: '重量确认' }).click()
  await expect(cardOf(page, '79.5')).toContainText('80/0.5/79.5')

  // The warehouse has corrected a weight since the list was loaded.
  const details = /prodOrder\/\d+$/
  await changeReplies<{ totalWeight: number }>(
    page,
    details,
    ([order]) => (order!.totalWeight = 78),
  )
  await expectNotice(page, '订单已更新，请核对！', () =>
    cardOf(page, '79.5').getByRole('button', { name: '确认' }).click(),
  )
  await page.unroute(details)
  // What else has changed there is kept. The details may lack fields and be rounded differently.
  const changes = { remark: '已改', status: null, orderId: null, totalFee: 4889.3 }
  await changeReplies<object>(page, details, ([order]) => Object.assign(order!, changes))
  const confirmed = page.waitForRequest(/prodOrder\/updateStatus/)
  await cardOf(page, '79.5').getByRole('button', { name: '确认' }).click()
  expect((await confirmed).postDataJSON()).toMatchObject({ remark: '已改', status: 3 })
  await expect(page.getByText('查询结果（0）')).toBeVisible()
  await page.getByRole('tab', { name: '已完成' }).click()
  await expect(cardOf(page, '79.5')).toContainText('¥4889.25')
})

test('a form that stays open for the next delivery takes the prices of that moment', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(recycler)
  await openOrders(page)
  await page.getByRole('button', { name: '新增送仓' }).click()
  for (const price of [61.5, 50]) {
    await choose(page, '请选择危废类型', '废铜')
    await choose(page, '请选择仓库', '城东再生仓')
    await page.getByLabel('光亮铜线').fill('100')
    // A new price may come while the form is being filled in.
    await desk.post('recycle-prices', { id: '530400', price })
    const sent = page.waitForRequest(/prodOrder\/addOrder/)
    await page.getByRole('button', { name: '确认发送至仓库' }).click()
    expect((await sent).postDataJSON()).toMatchObject({ detailList: [{ price }, {}] })
    await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  }
})

test('a warehouse publishes its prices, for all kinds at once', async ({ page, logIn }) => {
  await logIn(warehouse)
  await page.getByRole('button', { name: '发布报价' }).click()
  await page.getByRole('region', { name: '启动电池' }).getByLabel('产品价格').fill('8.88')
  await page.getByRole('radio', { name: '废铜' }).click()
  const copper = page.getByRole('region', { name: '光亮铜线' })
  const price = copper.getByLabel('产品价格')
  await price.fill('')
  await price.pressSequentially('92..50')
  // The first tap leaves the field, the second one meets it as it was left.
  for (let tap = 0; tap < 2; tap++) {
    await page.getByRole('button', { name: '确认' }).click()
    await expect(price).toBeFocused()
    await expect(price).toHaveValue('92..50')
  }
  await price.fill('60.')
  await page.getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('¥8.88')).toBeVisible()
  await page.getByRole('button', { name: '废铜' }).click()
  await expect(page.getByText('¥60', { exact: true })).toBeVisible()
})

test('a double tap on "确认" completes one order, not the next one too', async ({
  page,
  logIn,
}) => {
  await logIn(recycler)
  await openOrders(page)
  await page.getByRole('tab', { name: '重量确认' }).click()
  await expect(page.getByText('查询结果（8）')).toBeVisible()
  const confirm = page.getByRole('button', { name: '确认', exact: true }).first()
  await Promise.all([page.waitForResponse(/updateStatus/), confirm.dblclick({ delay: 50 })])
  await expect(page.getByText('查询结果（7）')).toBeVisible()
  await page.getByRole('tab', { name: '重量确认' }).click()
  await expect(page.getByText('查询结果（7）')).toBeVisible()
})

test('a delivery that was withdrawn stays so, though an old list still offers to weigh it', async ({
  page,
  logIn,
}) => {
  await logIn(warehouse)
  await openOrders(page)
  await changeReplies<{ status: number }>(page, /prodOrder\/\d+$/, ([order]) => (order!.status = 4))
  await page.getByRole('button', { name: '确认', exact: true }).first().click()
  await expectNotice(page, '订单已更新，请核对！', () =>
    page.getByRole('button', { name: '确认发送至回收员' }).click(),
  )
})

test.describe('without the details of an order', () => {
  test.use({ expectedErrors: ['Failed to load resource'] })

  test('it is confirmed as listed if they are refused, not if they are lost', async ({
    page,
    logIn,
  }) => {
    await logIn(recycler)
    await openOrders(page)
    await page.getByRole('tab', { name: '重量确认' }).click()
    const confirm = page.getByRole('button', { name: '确认', exact: true }).first()
    const details = /prodOrder\/\d+$/
    await page.route(details, (route) => route.abort())
    await expectNotice(page, '网络服务开小差', () => confirm.click())
    await page.unroute(details)
    await page.route(details, (route) => route.fulfill({ json: { code: 403 } }))
    await expect(page.getByText('查询结果（8）')).toBeVisible()
    await confirm.click()
    await expect(page.getByText('查询结果（7）')).toBeVisible()
  })
})

test('each party may take only its own steps, on its own orders', async ({ desk, request }) => {
  async function call(userName: string, path: string, data?: object) {
    const session = await desk.post<{ access_token: string }>('session', { userName })
    const headers = { Authorization: `Bearer ${session.access_token}` }
    const method = data ? 'POST' : 'GET'
    const reply = await request.fetch(`/prod-api${path}`, { method, headers, data })
    return (await reply.json()) as { code: number; rows: object[] }
  }
  const orders = '/biz/prodOrder'
  const [created] = (await call(recycler, `${orders}/list?status=1`)).rows
  const [weighed] = (await call(recycler, `${orders}/list?status=2`)).rows
  const [producer, operator] = ['13800000021', '13800000053']
  const cases: [user: string, path: string, body: object | undefined, code: number][] = [
    [producer, '/biz/joint/getRecyclePage', undefined, 403],
    [producer, '/biz/joint/getWareHouse', undefined, 403],
    [producer, `${orders}/list`, undefined, 403],
    [producer, `${orders}/updateStatus`, { ...created, status: 4 }, 403],
    [recycler, '/biz/joint/getWasteList?tenantCode=other', undefined, 500],
    [recycler, '/bizpc/joint/getWareProduct?warehouseId=7000101', undefined, 403],
    [recycler, `${orders}/editOrder`, created, 403],
    [recycler, `${orders}/updateStatus`, { ...created, status: 3 }, 500],
    [warehouse, '/bizpc/joint/getWareProduct?warehouseId=7000102', undefined, 403],
    [warehouse, `${orders}/addOrder`, created, 403],
    [warehouse, `${orders}/updateStatus`, { ...weighed, status: 3 }, 403],
    [warehouse, `${orders}/updateStatus`, { ...weighed, status: 4 }, 500],
    [operator, '/bizpc/joint/editWareProduct', [], 403],
    [operator, `${orders}/editOrder`, created, 200],
  ]
  for (const [user, path, body, code] of cases) {
    expect((await call(user, path, body)).code, `${user} ${path}`).toBe(code)
  }
})
