/** A trip whose requests are lost, refused or overtaken by another phone. */
import type { Page } from '@playwright/test'
import type { TrackingOrder } from '../../src/api/transport/trackingOrderListApi'
import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { cards, changeReplies, everyTry, top } from './steps'
import { startTrip, stopButton } from './transferSteps'

const driver = '13800000033'
const button = (page: Page, name: string) => top(page).getByRole('button', { name, exact: true })

/** The driver's answer when the server lists no load to confirm. */
const answerNoLoads = (page: Page, answer: '已确认，继续' | '稍后再试') =>
  page.getByRole('alertdialog').getByRole('button', { name: answer }).click()

test.use({ expectedErrors: ['Failed to load resource'] })

test('a step that was half sent is completed, not repeated', async ({ page, logIn }) => {
  await logIn(driver)
  await openAddress(page, '/pages/work/index')
  await cards(page, '瑞康').first().click()
  await expectNotice(page, '请选择同一个接收公司！', () => cards(page, '中再').first().click())
  await expectNotice(page, '未到预约转运日期', () => cards(page).last().click())
  await button(page, '启动运输任务').click()

  const sent: string[] = []
  page.on('request', (one) => sent.push(...(one.url().match(/startOrEndTask|driverAffirm/) ?? [])))
  async function dropStep(tap: () => Promise<void>) {
    await page.route('**/arrivePoint', (route) => route.abort(), everyTry)
    await Promise.all([page.waitForEvent('requestfailed'), tap()])
  }
  await dropStep(() => stopButton(page, '瑞康', '立即前往').click())
  for (const text of ['立即前往', '到达位置', '确认装货'])
    await stopButton(page, '瑞康', text).click()
  await dropStep(() => button(page, '确认').click())
  await stopButton(page, '瑞康', '确认装货').click()
  await answerNoLoads(page, '已确认，继续')
  await stopButton(page, '清源', '立即前往').click()
  await dropStep(() => stopButton(page, '清源', '到达位置').click())
  await expectNotice(page, '订单完成', () => stopButton(page, '清源', '到达位置').click())
  expect(sent).toEqual(['startOrEndTask', 'driverAffirm', 'startOrEndTask'])
})

test('loads that are refused together are confirmed one by one', async ({ page, logIn }) => {
  await logIn(driver)
  await startTrip(page, '实验室废液', '废矿物油')
  for (const text of ['立即前往', '到达位置']) await stopButton(page, '瑞康', text).click()
  const sent: number[] = []
  await page.route('**/driverAffirm', async (route) => {
    const { length } = route.request().postDataJSON() as unknown[]
    sent.push(length)
    await (length > 1
      ? route.fulfill({ json: { code: 500, msg: '磅单未上传' } })
      : route.continue())
  })
  await stopButton(page, '瑞康', '确认装货').click()
  await button(page, '确认').click()
  await page.getByRole('button', { name: '逐单确认' }).click()
  await button(page, '确认').click()
  await stopButton(page, '瑞康', '确认装货').click()
  await button(page, '确认').click()
  await expect(stopButton(page, '清源', '立即前往')).toBeEnabled()
  expect(sent).toEqual([2, 1, 1])
})

