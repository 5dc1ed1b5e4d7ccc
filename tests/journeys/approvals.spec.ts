import type { Page, Route } from '@playwright/test'
import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { acceptDialog, button, changeReplies, savedName } from './steps'

const common = '/pages/system/socialSources/common'
const reviews = `${common}/reviewProcess`

const cards = (page: Page) => page.getByRole('article')
const opinion = (page: Page) => page.getByRole('dialog').getByLabel('审批意见')

async function openTile(page: Page, name: string) {
  await openAddress(page, `${reviews}/index`)
  await button(page, name).click()
}

/** Confirms the open decision dialog with a double tap. */
async function confirm(page: Page, text?: string) {
  if (text) await opinion(page).fill(text)
  await expectNotice(page, '提交成功', () => button(page, '确认').dblclick({ delay: 100 }))
}

/** Collects the bodies that are posted to a path. */
function postsTo(page: Page, path: string) {
  const bodies: Record<string, unknown>[] = []
  page.on('request', (request) => {
    if (request.url().endsWith(path)) bodies.push(request.postDataJSON())
  })
  return bodies
}

test('an out-of-warehouse application is reassigned, passed, shipped and booked', async ({
  page,
  logIn,
  desk,
}) => {
  test.slow()
  const audits = postsTo(page, '/outApplyMain/audit')
  const application = (serial: string) =>
    cards(page).filter({ hasText: new RegExp(`CK\\d{8}${serial}`) })

  await logIn('13800000009')
  await openTile(page, '出库申请')
  await expectNotice(page, '请先选择需要转签的出库记录', () => button(page, '批量转签').click())
  await application('007').getByRole('checkbox').click()
  await application('006').getByRole('checkbox').click()
  await button(page, '批量转签').click()
  await expectNotice(page, '请先选择转签的人员。', () => button(page, '确认转签').click())
  const search = page.getByPlaceholder('请输入姓名或手机号搜索...')
  await search.fill('韩')
  await search.press('Enter')
  await page.getByRole('button', { name: /韩梅（办公室负责人）/ }).click()
  await expectNotice(page, '转签成功', () => button(page, '确认转签').click())
  await expect(button(page, '确认转签')).toBeDisabled()
  await expect(cards(page)).toHaveCount(1)
  await expect(page.getByText('已选0项')).toBeVisible()
  expect(audits).toMatchObject([{ id: '88007,88006', isTurn: 'Y', nextApplyRoleKey: 'bgsfzr' }])

  await logIn('13800000013')
  await openTile(page, '出库申请')
  await expect(cards(page)).toHaveCount(2)
  await application('007').getByRole('heading').click()
  await expect(page.getByRole('row', { name: /^小计/ })).toContainText('350.5')
  await expect(page.getByRole('row', { name: /^合计/ }).first()).toHaveText('合计270.5')
  await button(page, '驳回').click()
  await expect(page.getByRole('radio')).toContainText('市场部后勤周静')
  await expectNotice(page, '请填写驳回意见！', () => button(page, '确认').click())
  await confirm(page, '毛利太低')
  await expect(button(page, '通过')).toBeDisabled()
  await expect(application('006')).toBeVisible()
  await expect(cards(page)).toHaveCount(1)

  for (const phone of ['13800000013', '13800000012', '13800000010']) {
    await logIn(phone)
    await openTile(page, '出库申请')
    await application('006').getByRole('heading').click()
    await button(page, '通过').click()
    await confirm(page)
  }
  expect(audits).toHaveLength(5)

  await logIn('13800000004')
  await openAddress(page, '/pages/system/socialSources/warehouseManagement/outWarehouseApply')
  await expect(page.getByText('查询结果（5）')).toBeVisible()
  await button(page, '出库').last().click()
  await page.getByRole('button', { name: /运输公司/ }).click()
  await page.getByRole('option', { name: '安顺危险货物运输有限公司' }).click()
  await page.getByLabel('车牌号').fill('京B7F301')
  await page.getByLabel('驾驶员').fill('孔令军')
  await page.getByLabel('电话', { exact: true }).fill('13800000033')
  await page.getByRole('button', { name: /交付时间/ }).click()
  await button(page, '确定').click()
  await button(page, '确认').click()

  const codes = await desk.get<{ kind: string; list: { name: string; code: string }[] }[]>('codes')
  const labels = codes.find((one) => one.kind === '仓库标签')!.list
  await button(cards(page).filter({ hasText: '废有机溶剂' }), '扫码').click()
  await expect(page.getByText('已扫批次: 0')).toBeVisible()
  await desk.post('phone', { codes: [labels.findLast((one) => /^废溶剂/.test(one.name))!.code] })
  await button(page, '扫码').click()
  await expect(page.getByText('已扫批次: 1')).toBeVisible()
  await page.getByLabel('重量(KG)').last().fill('500')
  await button(page, '保存').click()
  await button(page, '确认出库').click()
  await page.getByLabel('毛重(KG)').fill('12510')
  await page.getByLabel('皮重(KG)').fill('12000')

  const { access_token } = await desk.post<{ access_token: string }>('session', {
    userName: '13800000010',
  })
  const headers = { Authorization: `Bearer ${access_token}` }
  const figures = async () => {
    const data = { type: 'ZHWF' }
    const report = await page.request.post('/prod-api/bizpc/report/jyReport', { headers, data })
    const stock = await page.request.get('/prod-api/biz/warehouse/getCount', { headers })
    return { ...(await report.json()).data[0], ...(await stock.json()).data }
  }
  const before = await figures()
  await expectNotice(page, '提交出库计划成功', () => button(page, '提交出库').click())
  const after = await figures()
  expect(after.realCount - before.realCount).toBeCloseTo(-0.5)
  expect(after.ckWeight - before.ckWeight).toBeCloseTo(0.5)
  const varieties = await page.request.get('/prod-api/biz/app/homePage/hsSumWeightByWaste1', {
    headers,
  })
  expect((await varieties.json()).data).toContainEqual(
    expect.objectContaining({ cellType: '废溶剂', outWeight: 0.5, surplusWeight: 1.982 }),
  )
  expect(after.ckTotalPrice - before.ckTotalPrice).toBeCloseTo(0.5 * 4200)

  // The papers show gross minus tare, not the scanned weight.
  await openTile(page, '过磅单')
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(cards(page).filter({ hasText: '废有机溶剂' })).toContainText(/废物重量\s*510\s*KG/)

  for (const [phone, action] of [
    ['13800000004', '推送'],
    ['13800000016', '审核'],
    ['13800000005', '审核'],
  ] as const) {
    await logIn(phone)
    await openTile(page, '出库单')
    const order = cards(page).filter({ hasText: '废有机溶剂' })
    await expect(order).toContainText(/0\.510*吨/)
    await order.getByRole('checkbox').click()
    await button(page, action).click()
    await confirm(page)
    await expect(order).toBeHidden()
  }
})

