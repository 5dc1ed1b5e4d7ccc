/*
 * Walks through a user's account in the browser: binding a bank card, editing the profile,
 * changing the password, cropping an avatar, calling a colleague and switching the warehouse. The
 * tests act through visible labels and often try the refused input before the accepted one, on the
 * same page. Where the screen is not proof enough, they ask the server or the `desk` instead.
 */
import type { Route } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, top } from './steps'

test('a collector without a bank card is prompted until one is bound', async ({ page, logIn }) => {
  await logIn('13800000092')
  const question = page.getByText('当前账户尚未绑定收款银行卡')
  await expect(question).toBeVisible()
  await page.getByRole('button', { name: '去绑定' }).click()
  await page.getByRole('button', { name: '返回' }).click()
  // Leaving the binding page without a card must bring the question back.
  await expect(question).toBeVisible()
  await page.getByRole('button', { name: '去绑定' }).click()
  await page.getByRole('button', { name: '立即绑定' }).click()

  const submit = page.getByRole('button', { name: '确定绑卡' })
  await submit.click()
  await expect(page.getByText('必填项不能为空！')).toBeVisible()
  await page.getByLabel('银行卡号').fill('6222021001234567890')
  await page.getByRole('button', { name: '选择开户银行' }).click()
  // Going back has to close only the list of banks. The next click needs the form to be still
  // there.
  await page.goBack()
  await page.getByRole('button', { name: '选择开户银行' }).click()
  await page.getByRole('option', { name: '招商银行' }).click()
  // The trailing space is the only difference from the name that is accepted below.
  await page.getByLabel('真实姓名').fill('邹新 ')
  await submit.click()
  await expect(page.getByText('输入真实姓名和当前登录账号的姓名不一致')).toBeVisible()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await page.getByLabel('真实姓名').fill('邹新')
  // The second click lands while the first may still be in progress, and the binding must succeed
  // all the same.
  await submit.dblclick()

  await expect(page.getByText('绑定成功！')).toBeVisible()
  await expect(page).toHaveURL(/mine\/info\/index/)
  await expect(page.getByText('6222021001234567890')).toBeVisible()
  await expect(page.getByText('招商银行')).toBeVisible()

  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)
  await expect(question).toBeHidden()
  // A new login shows that the card is known to the server and not just to the open page.
  await logIn('13800000092')
  // Waits for the page first, since `toBeHidden` would pass at once on one that is still empty.
  await expect(page.getByRole('navigation', { name: '主导航' })).toBeVisible()
  await expect(question).toBeHidden()
})

test('a profile is checked field by field and saved', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/mine/info/edit')
  await page.getByLabel('用户昵称').fill('')
  await page.getByLabel('手机号码').fill('12800000001')
  await page.getByRole('button', { name: '提交' }).click()
  // Both messages are expected after a single submit, so the check may not stop at the first bad
  // field.
  await expect(page.getByText('用户昵称不能为空')).toBeVisible()
  await expect(page.getByText('请输入正确的手机号码')).toBeVisible()

  // The space, "&", "#" and "%" have a meaning in addresses and form data, so they show whether
  // the name is encoded properly on its way.
  await page.getByLabel('用户昵称').fill('王志强A&B #5%')
  await page.getByLabel('手机号码').fill('13800000001')
  await page.getByRole('radio', { name: '女' }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
  // Saving locks the button, and the next edit has to release it.
  await expect(page.getByRole('button', { name: '提交' })).toBeDisabled()
  await page.getByLabel('用户昵称').press('x')
  await expect(page.getByRole('button', { name: '提交' })).toBeEnabled()
  // Drops the unsaved "x", so the values that follow are the stored ones.
  await page.reload()
  await expect(page.getByLabel('用户昵称')).toHaveValue('王志强A&B #5%')
  await expect(page.getByRole('radio', { name: '女' })).toBeChecked()
})

test('a new password works and the old one is rejected', async ({ page, desk, logIn }) => {
  const phone = '13800000001'
  await logIn(phone)
  await openAddress(page, '/pages/mine/pwd/index')
  await page.getByRole('button', { name: '获取验证码' }).click()
  // Asking for a code without a phone number is refused before the valid request is made.
  await expect(page.getByText('手机号不能为空！')).toBeVisible()
  await page.getByLabel('手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码发送成功！')).toBeVisible()
  // An inexact match would also accept longer labels that contain this word.
  await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
  await page.getByLabel('新密码').fill('Yard@2027')
  await page.getByLabel('确认密码').fill('Yard@2026')
  await page.getByRole('button', { name: '修改' }).click()
  await expect(page.getByText('两次输入密码不一致！')).toBeVisible()
  await page.getByLabel('确认密码').fill('Yard@2027')
  await page.getByRole('button', { name: '修改' }).click()
  await expect(page.getByText('密码修改成功！')).toBeVisible()

  // Posts to the login address directly, which leaves the page's own session alone. The outcome is
  // the `code` in the body, not the HTTP status.
  const logInWith = (password: string) =>
    page.request
      .post('/prod-api/auth/applogin', { data: { username: phone, password } })
      .then(async (reply) => ((await reply.json()) as { code: number }).code)
  expect(await logInWith('Demo@2026')).toBe(500)
  expect(await logInWith('Yard@2027')).toBe(200)
})

