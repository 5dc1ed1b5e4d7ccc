import type { Locator, Page } from '@playwright/test'
import { type Desk, expect, expectNotice, openAddress, test } from './fixtures'
import { acceptDialog, button, changeReplies, choose } from './steps'
import { choosePacking, declineLabel, expectLabel, pack } from './transferSteps'

const outside = '/pages/system/recovery/work/otherWaste'
const own = '/pages/system/recovery/work/selfWaste'

const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const rowsOf = (page: Page) => page.getByRole('listitem')
const shownToast = (page: Page, text: string, act: Locator) =>
  Promise.all([expect(page.getByText(text).first()).toBeVisible(), act.click()])

async function weightIn(row: Locator, label: string) {
  return new RegExp(`${label}：\\s*([\\d.]+)`).exec(await row.innerText())![1]!
}

async function codesOf(desk: Desk, kind: string, company: string) {
  const kinds = await desk.get<{ kind: string; list: { name: string; code: string }[] }[]>('codes')
  const { list } = kinds.find((one) => one.kind === kind)!
  return list.filter(({ name }) => name.startsWith(company)).map(({ code }) => code)
}

test('a delivery is weighed in, confirmed and stocked, and its producer agrees to the ticket', async ({
  page,
  logIn,
  desk,
}) => {
  const [code] = await codesOf(desk, '产废标签', '宏达')
  await desk.post('transfers', { figureCode: code, stage: 'delivered' })
  await desk.post('bridge', { carNum: '京B7F301', weight: 0.3456 })
  await logIn('13800000042')
  await openAddress(page, `${outside}/putWarehouseInfo/index`)
  const first = rowsOf(page).first()
  await expect(tab(page, '待入库')).toHaveText('待入库4')
  const store = button(page, '确认入库')
  await expectNotice(page, '暂无数据提交！', () => store.click())
  const second = rowsOf(page).nth(1)
  await second.getByRole('checkbox').click()
  await store.click()
  await expect(second.getByLabel('入库重量')).toBeFocused()
  await expect(first.getByLabel('入库重量')).toHaveAttribute('aria-invalid', 'false')
  await second.getByRole('checkbox').click()
  await first.getByRole('checkbox').click()
  const deviation = first.getByText('计算偏差值').locator('..')
  await expect(deviation).toHaveText(/--$/)
  await button(first, '自动称重').click()
  await expect(page.getByText('称重重量为0.3456吨')).toBeVisible()
  await button(page.getByRole('alertdialog'), '取消').click()
  await expect(first.getByLabel('入库重量')).toHaveValue('')
  await button(first, '自动称重').click()
  await acceptDialog(page)
  await expectNotice(page, '请先填写第1行偏差值说明！', () => store.click())
  await first.getByLabel('偏差说明').fill('途中沥水')
  // A stray tap on the open tab keeps the entries.
  await tab(page, '待入库').click()
  await store.click()
  await pack(page, '2号暂存库', 'C区')
  await expectLabel(page, '清源危废处置有限公司', '0.3456')
  await expect(tab(page, '待入库')).toHaveText('待入库3')

  await tab(page, '确认重量').click()
  await expect(rowsOf(page)).toHaveCount(3)
  await page.getByRole('checkbox', { name: '全选' }).click()
  await expectNotice(page, '只可选择同一废物名称的记录！', () => store.click())
  await page.getByRole('checkbox', { name: '全选' }).click()
  await rowsOf(page).filter({ hasText: '0.3456' }).getByRole('heading').click()
  await store.click()
  await pack(page, '2号暂存库', 'C区')
  await declineLabel(page)
  await tab(page, '入库记录').click()
  await expect(first).toContainText('2号暂存库 C区')
  await button(first, '查看').click()
  await expect(page.getByText('途中沥水')).toBeVisible()

  await openAddress(page, '/pages/system/common/work/labelPrinting/index')
  await expect(rowsOf(page).filter({ hasText: '0.3456吨' })).toHaveCount(1)

  await openAddress(page, `${outside}/storeAll/index`)
  await tab(page, '2号暂存库').click()
  const area = page.locator('.info-card', { hasText: 'C区' })
  await expect(area).toContainText(/40吨仓库容量\s*已用贮存量\s*0\.3456吨/)
  await expect(area.getByRole('img').locator('path').first()).toBeVisible()
  await page.getByRole('searchbox').fill('C区')
  await page.keyboard.press('Enter')
  await expect(tab(page, '1号暂存库')).toBeHidden()
  await button(page, '查看明细').click()
  await expect(page.getByText('查询结果（0）')).toBeVisible()
  await choose(page, '待入库', '待转运')
  await expect(rowsOf(page)).toHaveText([/0\.3456吨/])

  await openAddress(page, `${outside}/weighingConfirmation/index`)
  const ticket = rowsOf(page).filter({ hasText: '0.3456' })
  await ticket.getByRole('checkbox').click()
  await expectNotice(page, '请填写重量偏差说明！', () => button(page, '发起磅单确认').click())
  await ticket.getByLabel('偏差说明').fill('过磅偏轻')
  await button(page, '发起磅单确认').dblclick()
  await expect(ticket).toBeHidden()

  await logIn('13800000021')
  await openAddress(page, '/pages/system/waste/work/weighingConfirmation/index')
  await expect(ticket).toContainText('过磅偏轻')
  await ticket.click()
  await button(page, '确认').click()
  await expect(ticket).toBeHidden()
})

