/*
 * Network routes imitate a fresh deployment and an unreachable file server. The first test counts
 * page loads to tell a real reload from a mere attempt, and the second checks that a picture still
 * arrives by another way.
 */
import { expect, openAddress, test } from './fixtures'

test.use({ expectedErrors: ['404 (Not Found)', 'net::ERR_', 'Failed to fetch'] })

test('a missing page chunk reloads the app, unless it is offline', async ({
  page,
  logIn,
  origin,
}) => {
  let loads = 0
  let isOldBuild = true
  await page.route('**/assets/submitOrder-*.js', (route) =>
    isOldBuild ? route.fulfill({ status: 404 }) : route.continue(),
  )
  await logIn('13800000001')
  // Counting starts after the login, so the page loads before it do not matter.
  page.on('domcontentloaded', () => loads++)
  await openAddress(page, '/pages/system/socialSources/driver/submitOrder')
  const retry = page.getByRole('button', { name: '重新加载' })

  // The start page is unreachable once. Retrying must then keep the current page, with `loads`
  // still at 0, instead of swapping it for a browser error.
  await page.route(`${origin}/`, (route) => route.abort(), { times: 1 })
  await Promise.all([
    page.waitForEvent('requestfailed', (one) => one.url() === `${origin}/`),
    retry.click(),
  ])
  await expect(retry).toBeVisible()
  expect(loads).toBe(0)

  await page.route(`${origin}/`, (route) => {
    // Only a real navigation brings in the new build. A background request for the same address
    // leaves the chunk missing, so the order page can open only after a true reload.
    if (route.request().isNavigationRequest()) isOldBuild = false
    return route.continue()
  })
  await retry.click()
  await expect(page.getByText('请向门店出示二维码')).toBeVisible()
  expect(loads).toBe(1)
})

test('a picture that the phone cannot fetch itself comes through the host', async ({ page }) => {
  // The page's own requests to the file server are cut off, so a natural width of 400 can only
  // come from a different route.
  await page.route(/:\d+\/files\//, (route) => route.abort())
  await page.goto('/')
  await page.locator('.page-shell').waitFor()
  await page.evaluate(() => {
    const { fileOrigins } = JSON.parse(document.getElementById('settings')!.textContent)
    const src = `${fileOrigins[0]}/files/qr.png?text=1`
    document.body.append(Object.assign(new Image(), { id: 'stored', src }))
  })
  await expect(page.locator('#stored')).toHaveJSProperty('naturalWidth', 400)
})
