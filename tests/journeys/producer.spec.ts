import type { Page } from '@playwright/test'
import type { GenerationOrder } from '../../src/api/waste/generationOrderApi'
import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { changeReplies } from './steps'

const work = '/pages/system/waste/work'
const signInPage = '/pages/system/socialSources/salesperson/signIn/index'

async function choose(page: Page, field: string, option: string): Promise<void> {
  await page
    .getByRole('button', { name: new RegExp(`^${field}`) })
    .first()
    .click()
  await page.getByRole('option', { name: option }).click()
}

async function pack(page: Page): Promise<void> {
  await choose(page, '材质', '塑料')
  await choose(page, '包装', '塑料桶')
  await choose(page, '容积', '1立方米')
  await page.getByLabel('包装数量').fill('2')
  await choose(page, '贮存设施', '1号危废间')
  await page.getByRole('option', { name: 'B区' }).click()
}

test('a batch is registered, corrected and read again', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${work}/putWarehouseInfo/index`)
  const save = page.getByRole('button', { name: '确认登记' })
  await save.click()
  await expect(page.getByText('请先填写【产生日期】！').first()).toBeVisible()
  await page.getByRole('button', { name: /^产生日期/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await choose(page, '危废去向', '危废入仓')
  await choose(page, '材质', '金属')
  await choose(page, '包装', '铁桶')
  await choose(page, '容积', '200升')
  await save.click()
  await expect(page.getByText('请先填写【危废名称】！').first()).toBeVisible()
  await choose(page, '废物名称', '废乳化液')
  await expect(page.getByText('HW09')).toBeVisible()
  await expect(page.getByText(/^BZ90000709/)).toBeVisible()

  const weight = page.getByLabel('危废重量')
  await weight.fill('1.1234567')
  await weight.blur()
  await expect(weight).toHaveValue('1.1234567')
  await weight.fill('1.123456')
  await page.getByLabel('容器/包装数量').fill('2')
  const isTested = page.getByRole('switch', { name: '是否化验' })
  await isTested.click()
  await save.dblclick()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()

  const first = page.getByRole('listitem').first()
  await expect(first).toContainText('待入库')
  await first.getByRole('button', { name: '修改' }).click()
  await expect(weight).toHaveValue('1.123456')
  await weight.fill('0.9')
  await expect(isTested).toBeChecked()
  await isTested.click()
  const details = /zcwfGetInfo/
  await changeReplies<GenerationOrder>(page, details, ([one]) => (one!.status = 'YQR'))
  await expectNotice(page, '该批次已确认，不能修改！', () => save.click())
  await page.unroute(details)
  await save.click()
  await expect(page.getByText('废物列表（')).toBeVisible()
  await first.getByRole('button', { name: '查看' }).click()
  await expect(page.getByText('0.9吨')).toBeVisible()
  await expect(page.getByText('危废入仓')).toBeVisible()
  await expect(save).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('listitem').nth(1)).toContainText('废乳化液')

  // Corrected and confirmed while the list was open.
  await changeReplies<GenerationOrder>(page, details, ([one]) =>
    Object.assign(one!, { status: 'YQR', wasteRelationId: 'R2' }),
  )
  await first.getByRole('button', { name: '修改' }).click()
  await expect(page.getByText('0.9吨')).toBeVisible()
  await expect(page.getByRole('definition').filter({ hasText: '废油漆桶' })).toBeVisible()
  await expect(save).toBeHidden()
})

test('waste is weighed into the store, labelled, applied for and ready to leave', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000022')
  await desk.post('waste', { userName: '13800000022', weight: 0.2 })
  await openAddress(page, `${work}/inConfirmation/index`)
  const rows = page.getByRole('listitem')
  await expect(rows).toHaveCount(3)
  const store = page.getByRole('button', { name: '入库', exact: true })
  await page.getByRole('checkbox', { name: '全选' }).click()
  await page.getByRole('button', { name: '引用重量' }).click()
  await expect(page.getByText('只可选择同一废物名称的记录！')).toBeVisible()
  await rows.filter({ hasText: '含铜污泥' }).getByRole('checkbox').click()
  await page.getByRole('button', { name: '引用重量' }).click()
  await expect(page.getByText('共0.8吨')).toBeVisible()
  await page.getByRole('button', { name: '自动称重' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('共0.85吨')).toBeVisible()

  await store.click()
  const count = page.getByLabel('包装数量')
  await count.fill('1.5')
  await count.blur()
  await expect(count).toHaveValue('1.5')
  await pack(page)
  await page.getByRole('button', { name: '确认', exact: true }).dblclick()
  await page.getByRole('button', { name: '打印预览' }).click()
  const label = page.getByRole('dialog', { name: '打印预览' })
  await expect(label).toContainText('华晨电子材料有限公司')
  await expect(label).toContainText('0.85')
  await label.getByRole('button', { name: '关闭' }).click()
  await expect(rows).toHaveCount(1)
  await page.getByRole('tab', { name: '确认记录' }).click()
  await expect(rows.first()).toContainText('1号危废间 / B区')

  await openAddress(page, `${work}/transitApplication/index`)
  await rows.first().click()
  await expect(page.getByText('总重量0.85吨')).toBeVisible()
  await page.getByRole('button', { name: '发起转运申请' }).click()
  await choose(page, '危废去向', '清源危废处置有限公司')
  await page.getByRole('button', { name: '编辑' }).click()
  await page.getByLabel('收运地点').fill('南门 A&B #5%')
  const apply = page.getByRole('button', { name: '提交申请' })
  await apply.click()
  await expect(page.getByText('请先保存收运地点！').first()).toBeVisible()
  await page.getByRole('button', { name: '保存' }).click()
  await apply.click()
  await expect(page.getByText('请先填写预约拉运日期!').first()).toBeVisible()
  await page.getByRole('button', { name: /^预约拉运日期/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await apply.dblclick()
  await expect(rows.first()).toContainText('已申请')
  await rows.first().getByRole('button', { name: '查看' }).click()
  await expect(page.getByText('未出库')).toBeVisible()
  await expect(page.getByText('0.850000')).toBeVisible()

  // It is due out only once a car has been assigned.
  await openAddress(page, '/pages/system/waste/index/outWarehouseInfo/index')
  await page.getByRole('tab', { name: '待出库' }).click()
  await expect(rows.first()).not.toContainText('0.85吨')
  await desk.post('transfers', { stage: 'assigned' })
  await page.getByRole('tab', { name: '出库记录' }).click()
  await page.getByRole('tab', { name: '待出库' }).click()
  await expect(rows.first()).toContainText('0.85吨')
})

test('unstored waste is confirmed as self-used or outsourced, or sent back', async ({
  page,
  logIn,
}) => {
  await logIn('13800000021')
  await openAddress(page, `${work}/selfUsedConfirmation/index`)
  const rows = page.getByRole('listitem')
  await expect(rows).toHaveCount(3)
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  const first = rows.first()
  await first.getByRole('checkbox').click()
  await confirm.click()
  await expect(page.getByText('请输入必填项！')).toBeVisible()
  await choose(page, '自行利用/处置设施名称', '包装桶清洗线')
  await first.getByRole('button', { name: /日期/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await first.getByRole('button', { name: '获取重量' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(first.getByRole('textbox')).toHaveValue('0.85')
  await rows.last().getByRole('textbox').fill('0.4')
  await confirm.dblclick()
  await expect(rows).toHaveCount(2)
  await expect(rows.last().getByRole('textbox')).toHaveValue('0.4')
  await page.getByRole('tab', { name: '已确认' }).click()
  await expect(first).toContainText('0.85吨')

  // Another of the company's wastes may have the same national code.
  await changeReplies<{ id: string; name: string }>(page, /app\/waste\/getList/, (wastes) =>
    wastes.unshift({ ...wastes.find(({ name }) => name === '废活性炭')!, id: '1', name: '废滤芯' }),
  )
  await openAddress(page, `${work}/outConfirmation/index`)
  await expect(rows).toHaveCount(2)
  await first.click()
  await page.getByRole('button', { name: '退回' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(rows).toHaveCount(1)
  await expect(first).toContainText('废活性炭')
  await first.click()
  await expect(page.getByText('已选1笔')).toBeVisible()
  await confirm.click()
  await pack(page)
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('stored waste is scanned, weighed and shipped, and the home updates', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000021')
  await openAddress(page, '/pages/system/waste/index/outWarehouseInfo/index')
  const codes = await desk.get<{ kind: string; list: { code: string }[] }[]>('codes')
  const [first, second] = codes.find((one) => one.kind === '产废标签')!.list
  // The lower one is offered while the list is empty.
  await expect(page.getByText('暂无数据')).toBeVisible()
  const scan = page.getByRole('button', { name: '扫码', exact: true }).last()
  const endScan = page.getByRole('button', { name: '关闭扫码' })
  await desk.post('phone', { codes: [first!.code] })
  await scan.click()
  await expect(page.getByText('二维码内容识别如下：')).toBeVisible()
  await endScan.click()

  const rows = page.getByRole('listitem')
  const submit = page.getByRole('button', { name: '提交', exact: true })
  await expect(rows).toHaveCount(1)
  await rows.getByRole('checkbox').click()
  await expect(page.getByText('请填写出库重量！')).toBeVisible()
  await page.getByLabel('出库重量').fill('0.5')
  await rows.getByRole('checkbox').click()
  await expect(page.getByLabel('出库重量')).toHaveValue('0.500')
  await submit.click()
  await expect(page.getByText('请填写出入库重量偏差说明！').last()).toBeVisible()
  await page.getByLabel('偏差说明').fill('桶壁残留')
  // The next scan keeps what was typed for the packages before it, and their ticks.
  await desk.post('phone', { codes: [second!.code] })
  await scan.click()
  await expect(page.getByText('二维码内容识别如下：')).toBeVisible()
  await endScan.click()
  await expect(rows).toHaveCount(2)
  const weighed = rows.filter({ hasText: first!.code })
  await expect(weighed.getByLabel('出库重量')).toHaveValue('0.500')
  await expect(weighed.getByLabel('偏差说明')).toHaveValue('桶壁残留')
  await expect(weighed.getByRole('checkbox')).toBeChecked()
  await submit.dblclick()
  const done = page.getByRole('alertdialog').getByRole('button', { name: '确定' })
  await expect(page.getByText('等待司机确认装货无误后')).toBeVisible()
  await done.click()
  await expect(rows).toHaveCount(1)
  await expect(rows.getByLabel('出库重量')).toHaveValue('')

  await desk.post('phone', { codes: [first!.code] })
  await scan.click()
  await expect(page.getByText('该二维码已出库，请勿重复扫码！')).toBeVisible()
  await done.click()
  await endScan.click()
  await page.getByRole('tab', { name: '出库记录' }).click()
  await expect(rows.first()).toContainText('桶壁残留')
  await page.goBack()
  await page.getByRole('tab', { name: '转移量统计' }).click()
  // 0.5 more than the 0.66 tonnes that had left before.
  await expect(page.getByRole('button', { name: /今日转移量/ })).toHaveText(/^1\.16吨/)
})

test('weighbridge tickets are found by their waste and agreed to', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${work}/weighingConfirmation/index`)
  const rows = page.getByRole('listitem')
  await expect(rows).toHaveCount(4)
  await page.getByRole('button', { name: '全部筛选' }).click()
  await choose(page, '废物名称', '废乳化液')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(rows).toHaveCount(2)
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  await confirm.click()
  await expect(page.getByText('请选择数据')).toBeVisible()
  await page.getByRole('checkbox', { name: '全选' }).click()
  await confirm.dblclick()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '全部筛选' }).click()
  await page.getByRole('button', { name: '重置' }).click()
  await expect(rows).toHaveCount(2)
})