test('scanned labels are stored together, and none is taken twice', async ({
  page,
  logIn,
  desk,
}) => {
  const codes = await codesOf(desk, '到厂标签', '中再')
  await logIn('13800000041')
  // As when somebody else scans a label between two pages of the list.
  await changeReplies<{ rows: object[] }>(page, /getHsManual/, ([list]) =>
    list!.rows.push(...list!.rows.slice(-1)),
  )
  await openAddress(page, `${outside}/putWarehouseInfo/index`)
  const rows = rowsOf(page)
  for (const [at, code] of codes.entries()) {
    await desk.post('phone', { codes: [code] })
    await button(page, '扫码').click()
    await expect(page.getByText('二维码内容识别如下：')).toBeVisible()
    await button(page, '关闭扫码').click()
    await expect(rows).toHaveCount(at + 1)
    // Typed before the last scan, which keeps it.
    const row = rows.filter({ hasText: code! })
    if (at === 1) {
      await row.getByLabel('入库重量').fill(await weightIn(row, '转移废物重量'))
    }
  }
  await rows.last().getByRole('button', { name: /^移除/ }).click()
  await acceptDialog(page)
  await expect(rows).toHaveCount(2)
  await expect(tab(page, '待入库')).toHaveText('待入库1')

  await expectNotice(page, '入库重量必须大于零！', () => button(page, '确认入库').click())
  const other = rows.filter({ hasNotText: codes[1]! })
  await other.getByLabel('入库重量').fill(await weightIn(other, '转移废物重量'))
  await button(page, '确认入库').click()
  await pack(page, '2号暂存库', 'C区')
  await declineLabel(page)
  await expect(page.getByText('暂无数据')).toBeVisible()

  await desk.post('phone', { codes: [codes[0]] })
  await button(page, '扫码').click()
  await expect(page.getByText('该二维码已出库，请勿重复扫码！')).toBeVisible()
})

test('labels that are scanned faster than the server answers are all sent', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000042')
  await openAddress(page, '/pages/system/recovery/index/outWarehouseInfo/index')
  const sent: string[] = []
  await page.route(/deliveryOrder\/sweep$/, async (route) => {
    await page.waitForTimeout(2500)
    sent.push(route.request().postDataJSON()[0].figureCode)
    await route.fulfill({ json: { code: 200, data: { okList: [] } } })
  })
  await desk.post('phone', { codes: ['A', 'B', 'C'] })
  await page.getByRole('button', { name: '扫码', exact: true }).first().click()
  await expect.poll(() => sent, { timeout: 15_000 }).toEqual(['A', 'B', 'C'])
})

test('a refused label that stays in view is sent once', async ({ page, logIn, desk }) => {
  await logIn('13800000021')
  await openAddress(page, '/pages/system/waste/index/outWarehouseInfo/index')
  const sent: string[] = []
  await page.route(/deliveryOrder\/sweep$/, (route) => {
    sent.push(route.request().postDataJSON()[0].figureCode)
    return route.fulfill({ json: { code: 500, msg: '标签不存在' } })
  })
  await desk.post('phone', { codes: ['A', 'A', 'B'] })
  await page.getByRole('button', { name: '扫码', exact: true }).first().click()
  await expect.poll(() => sent, { timeout: 10_000 }).toEqual(['A', 'B'])
})

