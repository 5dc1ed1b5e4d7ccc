/*
 * The desk page is used at desktop size with the phone embedded in an iframe. The test logs the
 * phone in from the desk, then confirms an order in a second tab and expects the first tab's list
 * to shrink by one.
 */
import { expect, test } from './fixtures'

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })

test('the desk logs the phone in and simulates the store', async ({ page, desk }) => {
  await page.goto('/desk')
  const phone = page.frameLocator('iframe')
  await page.getByLabel('查找账号').fill('13800000008')
  await page.getByRole('button', { name: '业务经理' }).click()
  await expect(phone.getByRole('button', { name: '首页' })).toBeVisible()

  const orders = page.getByRole('region', { name: '门店确认' })
  // The expected length comes from the server, so the test does not depend on a fixed number of
  // waiting orders. At least one is needed.
  const waiting = await desk.get<{ id: string }[]>('orders?status=DQR')
  await expect(orders.getByRole('listitem')).toHaveCount(waiting.length)
  const store = await page.context().newPage()
  await store.goto(`/desk?confirm=${waiting[0]?.id}`)
  await store.getByRole('button', { name: '确认交货' }).click()
  await expect(store.getByText('门店已确认')).toBeVisible()
  await page.bringToFront()
  await expect(orders.getByRole('listitem')).toHaveCount(waiting.length - 1)
})