const postedTo = async (page: Page, path: string) =>
  (
    await page.waitForRequest((one) => one.method() !== 'GET' && one.url().endsWith(path))
  ).postDataJSON()

test('a batch waits for its pack code, unless the server refuses it', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000021')
  await openAddress(page, `${work}/putWarehouseInfo/index`)
  const save = page.getByRole('button', { name: '确认登记' })
  const weight = page.getByLabel('危废重量')
  async function fillIn() {
    await page.getByRole('button', { name: /^产生日期/ }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await choose(page, '废物名称', '废乳化液')
    await choose(page, '危废去向', '危废入仓')
    await weight.fill('1')
    await page.getByLabel('容器/包装数量').fill('2')
    await choose(page, '材质', '金属')
    await choose(page, '包装', '铁桶')
    await Promise.all([page.waitForResponse(/genPackNo/), choose(page, '容积', '200升')])
  }
  await page.route(/genPackNo/, (route) => route.fulfill({ json: { code: 504 } }), { times: 2 })
  await fillIn()
  await expectNotice(page, '容器/包装编码获取失败', () => save.click())

  // The third request succeeds, slowly.
  await page.route(/genPackNo/, (route) => void setTimeout(() => void route.continue(), 600))
  const [[added]] = await Promise.all([postedTo(page, '/generationOrder'), save.click()])
  expect(added.packCode).toMatch(/^BZ/)
  await page.unroute(/genPackNo/)

  // A record opened before the saved form would have left by itself stays open.
  await changeReplies<Partial<GenerationOrder>>(page, /zcwfGetInfo/, ([batch]) => {
    delete batch!.wasteRelationId
  })
  await page.getByRole('tab', { name: '登记记录' }).click()
  await page.getByRole('listitem').first().getByRole('button', { name: '修改' }).click()
  await weight.fill('3')
  await page.waitForTimeout(1600)
  await expect(weight).toHaveValue('3')

  await page.route(/genPackNo/, (route) => route.fulfill({ json: { code: 504 } }), { times: 2 })
  await choose(page, '材质', '塑料')
  await expectNotice(page, '容器/包装编码获取失败', () => save.click())
  await desk.post('faults', { path: 'genPackNo', kind: '500', times: 9 })
  const [edited] = await Promise.all([postedTo(page, '/zcwfEdit'), save.click()])
  const { packCode, wasteRelationId } = added
  expect(edited).toMatchObject({ packCode, wasteRelationId })

  await expect(save).toBeHidden()
  await page.getByRole('tab', { name: '产废登记' }).click()
  await fillIn()
  const [[refused]] = await Promise.all([postedTo(page, '/generationOrder'), save.click()])
  expect(refused.packCode).toBe('')
})