test('an avatar is picked, cropped and shown', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/mine/info/index')
  // The old avatar arrives after the new picture was picked.
  let release = () => {}
  // Requests for the old avatar wait on this promise until `release` is called, which fixes the
  // order in which the two pictures arrive.
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route(/touxiang/, (route) => void held.then(() => route.continue()))
  await openAddress(page, '/pages/mine/avatar/index')
  const box = page.getByRole('group', { name: '裁剪框' })

  // Starts listening before the clicks and is awaited after them; a listener added later could
  // miss the event.
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '选择头像' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles('public/static/images/common/nodata.png')
  const picture = page.locator('.crop img')
  await expect(picture).toHaveAttribute('src', /^blob:/)
  // From here the old avatar may load. The later check for "blob:" shows that it did not replace
  // the picked picture.
  release()

  const { x, y, width, height } = (await box.boundingBox())!
  // Moves along the lower edge of the box, so only its width changes. The steps make the browser
  // send several move events, as a real drag does.
  const dragCorner = async (from: number, to: number) => {
    await page.mouse.move(from, y + height)
    await page.mouse.down()
    await page.mouse.move(to, y + height, { steps: 3 })
    await page.mouse.up()
  }
  // Pulls the right corner 60 pixels beyond the left edge. The box shrinks to nothing at `x`, too
  // small to submit, and the next drag picks the corner up there.
  await dragCorner(x + width, x - 60)
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('裁剪区域太小，请重新调整')).toBeVisible()
  await expect(picture).toHaveAttribute('src', /^blob:/)
  await dragCorner(x, x + 120)
  await page.getByRole('button', { name: '提交' }).click()

  await expect(page.getByText('修改成功')).toBeVisible()
  const avatar = page.getByAltText('头像')
  await expect(avatar).toHaveAttribute('src', /\/files\//)
  // The natural width stays 0 until the picture has loaded, hence the polling. Its 120 pixels
  // match the width of the second drag.
  await expect
    .poll(() => avatar.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(120)
})

test('the address book finds and calls a colleague at another company', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000008')
  await openAddress(page, '/pages/system/addressBook/index')
  await expect(page.getByText(/^收集运输部（\d+）/)).toBeVisible()
  await page.getByRole('button', { name: '切换公司' }).click()
  const drawer = page.getByRole('dialog', { name: '切换公司' })
  // The pressed button marks the company being shown, which is the user's own at first.
  await expect(drawer.getByRole('button', { pressed: true })).toHaveText('绿源环保科技有限公司')
  await drawer.getByText('安顺危险货物运输有限公司').click()
  await page.getByText('业务部（2）').click()
  await page.getByRole('searchbox').fill('张')
  await page.getByRole('searchbox').press('Enter')
  // One result proves that the search has been applied before the entry is opened.
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await page.getByRole('button', { name: '张帆' }).click()
  // A locator is looked up anew at each use, so it can be defined before the question appears.
  const call = page.getByText('是否拨打手机号为：13800000032的电话？')
  await page.getByRole('button', { name: '打电话' }).click()
  await expect(call).toBeVisible()
  // Going back must cancel the question and leave the colleague's page open, where the call is
  // then started again.
  await page.goBack()
  await expect(call).toBeHidden()
  await page.getByRole('button', { name: '打电话' }).click()
  await expect(call).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  // The dialled number is read from the desk's phone log. The entry may arrive after the click has
  // returned, so it is polled.
  await expect
    .poll(async () => (await (await fetch(`${desk.origin}/desk/phone`)).json()).log[0]?.value)
    .toBe('tel:13800000032')
})

test('a switch whose reply is lost counts when the server has switched', async ({
  page,
  logIn,
}) => {
  // Answers with a page of HTML where the app expects JSON, as a wireless network does that wants
  // a login first.
  const intercept = (route: Route) =>
    route.fulfill({ contentType: 'text/html', body: '请先登录无线网络' })
  const confirm = button(page, '确认切换')
  await logIn('13800000004')
  await openAddress(page, '/pages/mine/index')
  await button(page, '切换仓库').click()
  // The unchecked radio is a warehouse other than the current one.
  await page.getByRole('radio', { checked: false }).click()

  // The menus stay when the server cannot be asked either.
  await page.route('**/prod-api/**', intercept)
  await expectNotice(page, '服务器返回的内容无法识别', () => confirm.click())
  await button(top(page), '返回').click()
  await button(page, '工作').click()
  await expect(page).toHaveURL(/pages\/work\/index/)
  // Without this the app could not load the warehouses or learn the outcome in the second half.
  await page.unroute('**/prod-api/**')

  await button(page, '我的').click()
  await button(page, '切换仓库').click()
  await page.getByRole('radio', { checked: false }).click()
  // `route.fetch` lets the request reach the server, and only then is the reply replaced. The
  // switch has happened although the app gets HTML, and as other calls pass through, it can find
  // that out and report success.
  await page.route('**/changeWarehouse', (route) => route.fetch().then(() => intercept(route)))
  await expectNotice(page, '切换成功！', () => confirm.click())
})
