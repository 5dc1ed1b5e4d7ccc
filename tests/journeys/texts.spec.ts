import { expect, openAddress, test } from './fixtures'

test('notices are paged, and one is opened', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/index/moreNotice/index')
  const notices = page.getByRole('listitem')
  await expect(notices).toHaveCount(10)
  await notices.last().scrollIntoViewIfNeeded()
  await expect(notices).toHaveCount(20)
  await notices.last().scrollIntoViewIfNeeded()
  await expect(notices).toHaveCount(23)
  await expect(page.getByText('没有更多了')).toBeVisible()
  await notices.first().getByRole('button').click()
  await expect(page.getByRole('heading', { name: '关于冬季危险废物运输安全的通知' })).toBeVisible()
  await expect(page.getByText('灭火器在有效期内')).toBeVisible()
})

test('the agreements are read before a log-in', async ({ page }) => {
  await page.goto('/#/pages/login')
  await page.getByRole('button', { name: '《用户协议》' }).click()
  await expect(page.getByRole('heading', { name: '服务内容' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '《隐私协议》' }).click()
  await expect(page.getByRole('heading', { name: '我们收集的信息' })).toBeVisible()
})

test('a question of the help page opens its answer', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/mine/help/index')
  await page.getByRole('button', { name: '怎样退出登录？' }).click()
  await expect(page.getByRole('heading', { name: '怎样退出登录？', level: 1 })).toBeVisible()
  await expect(page.getByText('[我的] - [应用设置] - [退出登录]')).toBeVisible()
})