test('a pull-down drops search, ticks and weight; a reply without data offers no label', async ({
  page,
  logIn,
}) => {
  await logIn('13800000022')
  await openAddress(page, `${work}/inConfirmation/index`)
  const search = page.getByRole('searchbox')
  const tick = page.getByRole('listitem').first().getByRole('checkbox')
  const takeWeight = page.getByRole('button', { name: '引用重量' })
  await search.fill('含铜污泥')
  await search.press('Enter')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await tick.click()
  await takeWeight.click()
  await pullDown(page)
  await expect(search).toHaveValue('')
  await expect(page.getByText('共--')).toBeVisible()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0)

  await page.route(/verifyAdd/, (route) => route.fulfill({ json: { code: 200 } }))
  await tick.click()
  await takeWeight.click()
  await page.getByRole('button', { name: '入库', exact: true }).click()
  await pack(page)
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  const [posted] = await Promise.all([postedTo(page, '/verifyAdd'), confirm.click()])
  expect(posted.data).toMatchObject([{ isCheck: true }])
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(tick).not.toBeChecked()
})

test('what was weighed is stored, however late the company and the list arrive', async ({
  page,
  logIn,
}) => {
  await logIn('13800000022')
  let answer = () => {}
  const answered = new Promise<void>((resolve) => (answer = resolve))
  await page.route(/getCompanyDetails/, async (route) => (await answered, route.continue()))
  await openAddress(page, `${work}/inConfirmation/index`)
  const rows = page.getByRole('listitem')
  const tick = rows.getByRole('checkbox')
  await tick.first().waitFor()
  let reload = () => {}
  const reloaded = new Promise<void>((resolve) => (reload = resolve))
  const none = { json: { code: 200, rows: [], total: 0 } }
  await page.route(/generationOrder\/list/, async (route) => (await reloaded, route.fulfill(none)))
  await pullDown(page)
  await tick.first().click()
  await page.getByRole('button', { name: '引用重量' }).click()
  await page.getByRole('button', { name: '入库', exact: true }).click()
  await tick.nth(1).click({ force: true })
  answer()
  await pack(page)
  reload()
  await expect(rows).toHaveCount(0)
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  const [posted] = await Promise.all([postedTo(page, '/verifyAdd'), confirm.click()])
  expect(posted.data).toHaveLength(1)
  expect(posted.weightcurrent).toBe(Number(posted.data[0].weight))
})

for (const [name, phone, path, request, tab] of [
  [
    'registered batches',
    '13800000022',
    `${work}/putWarehouseInfo/index`,
    /zcwfGetList/,
    '登记记录',
  ],
  ['sign-ins', '13800000006', signInPage, /attendanceRecord\/list/, ''],
] as const) {
  test(`a pull-down on the ${name} clears the search and loads once`, async ({ page, logIn }) => {
    await logIn(phone)
    await openAddress(page, path)
    if (tab) await page.getByRole('tab', { name: tab }).click()
    const search = page.getByRole('searchbox')
    await search.fill('海')
    await search.press('Enter')
    await expect(page.getByText('加载中')).toHaveCount(0)
    await search.fill('淀')
    const requests: string[] = []
    page.on('request', (sent) => request.test(sent.url()) && requests.push(sent.url()))
    await pullDown(page)
    await expect(search).toHaveValue('')
    await page.waitForTimeout(300)
    expect(requests).toHaveLength(1)
    expect(requests[0]).not.toContain('%')
  })
}
