import type { Page } from '@playwright/test'
import type { TrackingOrder } from '../../src/api/transport/trackingOrderListApi'
import type { LoadingLine, TripStep } from '../../src/api/transport/trackingTaskApi'
import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { cards, changeReplies, openTab, top } from './steps'
import { startTrip, stop, stopButton } from './transferSteps'

const work = '/pages/system/transport/work'
const [dispatcher, driver, plant] = ['13800000032', '13800000033', '13800000042']

const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })

async function pick(page: Page, field: string, option: string) {
  await top(page).getByRole('button', { name: field }).first().click()
  await page.getByRole('option', { name: option }).click()
  await expect(page.getByRole('option')).toHaveCount(0)
}

/** Starts a trip to the disposal plant with one order of each of two producers on one latitude. */
const selectTrip = (page: Page) => startTrip(page, '瑞康检测', '永泰电源')

async function load(page: Page, producer: string) {
  for (const text of ['立即前往', '到达位置', '确认装货'])
    await stopButton(page, producer, text).click()
  await button(page, '确认').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
}

/** Drives to the one producer where both orders are fetched. */
async function arriveAtShared(page: Page) {
  await changeReplies<TrackingOrder>(page, /getInTransitList/, (rows) => {
    for (const row of rows) Object.assign(row, { fromCompanyId: '1', cfCompanyName: '瑞康' })
  })
  await selectTrip(page)
  await stopButton(page, '瑞康', '立即前往').click()
  await expect(stop(page, '永泰')).toHaveCount(0)
  await stopButton(page, '瑞康', '立即前往').click()
  await stopButton(page, '瑞康', '到达位置').click()
}

async function raiseDelay(page: Page) {
  await selectTrip(page)
  await stopButton(page, '瑞康', '立即前往').click()
  await button(page, '管理任务').click()
  await expect(button(page, '删除')).toHaveCount(1)
  await stopButton(page, '永泰', '删除').click()
  await expectNotice(page, '请填写申请事项及申请原因！', () => button(page, '提交申请').click())
  await pick(page, '申请事项', '延期转运')
  await page.getByLabel('申请原因').fill('桥梁限行')
  await expectNotice(page, '提交成功！', () => button(page, '提交申请').click())
  await expect(stop(page, '永泰')).toHaveCount(0)
}

test('the dispatcher assigns two bookings to the second of two drivers with the same name', async ({
  page,
  logIn,
}) => {
  await logIn(dispatcher)
  await page.getByText('派车任务管理').click()
  await expectNotice(page, '不可选择已派车的记录！', () => cards(page, '已派车').first().click())
  await openTab(page, '待派车')
  await expect(page.getByText('查询结果（4）')).toBeVisible()
  await expectNotice(page, '请先选中数据！', () => button(page, '去派车').click())
  const weights = await top(page).locator('article .figure').allInnerTexts()
  const sum = Number((parseFloat(weights[0]!) + parseFloat(weights[1]!)).toFixed(6))
  for (const at of [1, 0]) await cards(page).nth(at).click()
  await expect(page.getByText(`已选2笔,总重量${sum}吨`)).toBeVisible()

  await button(page, '去派车').click()
  await expectNotice(page, '请选择运输车牌号！', () => button(page, '提交').click())
  await pick(page, '运输车牌号', '京B7F301')
  await pick(page, '运输人员', '孔令军')
  await pick(page, '押运人员', '宋国平')
  await pick(page, '运输车牌号', '京B7F303')
  await expectNotice(page, '请选择运输人员！', () => button(page, '提交').click())
  await pick(page, '运输人员', '李伟 13800000037')
  await expectNotice(page, '请选择押运人员！', () => button(page, '提交').click())
  await pick(page, '押运人员', '唐亮')
  await expectNotice(page, '提交成功！', () => button(page, '提交').click())
  await expect(cards(page, '京B7F303 李伟 13800000037')).toHaveCount(2)

  await logIn('13800000037')
  await openAddress(page, '/pages/work/index')
  await expect(page.getByText('最新任务（2）')).toBeVisible()
})