test('scanning ends even while the scanned list is still loading', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openAddress(page, `${outside}/putWarehouseInfo/index`)
  await page.route(/getHsManual/, () => undefined, { times: 1 })
  await tab(page, '扫码列表').click()
  await button(page, '扫码').click()
  await button(page, '关闭扫码').click()
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('only the latest reading of the weighbridge counts', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openAddress(page, `${outside}/putWarehouseInfo/index`)
  const answers: ((oilcount: number) => Promise<void>)[] = []
  await page.route(/sendWeighByCP/, (route) => {
    answers.push((oilcount) => route.fulfill({ json: { code: 200, oilcount } }))
  })
  const first = rowsOf(page).first()
  await button(first, '自动称重').click()
  await button(first, '自动称重').click()
  await expect.poll(() => answers.length).toBe(2)
  await answers[1]!(2.5)
  await answers[0]!(9)
  await acceptDialog(page)
  await expect(first.getByLabel('入库重量')).toHaveValue('2.5')

  // A weight typed meanwhile stays, and nothing asks about the late one.
  await button(first, '自动称重').click()
  await expect.poll(() => answers.length).toBe(3)
  await first.getByLabel('入库重量').fill('2.7')
  await answers[2]!(9)
  await first.getByRole('checkbox').click()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await expect(first.getByLabel('入库重量')).toHaveValue('2.7')
})

test('a batch is received by hand and found among the records', async ({ page, logIn }) => {
  await logIn('13800000042')
  await openAddress(page, `${outside}/putWarehouseInfo/index`)
  await button(page, '添加').click()
  const save = button(page, '确认入库')
  const producer = page.getByRole('textbox', { name: '产废单位' })
  await expect(producer).toBeVisible()
  await shownToast(page, '请先填写产废单位!', save)
  await producer.fill('顺达汽修厂')
  await choose(page, '产生日期')
  await button(page, '确定').click()
  await choose(page, '废物名称', '废矿物油')
  await choose(page, '危废去向', '危废入仓')
  await page.getByLabel('危废重量').fill('0.75')
  await choosePacking(page)
  await expect(page.getByText(/^BZ90021408/)).toBeVisible()
  await page.getByLabel('容器/包装数量').fill('3')
  await choose(page, '贮存设施', '2号暂存库', 'C区')
  await choose(page, '贮存设施', '不指定区域')
  await shownToast(page, '请先填写输运单位!', save)
  await page.getByLabel('运输单位').fill('自送')
  await page.getByLabel('运输人员').fill('马强')
  await page.getByLabel('车牌号').fill('京C12345')
  const posted = page.waitForRequest(/generationOrder$/)
  await save.dblclick()
  expect((await posted).postDataJSON()).toMatchObject([{ areaId: '' }])
  await expectLabel(page, '废矿物油', '0.75')
  await expect(producer).toHaveValue('')
  await expect(page.getByText('选好后自动生成')).toBeVisible()

  await page.goBack()
  await tab(page, '入库记录').click()
  const search = page.getByRole('searchbox')
  await search.fill('废矿物油')
  await search.blur()
  await expect(search).toHaveValue('')
  await expect(rowsOf(page).filter({ hasText: '顺达汽修厂' })).toHaveCount(1)
  await expect(rowsOf(page).filter({ hasNotText: '废矿物油' })).toHaveCount(0)
})