test('commission tables are decided in a batch that contains exactly the selected rows', async ({
  page,
  logIn,
  desk,
}) => {
  const batches = postsTo(page, '/commissionMain/auditBatch')
  const ticks = cards(page).getByRole('checkbox')
  await logIn('13800000009')
  await openTile(page, '提成计算')
  await expectNotice(page, '请选择数据！', () => button(page, '审核').click())
  await page.getByText('全选').click()
  await ticks.nth(1).click()
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(cards(page)).toHaveCount(7)
  await page.getByRole('tab', { name: '待处理' }).click()
  await expect(ticks.first()).toBeChecked()
  await page.getByRole('searchbox').fill('无此人')
  await page.keyboard.press('Enter')
  await expect(page.getByText('暂无数据')).toBeVisible()
  await button(page, '取消').click()
  await expect(ticks.first()).toBeChecked()
  await expect(page.getByText('已选9项')).toBeVisible()

  // A selected table that is decided on its own page is deselected.
  await cards(page).first().getByRole('heading').click()
  const file = page.getByRole('button', { name: /^\d{4}年\d\d月业务提成计算表\.pdf$/ })
  expect(await savedName(page, () => file.click())).toBe((await file.innerText()).trim())
  await button(page, '驳回').click()
  await opinion(page).fill('金额有误')
  await button(page.getByRole('dialog'), '取消').click()
  await button(page, '驳回').click()
  await expect(opinion(page)).toHaveValue('金额有误')
  await confirm(page)
  await expect(page.getByText('已选8项')).toBeVisible()

  await desk.post('faults', { path: 'auditBatch', kind: '500', times: 1, msg: '服务繁忙' })
  await button(page, '审核').click()
  await expect(opinion(page)).toHaveValue('同意')
  await opinion(page).fill('同意发放')
  await expectNotice(page, '服务繁忙', () => button(page, '确认').click())
  await confirm(page)
  await expect(page.getByText('已选0项')).toBeVisible()
  expect(batches).toHaveLength(3)
  expect(batches[2]).toEqual({
    list: [3, 4, 5, 6, 7, 8, 9, 10].map((serial) => ({ id: String(71000 + serial) })),
    states: 'TY',
    remark: '同意发放',
    role: 'yw_gm',
  })

  await logIn('13800000013')
  await openTile(page, '提成计算')
  await expect(cards(page)).toHaveCount(9)
})

