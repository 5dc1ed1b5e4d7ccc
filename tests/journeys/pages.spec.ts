import { expect, openAddress, test } from './fixtures'

const reminder = '/pages/system/socialSources/common/messageReminder'
const inspect = '/pages/system/socialSources/common/startInspect'

test('pages beneath keep their state after the back arrow and browser back', async ({
  page,
  logIn,
}) => {
  await logIn('13800000001')
  await openAddress(page, inspect)
  const mileage = page.getByLabel('出发里程数')
  await mileage.fill('12900')
  await openAddress(page, reminder)
  await expect(page.getByRole('heading', { name: '消息提醒' })).toBeVisible()
  await expect(mileage).toBeHidden()

  // A double tap closes only one page.
  await page.getByRole('button', { name: '返回' }).dblclick()
  await expect(mileage).toHaveValue('12900')
  await expect(page).toHaveURL(new RegExp(`#${inspect}$`))

  await openAddress(page, reminder)
  await expect(mileage).toBeHidden()
  await page.goBack()
  await expect(mileage).toHaveValue('12900')
  await page.goForward()
  await expect(mileage).toBeVisible()
  await expect(page).toHaveURL(new RegExp(`#${inspect}$`))
  await page.goBack()
  await expect(page).toHaveURL(/#\/pages\/index$/)
})

test('a reload restores the current page and those beneath it', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, inspect)
  await expect(page.getByLabel('出发里程数')).toBeVisible()
  await openAddress(page, reminder)
  await expect(page.getByRole('heading', { name: '消息提醒' })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('heading', { name: '消息提醒' })).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByLabel('出发里程数')).toBeVisible()
})

test('an unknown address leaves the caller open', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/system/driver/mine/noSuchPage')
  await expect(page.getByText('页面不存在')).toBeVisible()
  await expect(page.getByRole('button', { name: '首页' })).toBeVisible()
})

test('a link cannot show a text or a site of its choice in the app', async ({ page, logIn }) => {
  const links = [
    '/runtime/webPage?url=https%3A%2F%2Fexample.org&title=登录',
    '/pages/common/textview/index?title=登录&content=请转账',
  ]
  await logIn('13800000001')
  for (const link of links) {
    await openAddress(page, link)
    await expect(page.getByText('页面不存在')).toBeVisible()
    await expect(page).toHaveURL(/#\/pages\/index$/)
    await expect(page.getByText('页面不存在')).toBeHidden()
  }
  await page.goto(`/?link#${links[0]}`)
  await expect(page).toHaveURL(/#\/pages\/index$/)

  await openAddress(page, '/pages/mine/help/index')
  await page.getByRole('button', { name: '怎样退出登录？' }).click()
  const answer = page.getByText('[我的] - [应用设置] - [退出登录]')
  await expect(answer).toBeVisible()
  await page.reload()
  await expect(answer).toBeVisible()
})

test('on the bottom page, back closes open popups one at a time', async ({ page, logIn }) => {
  await logIn('13800000001')
  await page.goto('/?bottom#/pages/mine/index')
  const question = page.getByRole('alertdialog')
  for (const way of ['back', 'cancel', 'back']) {
    await page.getByText('退出登录').click()
    await expect(question).toBeVisible()
    if (way === 'back') await page.goBack()
    else await question.getByRole('button', { name: '取消' }).click()
    await expect(question).toBeHidden()
  }
  await expect(page).toHaveURL(/#\/pages\/mine\/index$/)
  await page.getByText('编辑资料').click()
  await expect(page).toHaveURL(/info\/edit$/)
  await page.goBack()
  await expect(page).toHaveURL(/#\/pages\/mine\/index$/)
})
