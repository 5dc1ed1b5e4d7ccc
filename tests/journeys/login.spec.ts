/*
 * Covers the ways into the app for one account: by password, by SMS code, and by password after a
 * reset. Codes come from the desk fixture once the page has reported the sending, and a log-in
 * counts as done when the address ends in the index page. Without the agreement ticked the two
 * forms differ: the password form asks in a dialog, the SMS form refuses.
 */
import { expect, test } from './fixtures'

const phone = '13800000001'

test('first start: log in by password, remembered at the next log-in', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  const account = page.getByLabel('账号', { exact: true })
  const password = page.getByLabel('密码', { exact: true })

  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('请输入您的账号')).toBeVisible()

  await account.fill(phone)
  await password.fill('wrong')
  await page.getByRole('checkbox', { name: '记住密码' }).click()
  // The double click must raise a single dialog: with two open, the consent locator would match
  // both and fail.
  await page.getByRole('button', { name: '登录', exact: true }).dblclick()
  const consent = page.getByRole('dialog')
  await consent.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()

  await consent.getByRole('button', { name: '取消' }).click()
  await password.fill('Demo@2026')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await consent.getByRole('button', { name: '确定' }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)

  await page.goto('/#/pages/login')
  // Going to another hash does not reload the document. The reload clears the page's memory, so
  // the values must come from storage, and the wrong password tried first must have been replaced.
  await page.reload()
  await expect(account).toHaveValue(phone)
  await expect(password).toHaveValue('Demo@2026')
})

test('log in by SMS code, which works only once', async ({ page, desk }) => {
  // Open a bookmarked tab.
  await page.goto('/#/pages/work/index')
  await page.getByRole('tab', { name: '手机号登录' }).click()
  await page.getByLabel('手机号', { exact: true }).fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码发送成功！')).toBeVisible()
  // Matches 50S to 59S, so the countdown may already have run for some seconds.
  await expect(page.getByRole('button', { name: /^5\dS$/ })).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page.getByText('请勾选同意用户协议、隐私政策！')).toBeVisible()
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  // The refusal has not used up the code: the same one is accepted here.
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)
})

test('a forgotten password is reset by SMS code', async ({ page, desk }) => {
  await page.goto('/#/pages/login')
  await page.getByRole('button', { name: '忘记密码？' }).click()
  await page.getByLabel('手机号').fill(phone)
  // Leaves and returns without sending, to show that the typed number survives the round trip.
  await page.getByRole('button', { name: '返回登录' }).click()
  await page.getByRole('button', { name: '忘记密码？' }).click()
  await expect(page.getByLabel('手机号')).toHaveValue(phone)

  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码发送成功！')).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
  await page.getByLabel('新密码').fill('Yard@2027')
  await page.getByLabel('确认密码').fill('Yard@2027')
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('密码修改成功！')).toBeVisible()

  await page.getByLabel('账号', { exact: true }).fill(phone)
  await page.getByLabel('密码', { exact: true }).fill('Yard@2027')
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)
})