test('a batch that is refused in part keeps only its undecided rows', async ({ page, logIn }) => {
  await logIn('13800000009')
  await openTile(page, '提成计算')
  await page.getByText('全选').click()
  await expect(page.getByText('已选10项')).toBeVisible()
  await page.route(
    '**/auditBatch',
    (route) => {
      const body = route.request().postDataJSON() as { list: unknown[] }
      return route.continue({ postData: { ...body, list: [...body.list.slice(2), { id: '0' }] } })
    },
    { times: 1 },
  )
  await button(page, '审核').click()
  await expectNotice(page, '数据不存在', () => button(page, '确认').click())
  await expect(page.getByText('已选2项')).toBeVisible()
  await confirm(page)
})

test('an invoice application is read with its files and passed by three roles', async ({
  page,
  logIn,
}) => {
  const invoice = cards(page).filter({ hasText: '科达仪器厂' })
  await logIn('13800000007')
  await openTile(page, '开票申请')
  await invoice.getByRole('heading').click()
  await button(page, '预览对账单#12&附页.pdf').click()
  const agree = page.getByRole('alertdialog').getByRole('button', { name: '确定' })
  expect(await savedName(page, () => agree.click())).toBe('对账单#12&附页.pdf')
  await button(page, '预览付款回单.png').click()
  const picture = page.locator('.van-image-preview img')
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBe(320)
  await page.goBack()
  await button(page, '审核').click()
  await confirm(page)
  await expect(cards(page)).toHaveCount(2)

  for (const phone of ['13800000009', '13800000005']) {
    await logIn(phone)
    await openTile(page, '开票申请')
    await invoice.getByRole('checkbox').click()
    await button(page, '审核').click()
    await confirm(page)
    await expect(invoice).toBeHidden()
  }
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(invoice).toContainText('已完成')
  await invoice.getByRole('heading').click()
  await expect(page.getByRole('img', { name: '已通过' })).toBeVisible()
  await expect(button(page, '审核')).toBeHidden()
})

test('a profit statement keeps the opinion after a failure, and an early back refreshes the list', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000007')
  await openTile(page, '利润测算审批')
  await expect(cards(page)).toHaveCount(2)
  await cards(page).first().getByRole('heading').click()
  await expect(page.getByRole('row', { name: /^合计/ }).first()).toContainText('3.75')
  await button(page, '通过').click()
  await expectNotice(page, '请填写审批意见！', () => button(page, '确认').click())
  await opinion(page).fill('测算合理')
  await desk.post('faults', { path: '/approve', kind: '500', times: 1, msg: '服务繁忙' })
  await expectNotice(page, '服务繁忙', () => button(page, '确认').click())
  await button(page, '驳回').click()
  await expect(opinion(page)).toHaveValue('')
  await opinion(page).fill('毛利太低')
  await button(page, '取消').click()
  await button(page, '通过').click()
  await expect(opinion(page)).toHaveValue('测算合理')
  await confirm(page)
  await page.goBack()
  await expect(cards(page)).toHaveCount(1)
})

test('a to-do opens a transport-cost settlement, which each role passes once', async ({
  page,
  logIn,
}) => {
  await logIn('13800000016')
  await openAddress(page, `${common}/messageReminder`)
  await page.getByRole('button', { name: /运输成本结算单待审批/ }).click()
  const file = page.getByRole('button', { name: /运输成本结算单\.pdf$/ })
  expect(await savedName(page, () => file.click())).toMatch(/^\d{4}年\d\d月运输成本结算单\.pdf$/)
  await button(page, '审核').click()
  await confirm(page)
  await expect(file).toBeHidden()

  await openTile(page, '运输成本')
  await page.getByRole('tab', { name: '已处理' }).click()
  await cards(page).first().getByRole('heading').click()
  await expect(page.getByText('秦峰：同意')).toBeVisible()
  await expect(button(page, '审核')).toBeHidden()
})

