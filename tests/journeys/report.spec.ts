import type { Page } from '@playwright/test'
import { type Desk, expect, openAddress, test } from './fixtures'
import { button, top } from './steps'

test.use({ expectedErrors: ['500 (Internal Server Error)'] })

const warning = '此时保存的联单不会记录到订单'

/** Opens the report page for a waiting order and collects the reports that the app sends. */
async function openReport(page: Page, desk: Desk, url?: string) {
  const [order] = await desk.get<{ id: string; generationId: string }[]>('orders?status=DQR')
  const nationalOrigin = await page.evaluate(({ id, generationId }) => {
    const stored = { generationId, orderId: id, pageType: 'LDADDQR' }
    for (const [key, value] of Object.entries(stored)) {
      localStorage.setItem(key, JSON.stringify(value))
    }
    return JSON.parse(document.getElementById('settings')!.textContent).nationalOrigin as string
  }, order!)
  const reports: unknown[] = []
  page.on('request', (request) => {
    if (request.url().includes('updateJoin')) reports.push(request.postDataJSON())
  })
  const address = url ?? `${nationalOrigin}/national/new?generationId=${order!.generationId}`
  await openAddress(page, `/pages/common/webview/index?url=${encodeURIComponent(address)}`)
  return { order: order!, reports, national: page.frameLocator('iframe') }
}

test.beforeEach(({ logIn }) => logIn('13800000001'))

test('one report for one save, and none for a refused save', async ({ page, desk }) => {
  const { order, reports, national } = await openReport(page, desk)
  const save = national.locator('#save')

  const refused = { status: 500, json: { countryPlanNo: 'GJ0' } }
  await page.route('**/saveDetail', (route) => route.fulfill(refused), { times: 1 })
  await save.click()
  await expect(page.getByText('上报失败，请稍后再试')).toBeVisible()
  expect(reports).toEqual([])

  expect(await save.evaluate(() => localStorage.getItem('App-Token'))).toBeNull()
  await expect(save.evaluate(() => parent.localStorage.length)).rejects.toThrow('SecurityError')

  await save.evaluate(async () => void window.eval(await (await fetch('/__app/report.js')).text()))
  await save.click()
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  expect(reports).toMatchObject([{ id: order.generationId, nationalStatus: 'LDADDQR' }])
})

test('a saved manifest is reported again without another save', async ({ page, desk }) => {
  const { order, reports, national } = await openReport(page, desk)
  const replies = [{ code: 500 }, { code: 200, data: null }]
  await page.route('**/updateJoin', (route) => route.fulfill({ json: replies.shift() }), {
    times: 2,
  })
  await national.locator('#save').click()
  for (const count of [1, 2]) {
    await expect.poll(() => reports.length).toBe(count)
    await button(page, '重新上报').click()
  }
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  expect(reports).toHaveLength(3)
  expect(new Set(reports.map((report) => JSON.stringify(report))).size).toBe(1)
  expect(reports[0]).toMatchObject({ id: order.generationId })
})

test('leaving before the save needs a confirmation, and staying keeps the form', async ({
  page,
  desk,
}) => {
  const { national } = await openReport(page, desk)
  const form = national.locator('#save')
  await form.evaluate((save) => save.setAttribute('title', 'half filled'))
  for (const back of [() => button(top(page), '返回').click(), () => page.goBack()]) {
    await back()
    await button(page, '继续上报').click()
    await expect(form).toHaveAttribute('title', 'half filled')
  }
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('订单已提交，请勿重复提交！')
  await button(page, '离开').click()
  await expect(page).toHaveURL(/#\/pages\/index$/)
})

test("a save in a national page's inner frame is reported", async ({ page, desk }) => {
  const { reports, national } = await openReport(page, desk)
  await national.locator('#save').evaluate((button) => {
    const inner = Object.assign(document.createElement('iframe'), { src: `${location.href}&inner` })
    button.replaceWith(inner)
  })
  await national.frameLocator('iframe').locator('#save').click()
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  expect(reports).toHaveLength(1)
})

test('a page of another origin is not loaded', async ({ page, desk }) => {
  await openReport(page, desk, `${desk.origin}/web-apps/gf/`)
  await expect(page.getByText('网页地址无效')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('a frame that left the relay cannot report, and the driver is warned', async ({
  page,
  desk,
}) => {
  const { reports, national } = await openReport(page, desk)
  const stranger = `${desk.origin.replace('127.0.0.1', 'localhost')}/web-apps/gf/`
  await national.locator('#save').evaluate((_, url) => location.assign(url), stranger)
  await national.getByText('演示页面').evaluate(() => {
    const data = '{"countryPlanNo":"GJ0"}'
    const forged = JSON.stringify({ type: 'apiResponse', matchedPath: 'saveDetail', data })
    parent.postMessage(`app://webview/callback?data=${encodeURIComponent(forged)}`, '*')
  })
  await expect(page.getByText(warning)).toBeVisible()
  expect(reports).toEqual([])

  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(national.locator('#save')).toBeVisible()
  await expect(page.getByText(warning)).toBeHidden()
})
