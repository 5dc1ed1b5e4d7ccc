import { expect, openAddress, pullDown, test } from './fixtures'
import { button, cards, top } from './steps'

const social = '/pages/system/socialSources'

test('a wide table marks the edges that hide columns and keeps its total in view', async ({
  page,
  logIn,
}) => {
  await logIn('13800000009')
  await openAddress(page, `${social}/common/reviewProcess/outInitiate/index`)
  await cards(page).first().getByRole('heading').click()
  const table = top(page).locator('.table').first()
  const [left, right] = [
    table.locator('.table-more.is-left'),
    table.locator('.table-more:not(.is-left)'),
  ]
  await expect(right).toBeVisible()
  await expect(left).toBeHidden()
  await expect(table.locator('tfoot tr').last().getByText(/\d/)).toBeInViewport({ ratio: 0.9 })

  await right.getByRole('button', { name: '向右滚动' }).click()
  await expect(left).toBeVisible()
  await table.getByRole('group').evaluate((box) => box.scrollTo({ left: box.scrollWidth }))
  await expect(right).toBeHidden()
})

test('the card of a chosen variety scrolls into view', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${social}/warehouseManagement/selfReceiptOrderForm`)
  await top(page).getByText('动力电池').click()
  await expect(top(page).locator('.variety')).toBeInViewport({ ratio: 0.95 })
})

test('unconfirmed search text filters the next load, or goes where the page clears its search', async ({
  page,
  logIn,
}) => {
  await logIn('13800000021')
  await openAddress(page, '/pages/system/waste/work/transitApplication/index')
  await expect(cards(page, '废活性炭').first()).toBeVisible()
  const box = top(page).getByRole('searchbox')
  await box.pressSequentially('没有这种废物')
  await pullDown(page)
  await expect(box).toHaveValue('')
  await expect(cards(page).first()).toBeVisible()

  await openAddress(page, '/pages/system/waste/work/outConfirmation/index')
  await expect(top(page).getByRole('tab', { name: '待转运申请' })).toBeHidden()
  await box.pressSequentially('没有这种废物')
  const request = page.waitForRequest((one) => decodeURI(one.url()).includes('没有这种废物'))
  await top(page).getByRole('tab').last().click()
  await request
  await expect(box).toHaveValue('没有这种废物')
})

test.describe('我的', () => {
  test.use({ expectedErrors: ['Failed to load resource'] })

  test('shows a saved nickname and no broken pictures', async ({ page, logIn }) => {
    await page.route(/getRouters|user\/getInfo/, async (route) => {
      const json = (await (await route.fetch()).json()) as {
        data: { icon: null }[] | { user: { avatar: string } }
      }
      if ('user' in json.data) json.data.user.avatar = '/gone.png'
      else for (const tab of json.data) tab.icon = null
      await route.fulfill({ json })
    })
    await page.route('**/gone.png', (route) => route.fulfill({ status: 404 }))
    await logIn('13800000001')
    await button(page.getByRole('navigation'), '我的').click()
    await button(top(page), '我的信息').waitFor()
    const broken = () =>
      top(page)
        .locator('img')
        .evaluateAll((all: HTMLImageElement[]) => all.filter((one) => !one.naturalWidth).length)
    await expect.configure({ soft: true }).poll(broken).toBe(0)

    await openAddress(page, '/pages/mine/info/edit')
    await page.getByLabel('用户昵称').fill('王师傅')
    await button(page, '提交').click()
    await expect(page.getByText('修改成功')).toBeVisible()
    await button(top(page), '返回').click()
    await expect(top(page).getByRole('heading', { name: '王师傅' })).toBeVisible()
  })
})
