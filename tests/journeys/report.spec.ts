import { readFileSync } from 'node:fs'
import { expect, openAddress, test } from './fixtures'

test.use({ expectedErrors: ['500 (Internal Server Error)'] })

test('one report for one save, and none for a save that the national system refused', async ({
  page,
  logIn,
  desk,
  origin,
}) => {
  await logIn('13800000001')
  type Order = { id: string; generationId: string }
  const [order] = await desk.get<Order[]>('orders?status=DQR')
  await page.evaluate(({ id, generationId }) => {
    const stored = { generationId, orderId: id, pageType: 'LDADDQR' }
    for (const [key, value] of Object.entries(stored)) {
      localStorage.setItem(key, JSON.stringify(value))
    }
  }, order!)
  const url = `${origin}/national/new?generationId=${order!.generationId}`
  await openAddress(page, `/pages/common/webview/index?url=${encodeURIComponent(url)}`)

  const reports: unknown[] = []
  page.on('request', (request) => {
    if (request.url().includes('updateJoin')) reports.push(request.postDataJSON())
  })
  const national = page.frameLocator('iframe')
  const save = national.locator('#save')
  const refused = { status: 500, json: { countryPlanNo: 'GJ0' } }
  await page.route('**/saveDetail', (route) => route.fulfill(refused), { times: 1 })
  await save.click()
  await expect(page.getByText('上报失败，请稍后再试')).toBeVisible()
  expect(reports).toEqual([])

  const script = readFileSync('src/components/system/socialSources/reportingScript.js', 'utf8')
  const paths = '["/transServer/commonBill/saveDetail"]'
  await national
    .locator('body')
    .evaluate((_body, text) => void window.eval(text), script.replace('__SAVE_PATHS__', paths))
  await save.click()
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  expect(reports).toHaveLength(1)
  expect(reports[0]).toMatchObject({ id: order!.generationId, nationalStatus: 'LDADDQR' })
})