test('registered outside batches are confirmed with a vessel, or sent back', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000041')
  await openAddress(page, `${outside}/inConfirmation/index`)
  const rows = rowsOf(page)
  await expect(rows).toHaveCount(2)
  const weight = await weightIn(rows.first(), '入库登记重量')
  await rows.first().click()
  await button(page, '入库').click()
  await choose(page, '包装类型', '铁桶')
  await shownToast(page, '请选择贮存设施', button(page, '提交'))
  await choose(page, '贮存设施', '1号暂存库', 'A区')
  await button(page, '提交').dblclick()
  await expect(page.getByText('提交成功！')).toBeVisible()
  // A sheet closed now would leave the stored batch selected on the page beneath.
  await expect(button(page, '关闭')).toBeDisabled()
  await expectLabel(page, '中再资源再生利用有限公司', weight)
  await expect(rows).toHaveCount(1)
  await rows.click()
  const msg = '该批次已入库，不能退回'
  await desk.post('faults', { path: 'SendBack', kind: '500', times: 1, msg })
  await button(page, '退回').click()
  await expectNotice(page, msg, () => acceptDialog(page))
  await button(page, '退回').click()
  await acceptDialog(page)
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('a plant registers and confirms its own waste by its own rules', async ({ page, logIn }) => {
  await logIn('13800000042')
  const dictionary = page.waitForRequest(/cz_waste_the/)
  await openAddress(page, `${own}/putWarehouseInfo/index`)
  await dictionary
  await choose(page, '产生日期')
  await button(page, '确定').click()
  await shownToast(page, '请先填写【产生设施】！', button(page, '确认登记'))
  await choose(page, '产生设施', '污水处理站')
  await choose(page, '废物名称', '焚烧飞灰')
  await choose(page, '危废去向', '危废入仓')
  const weight = page.getByLabel('危废重量')
  await weight.fill('1.1234')
  await weight.blur()
  await expect(page.getByText('危废重量最长三位小数！').first()).toBeVisible()
  await expect(weight).toHaveValue('1.1234')
  await weight.fill('1.123')
  await choosePacking(page)
  await page.getByLabel('容器/包装数量').fill('2')
  await button(page, '确认登记').click()
  await expect(page.getByText('废物列表（')).toBeVisible()

  const listed = page.waitForRequest(/hsGetPageList.*wasteSource=ZCWF/)
  await openAddress(page, `${own}/inConfirmation/index`)
  await listed
  const first = rowsOf(page).first()
  await expect(first).toContainText('1.123')
  await first.click()
  await button(page, '引用重量').click()
  await button(page, '入库').click()
  await pack(page, '2号暂存库', 'C区')
  await expectLabel(page, '焚烧飞灰', '1.123')

  // The quantity may stay empty, and the entries are kept for the next confirmation.
  await openAddress(page, `${own}/outConfirmation/index`)
  await expect(rowsOf(page)).toHaveCount(3)
  for (const left of [2, 1]) {
    await first.click()
    await button(page, '确认').click()
    if (left === 2) {
      await choosePacking(page)
      await choose(page, '贮存设施', '自产危废库', 'A区')
    }
    await button(page, '提交').click()
    await expect(rowsOf(page)).toHaveCount(left)
  }
})

test('stock is shipped by scan and by hand, and the overview decreases', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000041')
  const rows = rowsOf(page)
  async function inStock() {
    let tonnes = 0
    for (const folder of [own, outside]) {
      await openAddress(page, `${folder}/storeAll/index`)
      const used = page.locator('.display-box:visible', { hasText: '已用贮存量' })
      tonnes += Number(/[\d.]+/.exec(await used.innerText())![0])
      await page.goBack()
      await expect(used).toHaveCount(0)
    }
    return tonnes
  }
  const before = await inStock()

  await openAddress(page, '/pages/system/recovery/index/outWarehouseInfo/index')
  await desk.post('phone', { codes: (await codesOf(desk, '产废标签', '中再')).slice(0, 1) })
  await button(page, '扫码').first().click()
  await expect(page.getByText('二维码内容识别如下：')).toBeVisible()
  await button(page, '关闭扫码').click()
  async function tickFirst() {
    const weight = await weightIn(rows.first(), '入库重量')
    await rows.first().getByLabel('出库重量').fill(weight)
    await rows.first().getByRole('checkbox').click()
    await button(page, '提交').click()
    return Number(weight)
  }
  const scanned = await tickFirst()
  await expect(page.getByText('等待收集单位入库确认后')).toBeVisible()
  await acceptDialog(page)

  await button(page, '手动出库').click()
  const byHand = await tickFirst()
  const sheet = page.getByRole('dialog', { name: '手动出库' })
  await sheet.getByLabel('危废去向').fill('北辰水泥窑')
  await sheet.getByLabel('联系人').fill('田军')
  await expectNotice(page, '必填项不能为空！', () => button(sheet, '提交').click())
  await sheet.getByLabel('联系方式').fill('010-6688')
  await button(sheet, '提交').dblclick()
  await acceptDialog(page)
  await page.goBack()
  await tab(page, '出库记录').click()
  await expect(rows.filter({ hasText: '北辰水泥窑' })).toHaveText([/手动出库.*田军/])
  expect(await inStock()).toBeCloseTo(before - scanned - byHand, 3)
})