test('a trip is interrupted, takes on another order and ends with all of them', async ({
  page,
  logIn,
}) => {
  test.slow()
  await logIn(driver)
  await selectTrip(page)
  await expect(page.getByText(/\d 公里/)).toBeVisible()
  await expect(button(page, '管理任务')).toHaveCount(0)
  await load(page, '瑞康')
  await stopButton(page, '永泰', '立即前往').click()
  await stopButton(page, '永泰', '到达位置').click()
  await expect(stopButton(page, '永泰', '确认装货')).toBeEnabled()

  await button(page, '返回').click()
  const banner = page.getByText('您有一笔正在进行中的订单')
  await expect(banner).toBeInViewport()
  await expectNotice(page, '请完成上笔订单!', () => cards(page).first().click())
  await banner.click()
  await stopButton(page, '永泰', '确认装货').click()
  await expect(page.getByRole('dialog')).toContainText(/废物总重量：\s*[\d.]+ 吨/)
  await button(page, '确认').click()
  await stopButton(page, '清源', '立即前往').click()
  await expect(stopButton(page, '清源', '到达位置')).toBeEnabled()

  await button(page, '管理任务').click()
  await button(page, '添加任务').click()
  await cards(page, '瑞康').click()
  await page.getByRole('dialog').getByRole('button', { name: '添加任务' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await button(page, '完成').click()
  await expect(stopButton(page, '清源', '立即前往')).toBeDisabled()
  await load(page, '瑞康')
  const setOut = page.waitForRequest(/arrivePoint/)
  await stopButton(page, '清源', '立即前往').click()
  expect((await setOut).postDataJSON()).toMatchObject({ detailIds: [expect.anything()] })
  const numbers = (await page.locator('.trip-numbers').innerText()).match(/YD\d+/g)!
  expect(numbers).toHaveLength(3)
  await expectNotice(page, '订单完成，将在2秒后返回任务界面!', () =>
    stopButton(page, '清源', '到达位置').click(),
  )
  await expect(page).toHaveURL(/pages\/work\/index$/)
  await expect(banner).toHaveCount(0)
  await openTab(page, '已完成')
  await button(page, '转运日期').click()
  for (const number of numbers) await expect(cards(page, number)).toBeVisible()

  await logIn(plant)
  await openAddress(page, '/pages/system/recovery/work/otherWaste/putWarehouseInfo/index')
  await expect(cards(page).first()).toBeVisible()
  for (const card of await cards(page).all()) await card.getByText('展开详情').click()
  for (const number of numbers) await expect(top(page)).toContainText(number)

  await logIn(dispatcher)
  await openAddress(page, `${work}/assignPlan/index`)
  await button(page, '全部筛选').click()
  await page.getByLabel('转运预约号').fill(numbers[0]!)
  await button(page, '确定').click()
  await expect(cards(page).locator('[aria-current]')).toHaveText([/运输结束\s*\d{4}-/])

  await openAddress(page, '/pages/system/transport/ledger/transport/transport')
  await button(page, '查看明细').first().click()
  await expect(top(page).locator('.report-head')).toContainText('已完成')
  await expect(top(page)).toContainText(/运输人员\s*孔令军/)
  await button(page, '返回').click()
  const saved = page.waitForEvent('download')
  await button(page, '导出台账').click()
  expect((await saved).suggestedFilename()).toMatch(/^危废运输台账.*\.xlsx$/)
})

test('a delay is agreed, recalled, agreed again and rebooked', async ({ page, logIn }) => {
  test.slow()
  await logIn(driver)
  await raiseDelay(page)

  await logIn(dispatcher)
  await openAddress(page, `${work}/assignCar/index`)
  await openTab(page, '撤单/延期')
  const request = cards(page, '桥梁限行')
  const number = /YD\d+/.exec(await request.innerText())![0]
  await request.getByRole('button', { name: '去处理' }).click()
  await expect(button(page, '修改')).toBeVisible()
  await button(page, '同意').click()
  await expect(button(page, '撤回申请')).toBeVisible()
  await expect(button(page, '修改')).toHaveCount(0)
  await button(page, '撤回申请').click()
  await expectNotice(page, '撤回成功！', () => button(page, '确认').click())
  await expect(page.getByText('运输单位已撤销申请')).toBeVisible()
  await page.getByLabel('意见').fill('已核实')
  await button(page, '同意').click()
  await expect(page.getByText('意见：已核实')).toBeVisible()
  const address = new URL(page.url()).hash.slice(1).replace('ysadmin', 'hsadmin')
  await button(page, '返回').click()
  await expect(request.getByRole('button', { name: '撤回申请' })).toBeVisible()

  await logIn(plant)
  await openAddress(page, address)
  await page.getByLabel('意见').fill('同意改期')
  await expectNotice(page, '请修改预约转运日期！', () => button(page, '同意').click())
  await button(page, '修改').click()
  const date = page.getByRole('button', { name: '预约转运日期' })
  await date.click()
  await button(page, '确定').click()
  await expect(date).toContainText(/\d{4}-/)
  const day = await date.innerText()
  await button(page, '同意').click()
  await expect(page.getByText('申请处理完成')).toBeVisible()

  await logIn(driver)
  await openAddress(page, '/pages/work/index')
  await expect(cards(page, number)).toContainText(day)
})

test('only loads that the driver confirmed are reported as loaded', async ({ page, logIn }) => {
  await logIn(driver)
  await arriveAtShared(page)
  // Only the first order is ready.
  await changeReplies(page, /getAffirmList/, (lines) => lines.splice(1))
  const confirmFirst = async () => {
    await expect(stopButton(page, '清源', '立即前往')).toBeDisabled()
    await stopButton(page, '瑞康', '确认装货').click()
    const reported = page.waitForRequest(/arrivePoint/)
    await button(page, '确认').click()
    return ((await reported).postDataJSON() as TripStep).detailIds
  }
  const first = await confirmFirst()
  const second = await confirmFirst()
  expect([first.length, second.length]).toEqual([1, 1])
  expect(first).not.toEqual(second)
  await expect(stopButton(page, '清源', '立即前往')).toBeEnabled()
})

test('loading lines without a booking number stand for every order of the stop', async ({
  page,
  logIn,
}) => {
  await logIn(driver)
  await arriveAtShared(page)
  let lines: LoadingLine[] = []
  await page.route(/getAffirmList/, async (route) => {
    const json = (await (await route.fetch()).json()) as { data: LoadingLine[] }
    lines = json.data
    await route.fulfill({ json: { ...json, data: lines.map(({ weight }) => ({ weight })) } })
  })
  await page.route(/driverAffirm/, (route) => route.continue({ postData: lines }))
  await stopButton(page, '瑞康', '确认装货').click()
  await button(page, '确认').click()
  await stopButton(page, '清源', '立即前往').click()
  await expectNotice(page, '订单完成', () => stopButton(page, '清源', '到达位置').click())
})

test('the driver recalls a request, and the stop is back in the trip', async ({ page, logIn }) => {
  await logIn(driver)
  await raiseDelay(page)
  await button(page, '返回').click()
  await openTab(page, '撤单/延期')
  const request = cards(page, '桥梁限行')
  for (const answer of ['取消', '确认']) {
    await request.getByRole('button', { name: '撤回申请' }).click()
    await button(page, answer).click()
  }
  await expect(request).toContainText('申请已撤回')
  await openTab(page, '我的任务')
  await page.getByText('您有一笔正在进行中的订单').click()
  await expect(stop(page, '永泰')).toBeVisible()
})

test('the company looks up transports by car and state, and crews by car', async ({
  page,
  logIn,
}) => {
  await logIn(dispatcher)
  await openAddress(page, `${work}/transportState/index`)
  await pick(page, '车牌号', '京B7F302')
  await pick(page, '状态', '运输中')
  await expect(cards(page)).toHaveCount(2)
  await button(page, '详细信息').first().click()
  await expect(page.getByText('未结束')).toHaveCount(1)
  await button(page, '全部筛选').click()
  await page.getByRole('radio', { name: '运输中' }).click()
  await page.getByRole('button', { name: '运输日期' }).click()
  await page.getByRole('dialog').last().getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('dialog')).toHaveCount(1)
  const asked = page.waitForRequest(/trackingOrder\/list/)
  await button(page, '确定').click()
  const keys = [...new URL((await asked).url()).searchParams.keys()]
  expect(keys).toContain('params[endTime]')
  expect(keys).not.toContain('transportStatus')
  await expect(page.getByText(/查询结果（\d）/)).toBeVisible()

  await openAddress(page, `${work}/userCarManage/index`)
  await pick(page, '请选择驾驶员', '吴长江')
  await page.getByRole('button', { name: '请选择车牌号' }).click()
  await expect(page.getByRole('option')).toHaveText(['京B7F302', '京B7F304'])
  await page.getByRole('option').first().click()
  await expect(page.getByText('京B2302挂')).toBeVisible()
  await expect(cards(page)).toHaveText([/吴长江.*驾驶员/, /李伟.*驾驶员/, /唐亮.*押运员/])
})

test('a ticked booking that a colleague has dispatched is unticked by the reload', async ({
  page,
  logIn,
}) => {
  await logIn(dispatcher)
  await openAddress(page, `${work}/assignCar/index`)
  const waiting = cards(page, '待派车')
  for (const at of [0, 1]) await waiting.nth(at).click()
  await expect(page.getByText('已选2笔')).toBeVisible()
  await changeReplies<TrackingOrder>(page, /trackingOrder\/list/, (rows) => {
    rows.find((row) => row.sendCarStatus === 'DPC')!.sendCarStatus = 'YPC'
  })
  await top(page)
    .locator('.frame-body')
    .evaluate((body) => body.scrollTo(0, 0))
  await pullDown(page)
  await expect(page.getByText('已选1笔')).toBeVisible()
  await expect(cards(page, '已派车').getByRole('checkbox', { checked: true })).toHaveCount(0)
})