test.describe('at a producer', () => {
  const loseReply = (page: Page, path: string) =>
    page.route(path, (route) => route.fetch().then(() => route.abort()), everyTry)

  test.beforeEach(async ({ page, logIn }) => {
    await logIn(driver)
    await startTrip(page, '瑞康检测')
    for (const text of ['立即前往', '到达位置']) await stopButton(page, '瑞康', text).click()
  })

  const askLoading = (page: Page) => stopButton(page, '瑞康', '确认装货').click()

  /** Confirms the load, but the reply is lost. The driver does not go on yet. */
  async function loseConfirmation(page: Page) {
    await askLoading(page)
    await loseReply(page, '**/driverAffirm')
    await button(page, '确认').click()
    await answerNoLoads(page, '稍后再试')
  }

  async function finish(page: Page) {
    await stopButton(page, '清源', '立即前往').click()
    await expectNotice(page, '订单完成', () => stopButton(page, '清源', '到达位置').click())
  }

  test('a trip ends although a confirmation was lost and another order came', async ({ page }) => {
    await loseConfirmation(page)
    await button(page, '管理任务').click()
    await button(page, '添加任务').click()
    await cards(page, '瑞康').first().click()
    await page.getByRole('dialog').getByRole('button', { name: '添加任务' }).click()
    await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
    await button(page, '完成').click()
    for (const text of ['立即前往', '到达位置']) await stopButton(page, '瑞康', text).click()

    const json = { code: 200, data: [] }
    await page.route('**/getAffirmList', (route) => route.fulfill({ json }), { times: 1 })
    await askLoading(page)
    await expectNotice(page, '请先确认装货', () => answerNoLoads(page, '已确认，继续'))
    await askLoading(page)
    await button(page, '确认').click()
    await askLoading(page)
    await answerNoLoads(page, '已确认，继续')
    await finish(page)
  })

  test('a trip ends although another phone confirmed the load', async ({ page, logIn }) => {
    await loseConfirmation(page)
    await page.evaluate(() => localStorage.clear())
    await logIn(driver)
    await openAddress(page, '/pages/work/index')
    const banner = page.getByText('您有一笔正在进行中的订单')
    await banner.waitFor()
    const json = { code: 200, rows: [], total: 0 }
    await page.route(/getInTransitList|=YSZ/, (route) => route.fulfill({ json }), { times: 2 })
    await banner.click()
    await expect(banner).toHaveCount(0)
    await pullDown(page)
    await banner.click()
    await askLoading(page)
    await answerNoLoads(page, '已确认，继续')
    await finish(page)
    await expect(page).toHaveURL(/pages\/work\/index$/)
    await openAddress(page, '/pages/system/transport/work/transportPlan/transportPlanInfo')
    await expect(page.getByText('当前没有进行中的任务')).toBeVisible()
  })

  test('a trip ends although its confirmed load is listed again, and refused', async ({ page }) => {
    await askLoading(page)
    await page.route('**/arrivePoint', (route) => route.abort(), everyTry)
    await Promise.all([page.waitForEvent('requestfailed'), button(page, '确认').click()])
    const lines = { code: 200, data: [{ weight: 1 }] }
    await page.route('**/getAffirmList', (route) => route.fulfill({ json: lines }))
    const refusal = { code: 500, msg: '请勿重复确认' }
    await page.route('**/driverAffirm', (route) => route.fulfill({ json: refusal }))
    await askLoading(page)
    await button(page, '确认').click()
    await page.getByRole('dialog', { name: refusal.msg }).waitFor()
    // Going back confirms nothing: the load can be confirmed again.
    await page.goBack()
    await askLoading(page)
    await button(page, '确认').click()
    await page.getByRole('button', { name: '之前已确认过，继续' }).click()
    await finish(page)
  })

  test('a refused end shows the order that came back, and a lost end is completed', async ({
    page,
  }) => {
    const inTransit: TrackingOrder[] = []
    const arrive = () => stopButton(page, '清源', '到达位置').click()
    await stopButton(page, '瑞康', '确认装货').click()
    await button(page, '确认').click()
    await stopButton(page, '清源', '立即前往').click()
    await expect(stopButton(page, '清源', '到达位置')).toBeEnabled()

    const json = { code: 500, msg: '还有未装货的订单' }
    await page.route('**/startOrEndTask', (route) => route.fulfill({ json }), { times: 1 })
    await changeReplies<TrackingOrder>(page, /getInTransitList/, (rows) => {
      inTransit.splice(0, 1, rows[0]!)
      rows.push({ ...rows[0], id: '1', fromCompanyId: '1', cfCompanyName: '回来的厂', fromStep: 0 })
    })
    await expectNotice(page, json.msg, arrive)
    await expect(stopButton(page, '回来的厂', '立即前往')).toBeEnabled()

    await page.unroute(/getInTransitList/)
    await button(page, '返回').click()
    await page.getByText('您有一笔正在进行中的订单').click()
    await loseReply(page, '**/startOrEndTask')
    await Promise.all([page.waitForEvent('requestfailed'), arrive()])

    // Only the arrival is missing. Until then a server may count the orders as in transit.
    await changeReplies<TrackingOrder>(page, /=YSZ/, (rows) => rows.push(...inTransit))
    await button(page, '返回').click()
    await page.getByText('您有一笔正在进行中的订单').click()
    await expectNotice(page, '订单完成', arrive)
  })
})
