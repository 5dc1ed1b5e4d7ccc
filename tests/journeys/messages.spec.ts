import { expect, openAddress, test } from './fixtures'
import { button, cards } from './steps'

test('opening a message marks it read, lowers the count and opens its page', async ({
  page,
  logIn,
}) => {
  await logIn('13800000008')
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  const todos = page.getByRole('tab', { name: /待办/ })
  await expect(todos).toContainText(/[1-9]/)
  const unread = Number((await todos.innerText()).replace(/\D/g, ''))
  await page.getByRole('button', { name: /收到一份风险评估/ }).click()
  await expect(page.getByText('请到Tolmara电脑端【我的待办】处理。')).toBeVisible()
  await expect(todos).toHaveText(`待办${unread - 1}`)
  await page.getByRole('radio', { name: '已读' }).click()
  await expect(page.getByRole('button', { name: /收到一份风险评估/ })).toBeVisible()
})

test("a document warning opens the document's page", async ({ page, logIn }) => {
  await logIn('13800000008')
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  await page.getByRole('button', { name: /王志强的驾驶证/ }).click()
  await expect(page.getByRole('heading', { name: '运输人员详情' })).toBeVisible()
})

test('a message that cannot be marked as read leaves the page that it opened alone', async ({
  page,
  desk,
  logIn,
}) => {
  const todo = { bigType: 'DB', type: 'CQZC', title: '危废超期贮存' }
  await desk.post('message', { userName: '13800000021', ...todo })
  await logIn('13800000021')
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  let answer = () => {}
  const ticked = new Promise<void>((resolve) => (answer = resolve))
  await page.route('**/warnInfo/read', async (route) => {
    await ticked
    await route.fulfill({ contentType: 'text/html', body: '请先登录无线网络' })
  })
  await page.getByRole('button', { name: todo.title }).click()
  await cards(page).first().getByRole('checkbox').click()
  const marking = page.waitForResponse('**/warnInfo/read')
  answer()
  await (await marking).finished()
  await button(page, '发起转运申请').click()
  await expect(page.getByRole('dialog')).toContainText(/预约拉运重量：0\.\d*[1-9]\d*吨/)
})

test('a list recovers from a server that does not respond', async ({ page, logIn, desk }) => {
  await logIn('13800000001')
  await desk.post('faults', { path: '/biz/warnInfo/list', kind: 'http500' })
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  await expect(page.getByText('服务器开小差啦').first()).toBeVisible()
  const again = page.getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()
  await desk.post('faults/clear')
  await again.click()
  await expect(page.getByRole('listitem')).toHaveCount(10)
  await page.getByRole('listitem').last().scrollIntoViewIfNeeded()
  await expect(page.getByRole('listitem')).toHaveCount(13)
  await expect(page.getByText('没有更多了')).toBeVisible()
})

test.use({ expectedErrors: ['500 (Internal Server Error)'] })