test('the retry of a refused batch includes a row that has moved to the next page', async ({
  page,
  logIn,
}) => {
  let ids = Array.from({ length: 25 }, (_, at) => String(at + 1))
  await page.route(/commissionMain\/list/, (route) => {
    const end = Number(new URL(route.request().url()).searchParams.get('pageNum')) * 10
    const rows = ids.slice(end - 10, end).map((id) => ({ id, preparer: `第${id}号` }))
    return route.fulfill({ json: { code: 200, rows, total: ids.length } })
  })
  const changes = [() => ids.unshift('new'), () => (ids = ids.slice(11))]
  await page.route('**/auditBatch', (route) => {
    changes.shift()!()
    return route.fulfill({ json: { code: 500, msg: '服务繁忙' } })
  })
  const batches = postsTo(page, '/auditBatch')
  await logIn('13800000009')
  await openTile(page, '提成计算')
  for (const name of ['第1号', '第10号']) {
    // Without scrolling, which would load the next page.
    await cards(page).filter({ hasText: name }).getByRole('checkbox').dispatchEvent('click')
  }
  await button(page, '审核').click()
  await expectNotice(page, '服务繁忙', () => button(page, '确认').click())
  await button(page, '确认').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.getByText('已选0项')).toBeVisible()
  const list = [{ id: '1' }, { id: '10' }]
  expect(batches).toMatchObject([{ list }, { list }])
})

test('a decision dialog closes when a reload shows that its rows are gone', async ({
  page,
  logIn,
}) => {
  await logIn('13800000009')
  await openTile(page, '提成计算')
  await cards(page).first().getByRole('checkbox').click()
  await page.route(/commissionMain\/list/, async (route) => {
    await opinion(page).waitFor()
    await route.fulfill({ json: { code: 200, rows: [], total: 0 } })
  })
  await pullDown(page)
  await button(page, '审核').click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
})

test('a refused reassignment is retried without the rows that are gone', async ({
  page,
  logIn,
  desk,
}) => {
  const audits = postsTo(page, '/outApplyMain/audit')
  await logIn('13800000009')
  await openTile(page, '出库申请')
  for (const at of [0, 1]) await cards(page).nth(at).getByRole('checkbox').click()
  await button(page, '批量转签').click()
  await page.getByRole('button', { name: /韩梅（办公室负责人）/ }).click()
  await desk.post('faults', { path: 'outApplyMain/audit', kind: '500', times: 1, msg: '已被处理' })
  await changeReplies(page, /getAuditList/, (rows) => rows.shift())
  await expectNotice(page, '已被处理', () => button(page, '确认转签').click())
  await expectNotice(page, '转签成功', () => button(page, '确认转签').click())
  expect(audits[1]!['id']).toBe(String(audits[0]!['id']).split(',')[1])
})

for (const [phone, tile, listPath, isOnCard] of [
  ['13800000009', '出库申请', 'getAuditList', false],
  ['13800000004', '合同审批', 'auditList', true],
] as const) {
  test(`a decided card of ${tile} is gone before the reload arrives`, async ({ page, logIn }) => {
    await logIn(phone)
    await openTile(page, tile)
    await expect(cards(page).first()).toBeVisible()
    await page.route(new RegExp(listPath), () => {})
    if (!isOnCard) await cards(page).first().getByRole('heading').click()
    await button(page, '通过').first().click()
    await confirm(page, '同意')
    await expect(page.getByRole('tab', { name: '待处理' })).toBeVisible()
    await expect(cards(page)).toHaveCount(0)
  })
}

test.describe('behind a gateway that gives up', () => {
  test.use({ expectedErrors: ['504'] })

  test('a contract that was passed all the same is gone when the approver looks', async ({
    page,
    logIn,
  }) => {
    await logIn('13800000008')
    await openTile(page, '合同审批')
    const gateway = async (route: Route) => {
      const response = await route.fetch()
      await route.fulfill({ response, status: 504, body: '' })
    }
    await page.route(/contract\/audit$/, gateway, { times: 1 })
    await button(page, '通过').click()
    await button(page.getByRole('dialog'), '确认').click()
    await acceptDialog(page)
    await expect(cards(page)).toHaveCount(0)
  })
})
