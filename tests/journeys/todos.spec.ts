import { expect, test } from './fixtures'
import { everyTry } from './steps'

test('a to-do on the home opens its page and lowers every count', async ({ page, desk, logIn }) => {
  const todo = { bigType: 'DB', type: 'TZGG', title: '请阅读安全通知', businessId: '1001' }
  await desk.post('message', { userName: '13800000001', ...todo })
  await logIn('13800000001')
  const count = page.getByText('条待办')
  const badge = page.getByRole('button', { name: /^消息/ })
  await expect(count).toContainText('14')
  await expect(badge).toHaveText('15')

  // The page opens although the to-do cannot be marked as read.
  await page.route(/warnInfo\/read/, (route) => route.abort(), everyTry)
  for (const left of ['14', '13']) {
    await page.getByRole('button', { name: todo.title }).click()
    await expect(page).toHaveURL(/moreNotice\/details/)
    await page.getByRole('button', { name: '返回' }).click()
    await expect(count).toContainText(left)
  }
  await expect(badge).toHaveText('14')
  await expect(page.getByText(todo.title)).toBeHidden()
})

test.use({ expectedErrors: ['net::ERR_FAILED'] })

test('a to-do that came while the app was in the background is there on the return', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000008')
  await expect(page.getByText('条待办')).toContainText(/\d/)
  await desk.post('message', {
    userName: '13800000008',
    bigType: 'DB',
    type: 'TZGG',
    title: '新待办',
  })
  for (const hidden of [true, false]) {
    await page.evaluate((value) => {
      Object.defineProperty(document, 'hidden', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
  }
  await expect(page.getByRole('button', { name: '新待办' })).toBeVisible()
})
