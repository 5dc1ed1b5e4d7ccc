import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

async function logIn(page: Page, phone: string) {
  await page.getByLabel('账号', { exact: true }).fill(phone)
  await page.getByLabel('密码', { exact: true }).fill('Demo@2026')
  await page.getByRole('button', { name: '登录', exact: true }).click()
}

test('the older log-in leads to the chosen system, or says why not', async ({ page, desk }) => {
  // A link can name a site, but only one of the platform's opens after the log-in.
  const params = encodeURIComponent(JSON.stringify({ url: 'https://example.org', title: '登录' }))
  await page.goto(`/#/pages/login1?params=${params}`)
  await page.getByRole('button', { name: '系统选择' }).click()
  await expect(page.getByRole('button', { name: /关于冬季危险废物运输安全/ })).toBeVisible()
  await page.getByRole('button', { name: '智能收转运' }).click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  await page.goBack()
  await page.goBack()
  await expect(page.getByRole('button', { name: '注册账号' })).toBeHidden()
  await logIn(page, '13800000001')
  await expect(page.getByText('没有权限访问【智能收转运】系统')).toBeVisible()
  await page.getByRole('button', { name: '否' }).click()
  await expect(page.getByRole('heading', { name: 'Kelvane平台' })).toBeVisible()

  await page.getByRole('button', { name: '返回' }).click()
  await desk.post('message/read', { userName: '13800000021' })
  await logIn(page, '13800000021')
  await expect(page).toHaveURL(/#\/pages\/index$/)
  await expect(page.getByRole('navigation', { name: '主导航' }).getByText('台账')).toBeVisible()
})
