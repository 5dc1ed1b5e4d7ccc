/** A manifest transfer from the producer's yard to the plant, through the pages of each role. */
import type { Locator, Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import {
  acceptDialog,
  button,
  cards,
  choose,
  codeOf,
  field,
  openLedger,
  openTab,
  openTile,
  pickToday,
  top,
} from './steps'
import {
  applyForTransfer,
  assignCar,
  choosePacking,
  declineLabel,
  expectLabel,
  pack,
  selectNewestOrder,
  selectTwo,
  sendToCarrier,
  startTrip,
  stop,
  stopButton,
} from './transferSteps'

const producer = '13800000021'
const dispatcher = '13800000032'
const driver = '13800000033'
const plant = '13800000042'

// Holds for each test in the file: one test logs in as several roles in turn and walks the same
// transfer through their pages.
test.describe.configure({ timeout: 180_000 })

async function numberIn(element: Locator) {
  // Waits for a digit first, so a figure still loading is not read as empty. The first number in
  // the text is then taken: 1.88吨 gives 1.88.
  await expect(element).toContainText(/\d/)
  return Number(/[\d.]+/.exec(await element.innerText())![0])
}

/** The producer registers batches of one waste and stores them as one package. Returns its code. */
async function storePackage(page: Page, ...weights: number[]) {
  // Each round ends with a check of the top card, so that the next form is opened only after the
  // registration has gone through.
  for (const weight of weights) {
    await openTile(page, '产废登记')
    await pickToday(page, '产生日期')
    await choose(page, '废物名称', '废乳化液')
    await choose(page, '危废去向', '危废入仓')
    await top(page).getByLabel('危废重量').fill(String(weight))
    await top(page).getByLabel('容器/包装数量').fill('1')
    await choosePacking(page)
    await button(page, '确认登记').click()
    await expect(cards(page).first()).toContainText(/废乳化液.*待入库/)
  }

  await openTile(page, '入库确认')
  // Relies on the newest batches standing first: two weights tick cards 0 and 1.
  for (const at of weights.keys()) await cards(page).nth(at).getByRole('checkbox').click()
  await button(page, '引用重量').click()
  await button(page, '入库').click()
  await pack(page, '1号危废间', 'B区')
  const label = await expectLabel(page, '宏达精密机械有限公司', '废乳化液')
  // \W also covers Chinese characters and blanks, so whatever separates the caption from the code
  // is skipped.
  return /数字识别码\W*(\w+)/.exec(label)![1]!
}

/** The tonnes that the carrier has completed today. */
async function completedVolume(page: Page) {
  // Needs the carrier's log-in. The total may hold earlier trips, so the test reads it before and
  // after and compares the difference.
  await openTab(page, '运输量统计')
  return numberIn(top(page).locator('.figures-tile', { hasText: '运输完成总量' }))
}

/** The plant's stock of outside waste, and the emulsion that it declares as received this year. */
async function plantFigures(page: Page) {
  // Needs the plant's log-in and leaves the page on the declaration ledger. Both figures may
  // include older deliveries, so the test checks their rise and not their value.
  await openTile(page, '外来库存总览')
  const stock = await numberIn(top(page).locator('.display-box', { hasText: '已用贮存量' }))
  await openLedger(page, '外来危废年/月/季度申报台账', 1)
  const declared = await numberIn(cards(page, '废乳化液').locator('.figure').first())
  return { stock, declared }
}

// Follows one package and its weight as it changes hands: 1.2 + 0.8 = 2 t stored, 1.9 t loaded and
// 1.88 t weighed in. Each ledger has to show the weight of its own stage. figureCode, transitCode
// and transportNumber are collected on the way and find the same transfer again under another
// log-in.
test('two batches reach the plant, and every ledger agrees', async ({ page, logIn, desk }) => {
  const newest = cards(page).first()

  await logIn(producer)
  const figureCode = await storePackage(page, 1.2, 0.8)
  await applyForTransfer(page, figureCode)

  await logIn(plant)
  // Read before the delivery, or the rise of 1.88 t could not be told from what was there.
  const before = await plantFigures(page)
  // The non-digit before the 2 keeps out an order of 12吨.
  const { transitCode, transportNumber } = await sendToCarrier(page, /宏达.*\D2吨/)

  await logIn(dispatcher)
  // Taken before the trip is completed, since the check at the end subtracts it.
  const volumeBefore = await completedVolume(page)
  await assignCar(page, transportNumber)

  await test.step('the driver arrives at the producer', async () => {
    await logIn(driver)
    await startTrip(page, transportNumber)
    await stopButton(page, '宏达', '立即前往').click()
    await stopButton(page, '宏达', '到达位置').click()
    await expect(stopButton(page, '宏达', '确认装货')).toBeEnabled()
  })

  await test.step('the producer scans 1.9 t out', async () => {
    await logIn(producer)
    await openTile(page, '扫一扫出库')
    // The code is posted before the scan button is pressed, so that the scan finds it waiting.
    await desk.post('phone', { codes: [figureCode] })
    await button(page, '扫码').first().click()
    await expect(page.getByText('二维码内容识别如下：')).toBeVisible()
    await button(page, '关闭扫码').click()
    await page.getByLabel('出库重量').fill('1.9')
    await page.getByLabel('偏差说明').fill('桶壁残留')
    await cards(page, figureCode).getByRole('checkbox').click()
    await button(page, '提交').click()
    await expect(page.getByText('等待司机确认装货无误后')).toBeVisible()
    await acceptDialog(page)
  })

  await test.step('the driver confirms the loading and delivers', async () => {
    await logIn(driver)
    await button(page, '工作').click()
    await page.getByText('您有一笔正在进行中的订单').click()
    await stopButton(page, '宏达', '确认装货').click()
    // Accepts 1.9, 1.90 and 1.900: the dialog must show the loaded weight and not the 2 t applied
    // for.
    await expect(page.getByRole('dialog')).toContainText(
      new RegExp(`${transportNumber}.*废物总重量：\\s*1\\.90* 吨`),
    )
    await button(page, '确认').click()
    await stopButton(page, '清源', '立即前往').click()
    await expectNotice(page, '订单完成', () => stopButton(page, '清源', '到达位置').click())
  })

  await test.step('the plant weighs 1.88 t in and sends the ticket', async () => {
    await logIn(plant)
    await openTile(page, '外来入库管理')
    await expect(newest).toContainText(/转移废物重量：\s*1\.9吨/)
    await newest.getByLabel('入库重量').fill('1.88')
    await newest.getByLabel('偏差说明').fill('途中沥水')
    await newest.getByRole('checkbox').click()
    // Two passes are needed. The first records the weight and the storage place; the second, under
    // 确认重量, finds the batch by its 1.88 and confirms it. The label is declined in the first and
    // checked in the second.
    await button(page, '确认入库').click()
    await pack(page, '2号暂存库', 'C区')
    await declineLabel(page)
    await openTab(page, '确认重量')
    await cards(page, '1.88').getByRole('checkbox').click()
    await button(page, '确认入库').click()
    await pack(page, '2号暂存库', 'C区')
    await expectLabel(page, '清源危废处置有限公司', '1.88')

    await openTile(page, '外来磅单确认')
    const ticket = cards(page, figureCode)
    await expect(ticket.locator('.figure')).toHaveText(['1.9吨', '1.88吨'])
    await ticket.getByLabel('偏差说明').fill('过磅偏轻')
    await ticket.getByRole('checkbox').click()
    await button(page, '发起磅单确认').click()
    await expect(ticket).toBeHidden()
  })

  await test.step("the plant's register, stock and declaration rise by 1.88 t", async () => {
    await openLedger(page, '外来危废出入库登记簿', 1)
    await expect(newest).toContainText(/宏达.*转移数量：\s*1\.9\D/)
    await expect(newest.locator('.figure')).toHaveText(['1.88吨', '1.88吨'])
    await openLedger(page, '外来危废入库交接单', 1)
    await expect(newest.locator('.figure')).toHaveText(['1.9吨', '1.88吨'])
    const after = await plantFigures(page)
    // Subtracting decimals leaves small binary remainders. Closeness to three digits tolerates
    // less than 0.0005 t, which is half a kilogram.
    expect(after.stock - before.stock).toBeCloseTo(1.88, 3)
    expect(after.declared - before.declared).toBeCloseTo(1.88, 3)
  })

  await test.step('the producer agrees to the ticket', async () => {
    await logIn(producer)
    await openTile(page, '磅单确认')
    const ticket = cards(page, figureCode)
    await expect(ticket).toContainText('过磅偏轻')
    await expect(ticket.locator('.figure')).toHaveText(['1.9吨', '1.88吨'])
    await ticket.click()
    await button(page, '确认').click()
    await expect(ticket).toBeHidden()
  })

  await test.step("the producer's ledgers show 2 t made and stored, and 1.9 t out", async () => {
    await openLedger(page, '危废入库环节台账', 0)
    // The two batches were stored as one package, so one receipt of 1.2 + 0.8 = 2 t stands here,
    // and its text must name the codes of both batches.
    await expect(newest.locator('.figure')).toHaveText('2')
    const receiptCode = await codeOf(newest)
    const stored = await newest.innerText()
    await openLedger(page, '危废产生环节台账', 0)
    // Newest first: the 0.8 t batch was registered after the 1.2 t one.
    for (const [at, weight] of ['0.8', '1.2'].entries()) {
      await expect(cards(page).nth(at).locator('.figure')).toHaveText(weight)
      expect(stored).toContain(await codeOf(cards(page).nth(at)))
    }
    await openLedger(page, '危废出库环节台账', 0)
    await expect(cards(page, receiptCode).locator('.figure')).toHaveText('1.9')
  })

  await test.step('the label is traced to the plant', async () => {
    await openTile(page, '危废溯源')
    await desk.post('phone', { codes: [figureCode] })
    await top(page).getByRole('button', { name: '扫一扫' }).click()
    await expect(top(page)).toContainText(
      /派车信息 安顺.*京B7F301 孔令军.*运输结束 司机已到达 清源.*是否磅单确认\s*何建平/,
    )
    await expect(top(page).locator('[aria-current=step]')).toContainText(/收集单位入库确认\s*严俊/)
  })

  await test.step('the carrier has hauled 1.9 t', async () => {
    await logIn(dispatcher)
    expect((await completedVolume(page)) - volumeBefore).toBeCloseTo(1.9, 3)
    await openLedger(page, '危废运输台账')
    // The transfer keeps its planned 2 t beside the 1.9 t really carried.
    await expect(cards(page, transitCode).locator('.figure')).toHaveText(['2吨', '1.9吨'])
  })
})

test('an application that is sent back is made again', async ({ page, logIn }) => {
  await logIn(producer)
  const figureCode = await storePackage(page, 0.735)
  await applyForTransfer(page, figureCode)

  await logIn(plant)
  await selectNewestOrder(page, /宏达.*0\.735吨/)
  await expectNotice(page, '退回成功', () => button(page, '退回').click())

  await logIn(producer)
  await openTile(page, '转运申请')
  await expect(cards(page, figureCode)).toContainText('已退回')
  // The package keeps its code through the refusal, so the same one can be applied for again and
  // then passes.
  await applyForTransfer(page, figureCode)

  await logIn(plant)
  await sendToCarrier(page, /宏达.*0\.735吨/)
})

test("a driver's delay gives the producer a new date", async ({ page, logIn }) => {
  await logIn(producer)
  const figureCode = await storePackage(page, 0.735)
  await applyForTransfer(page, figureCode)
  // Kept as text for the later comparison; the date must be read before the delay changes it.
  const firstDay = /预约转运日期：\s*([\d-]{10})/.exec(
    await cards(page, figureCode).innerText(),
  )![1]!
  await logIn(plant)
  const { transportNumber } = await sendToCarrier(page, /宏达.*0\.735吨/)
  await logIn(dispatcher)
  await assignCar(page, transportNumber)

  await logIn(driver)
  // The trip combines two orders, so the driver can set off for 瑞康 and still drop the 宏达 stop on
  // the way.
  await startTrip(page, '瑞康检测', transportNumber)
  await stopButton(page, '瑞康', '立即前往').click()
  await button(page, '管理任务').click()
  await stopButton(page, '宏达', '删除').click()
  await choose(page, '申请事项', '延期转运')
  await page.getByLabel('申请原因').fill('桥梁限行')
  await expectNotice(page, '提交成功！', () => button(page, '提交申请').click())
  // The stop disappears once the request is sent, before the dispatcher or the plant has agreed.
  await expect(stop(page, '宏达')).toHaveCount(0)

  // Opens the request of this transfer for whoever is logged in and types the opinion, but decides
  // nothing: the dispatcher agrees at once, while the plant changes the date first.
  async function openRequest(tile: string) {
    await openTile(page, tile)
    await openTab(page, '撤单/延期')
    await button(cards(page, transportNumber), '去处理').click()
    await page.getByLabel('意见').fill('同意改期')
  }
  await logIn(dispatcher)
  await openRequest('派车总览')
  await button(page, '同意').click()
  await expect(page.getByText('意见：同意改期')).toBeVisible()

  await logIn(plant)
  await openRequest('转运管理')
  await button(page, '修改').click()
  await pickToday(page, '预约转运日期')
  await expect(field(page, '预约转运日期')).toContainText(/\d{4}-/)
  const newDay = await field(page, '预约转运日期').innerText()
  // Year-first dates of equal length compare as text in calendar order: '2026-05-09' is greater
  // than '2026-04-30'.
  expect(newDay > firstDay).toBe(true)
  await button(page, '同意').click()
  await expect(page.getByText('申请处理完成')).toBeVisible()

  await logIn(producer)
  await openTile(page, '转运申请')
  await openTab(page, '转运记录')
  await button(cards(page, figureCode), '查看').click()
  await expect(top(page)).toContainText(new RegExp(`预约转运日期\\s*${newDay}.*${transportNumber}`))
})

test("the plant's salesman applies under a producer's contract", async ({ page, logIn }) => {
  await logIn('13800000043')
  await openTile(page, '转运管理')
  await expect(page.getByText('暂无数据')).toBeVisible()
  await choose(page, '产废单位', '宏达', 'HT-402-201', '废乳化液')
  await selectTwo(page)
  // Changing the waste has to clear the selection, otherwise batches of two wastes could end up in
  // one application.
  await field(page, '产废单位').click()
  await page.getByRole('option', { name: '废油漆桶' }).click()
  await expect(page.locator('.batch-bar')).toContainText('已选0笔')

  await expect(cards(page).first()).toContainText('废油漆桶')
  const { codes, weight } = await selectTwo(page)
  await button(page, '发起转运申请').click()
  await pickToday(page, '预约拉运日期')
  await expectNotice(page, '申请成功！', () => button(page, '转运申请').click())
  await expect(cards(page, codes[0])).toContainText('已申请')

  await logIn(plant)
  await sendToCarrier(page, new RegExp(`宏达.*${weight}吨`))
})

test("a salesperson's plan reaches the dispatcher once confirmed", async ({ page, logIn }) => {
  await logIn('13800000006')
  await openTile(page, '转移计划申请')
  const batches = page.locator('.pick-card')
  // Fills the newest entry of the plan. For index 1 it first picks batch 0, which is already in
  // the plan and must be refused, and then takes the wanted batch from the list that is still
  // open.
  async function addBatch(at: number) {
    await page.getByLabel('终端处置去向').last().fill('清源危废处置有限公司')
    await field(page, '危废名称').click()
    if (at) await expectNotice(page, '不允许重复添加', () => batches.first().click())
    await batches.nth(at).click()
  }
  await choose(page, '企业名称', '华晨')
  await addBatch(0)
  await choose(page, '企业名称', '宏达')
  // Switching the company after a batch was added asks first, and confirming empties the chosen
  // waste, so the batch has to be added again.
  await button(page.getByRole('alertdialog'), '确定').click()
  await expect(page.getByLabel('联系人')).toHaveValue('何建平')
  await expect(field(page, '危废名称')).toContainText('请选择')
  await addBatch(0)
  await button(page, '添加危废信息').click()
  await addBatch(1)
  await expectNotice(page, '请先填写计划转移时间!', () => button(page, '提交').click())
  await pickToday(page, '计划转移时间')
  await page.getByLabel('备注').fill('北门进入')
  await expectNotice(page, '提交成功', () => button(page, '提交').click())

  await page.getByText('转运确认', { exact: true }).click()
  await openTab(page, '待确认')
  await expect(cards(page)).toHaveCount(2)
  const transitCode = await codeOf(cards(page).first())
  await expect(cards(page).first()).toContainText('共2项')
  await cards(page).first().getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await expect(page.getByText('暂无临时用工审批单~')).toBeVisible()
  await button(page, '去添加').click()
  // The keys complete the placeholders, so they must match the wording of the form: 人数 finds
  // 请填写用工人数.
  const typed = { 事由: '北门装车', 类型: '装卸', 人数: '2', 时长: '3小时', 费用预算: '450' }
  for (const [label, text] of Object.entries(typed)) {
    await page.getByPlaceholder(`请填写用工${label}`).fill(text)
  }
  await button(page, '提交并发起审批').click()
  await expect(page).toHaveURL(/transitVerifyInfo/)
  // The slip goes through four accounts in turn, '07' giving 13800000007, before the salesperson
  // comes back to bind it.
  for (const approver of ['07', '09', '13', '12']) {
    await logIn(`138000000${approver}`)
    await openAddress(page, '/pages/system/socialSources/common/reviewProcess/temporaryWorker')
    await cards(page, '北门装车').getByRole('heading').click()
    await button(page, '通过').click()
    await page.getByLabel('审批意见').fill('同意')
    await expectNotice(page, '提交成功', () => button(page, '确认').click())
  }

  await logIn('13800000006')
  await openTile(page, '转运确认')
  await openTab(page, '待确认')
  // Two plans were waiting under this tab, so the code read earlier picks the right one.
  await cards(page, transitCode).getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await button(page, '去绑定').click()
  await page.getByRole('button', { name: /北门装车/ }).click()
  await button(page, '确认').click()
  await expect(page.getByText('北门进入')).toBeVisible()
  await button(page, '保存').click()
  await expectNotice(page, '提交成功', () => button(page, '确认').click())
  await expect(cards(page)).toHaveCount(1)

  await openTab(page, '全部')
  await cards(page, transitCode).getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await expect(page.getByText('北门装车')).toBeVisible()
  // Once confirmed, the plan can still be read but no longer offers to save.
  await expect(button(page, '保存')).toBeHidden()

  await logIn(plant)
  await sendToCarrier(page, new RegExp(transitCode))
})
