import type { Page, Request } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, choose, top } from './steps'

test.use({ expectedErrors: ['500 (Internal Server Error)'] })

test('an expired log-in shows one dialog, and the next user sees only their own data', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000008')
  await openAddress(page, '/pages/work/index')
  await expect(page.getByText('运输人员')).toBeVisible()

  await desk.post('expire')
  await openAddress(page, '/pages/index')
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('您的登录状态已过期，请重新登录！')
  // The log-out that follows also fails, without a notice.
  await desk.post('faults', { path: '/auth/logout', kind: 'http500' })
  await dialog.getByRole('button', { name: '确定' }).click()
  await expect(page).toHaveURL(/#\/pages\/login$/)
  await expect(dialog).toBeHidden()

  await logIn('13800000001')
  await expect(dialog).toBeHidden()
  await openAddress(page, '/pages/work/index')
  await expect(page.getByText('出车检查')).toBeVisible()
  await expect(page.getByText('运输人员')).toBeHidden()

  await page.goto('/')
  await expect(page).toHaveURL(/#\/pages\/index$/)
})

test('a rejected save keeps the form; a successful one returns to a refreshed list', async ({
  page,
  desk,
  logIn,
}) => {
  const phone = '13800000001'
  await logIn(phone)
  await page.clock.install()
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  await expect(page.getByRole('listitem')).toHaveCount(10)
  await openAddress(page, '/pages/system/socialSources/common/startInspect')
  await page.getByLabel('出发里程数').fill('12950')
  await page.getByRole('radio', { name: '无' }).click()
  await page.getByRole('checkbox', { name: '全选为' }).click()
  await page.clock.runFor(5000)

  const save = page.getByRole('button', { name: '确认提交' })
  await desk.post('faults', { path: '/biz/carDepart', kind: '500', msg: '车辆正在维修', times: 1 })
  await save.click()
  await expect(page.getByText('车辆正在维修')).toBeVisible()
  await expect(page.getByText('正在提交...')).toBeHidden()
  await expect(page.getByLabel('出发里程数')).toHaveValue('12950')

  await desk.post('message', { userName: phone, type: 'lsg', title: '刚到的消息' })
  await save.dblclick()
  await expect(page.getByText('提交成功！')).toBeVisible()
  // Advance no further: the browser's back navigation does not use the fake clock.
  await page.clock.runFor(600)
  await expect(page).toHaveURL(/messageReminder$/)
  await expect(page.getByText('刚到的消息')).toBeVisible()
})

test.describe('a lapsed oil session', () => {
  test.use({ expectedErrors: ['401'] })

  test('is not sent again after an SMS log-in', async ({ page, desk, logIn }) => {
    const phone = '13800000002'
    const oilHome = '/pages/system/driver/oilManage/index'
    const expiry = page.getByRole('alertdialog').filter({ hasText: '您的登录状态已过期' })
    await logIn(phone)
    await desk.post('expire')
    // The main server's refusal may come first.
    await Promise.all([page.waitForResponse(/getFullList/), openAddress(page, oilHome)])
    await expiry.getByRole('button').click()

    await page.getByRole('tab', { name: '手机号登录' }).click()
    await page.getByLabel('手机号', { exact: true }).fill(phone)
    await expectNotice(page, '验证码发送成功！', () => button(page, '获取验证码').click())
    await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
    await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
    await button(page, '登录').click()
    await expect(page).toHaveURL(/#\/pages\/index$/)

    const drums = page.waitForResponse(/getFullList/)
    await openAddress(page, oilHome)
    expect((await drums).status()).toBe(200)
    expect((await drums).request().headers()['x-session-cookie'] ?? '').toBe('')
    await expect(expiry).toBeHidden()
  })
})

test.describe('a second tab', () => {
  const driver = '13800000001'
  const manyRoles = '13800000091'
  const isSave = (request: Request) =>
    request.method() === 'POST' && request.url().endsWith('/system/app/feedbackCenter')

  /** Logs in in a second tab, and returns to the first. */
  async function logInBeside(page: Page, phone: string) {
    const second = await page.context().newPage()
    await second.goto(`/desk?login=${phone}&open=/pages/index`)
    await expect(second).toHaveURL(/#\/pages\/index$/)
    await second.locator('.page-shell').waitFor()
    await page.bringToFront()
    return second
  }

  async function fillForm(page: Page) {
    await openAddress(page, '/pages/system/socialSources/common/problemRecoder/problemFeedback')
    await button(page, '新增问题反馈').click()
    await choose(page, '反馈类型', '系统问题')
    await choose(page, '紧急程度', '非常紧急')
    await page.getByLabel('问题描述').fill('打不开')
  }

  const replaced = (page: Page) => page.getByRole('alertdialog').filter({ hasText: '其他窗口' })

  test('with another account stops the first, whose form stays for its own user', async ({
    page,
    logIn,
  }) => {
    const saves: Request[] = []
    page.on('request', (request) => isSave(request) && saves.push(request))
    await logIn(driver)
    await fillForm(page)
    await logInBeside(page, '13800000008')
    await expect(replaced(page)).toBeVisible()

    await logInBeside(page, driver)
    await replaced(page).getByRole('button').click()
    await button(page, '提交').click()
    await expect(top(page).getByRole('listitem').first()).toContainText('打不开')
    expect(saves).toHaveLength(1)

    await fillForm(page)
    await logInBeside(page, '13800000008')
    await replaced(page).getByRole('button').click()
    await expect(page).toHaveURL(/#\/pages\/index$/)
    await expect(top(page)).toContainText('吴国栋')
    expect(saves).toHaveLength(1)
  })

  test('that switches the role is noticed by a frozen tab when it sends', async ({
    page,
    logIn,
  }) => {
    const saves: Request[] = []
    page.on('request', (request) => isSave(request) && saves.push(request))
    await page.addInitScript(() => {
      for (const type of ['storage', 'visibilitychange', 'pageshow']) {
        addEventListener(type, (event) => event.stopImmediatePropagation(), true)
      }
    })
    await logIn(manyRoles)
    await fillForm(page)
    const second = await page.context().newPage()
    await second.goto('/#/pages/mine/index')
    await button(second, '切换角色').click()
    await second.getByRole('radio', { checked: false }).first().click()
    await button(second, '确认切换').click()
    await expect(second.getByText('切换成功！')).toBeVisible()

    await expect(replaced(page)).toBeHidden()
    await button(page, '提交').click()
    await expect(replaced(page)).toBeVisible()
    expect(saves).toEqual([])
  })
})
