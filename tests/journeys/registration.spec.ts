import { expect, expectNotice, test } from './fixtures'
import { button, choose } from './steps'

const phone = '13912345678'
const photo = 'public/static/images/common/nodata.png'

test('a company applies with a recognised licence, is approved and logs in', async ({
  page,
  desk,
  logIn,
}) => {
  await page.goto('/#/pages/register')
  const upload = async (name: string) => {
    const choosing = page.waitForEvent('filechooser')
    await page.getByRole('button', { name }).click()
    await page.getByRole('button', { name: '从相册选择' }).click()
    await (await choosing).setFiles(photo)
  }
  const pick = async (field: string, option: string) => {
    await page.getByRole('button', { name: field }).click()
    await page.getByRole('option', { name: option }).click()
  }

  await page.getByLabel('法人电话').fill('0312-87654321')
  await upload('拍摄营业执照')
  await expect(page.getByLabel('公司名称')).toHaveValue('北京绿源汽车维修有限公司')
  await expect(page.getByLabel('法人姓名')).toHaveValue('赵建国')
  await pick('行业类型', '交通运输')
  await pick('行业小类', '道路运输业')
  await pick('行业类型', '居民服务')
  await page.getByLabel('用户手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码发送成功！')).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
  await page.getByLabel('用户身份证').fill('11010519900307421x')
  await page.getByLabel('登录密码').fill('Demo@2026')
  await page.getByLabel('确认密码').fill('Demo@2026')
  await upload('点击上传头像面')
  await upload('点击上传国徽面')
  await upload('点击上传门头照片')

  const submit = page.getByRole('button', { name: '提交' })
  await submit.click()
  await expect(page.getByText('必填项不能为空！')).toBeVisible()
  await pick('行业小类', '机动车')
  await submit.click()
  await expect(page.getByText('注册成功，请耐心等待平台审核！')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  const [application] = await desk.get<{ id: string }[]>('registrations')
  await desk.post('registrations', { id: application!.id, isApproved: true })
  await logIn(phone)
})

test('a person applies with only a name', async ({ page, desk }) => {
  await page.goto('/#/pages/register')
  await page.getByRole('tab', { name: '个人注册' }).click()
  await page.getByLabel('用户手机号').fill(phone)
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByText('验证码发送成功！')).toBeVisible()
  await page.getByLabel('验证码', { exact: true }).fill(await desk.smsCode(phone))
  await page.getByLabel('姓名', { exact: true }).fill('赵建国')
  await page.getByLabel('登录密码').fill('Demo@2026')
  await page.getByLabel('确认密码').fill('Demo@2026')
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('注册成功，请耐心等待平台审核！')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByRole('button', { name: '提交' })).toBeDisabled()
})

test('a recycler joins the scheme from the log-in page and waits for the office', async ({
  page,
  desk,
  logIn,
}) => {
  await desk.post('faults', { path: 'getWasteList', kind: '500', times: 1 })
  await page.goto('/#/pages/login')
  await page.getByRole('button', { name: '立即注册' }).click()
  await page.getByLabel('姓名').fill('金大宝')
  await page.getByLabel('手机号').fill(phone)
  await page.getByLabel('车牌号').fill('桂A1234I')
  for (const [field, ...options] of [
    ['危废类型', '废铜', '废铝'],
    ['仓库', '滨江再生仓'],
  ]) {
    await page.getByRole('button', { name: field! }).click()
    for (const name of options) await page.getByRole('option', { name }).click()
    await page.getByRole('button', { name: '确认' }).click()
  }
  await expect(page.getByText('废铜,废铝')).toBeVisible()
  const submit = page.getByRole('button', { name: '立即注册' })
  await expectNotice(page, '必填项不能为空！', () => submit.click())
  await page.getByRole('button', { name: '负责区域' }).click()
  await page.getByRole('option', { name: '柳州市' }).click()
  await expectNotice(page, '请输入正确的车牌号！', () => submit.click())
  await page.getByLabel('车牌号').fill('桂B12345')
  await submit.dblclick()
  await expect(page.getByText('注册成功，请耐心等待平台审核！')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  const applications = await desk.get<{ id: string }[]>('registrations')
  expect(applications).toHaveLength(1)
  await desk.post('registrations', { id: applications[0]!.id, isApproved: true })
  await logIn(phone)
})

test('the licence tile shows what is sent, and an industry may have the code 0', async ({
  page,
}) => {
  await page.route(/getCategory/, (route) => {
    const type = route.request().url().endsWith('sectorType=0') ? 1 : 0
    return route.fulfill({ json: { code: 200, data: [{ type, typeName: `行业${type}` }] } })
  })
  await page.goto('/#/pages/register')
  await choose(page, '行业类型', '行业0')
  await choose(page, '行业小类', '行业1')

  async function recognise(json: object) {
    await page.route('**/getBusinessLicenseInfo', (route) => route.fulfill({ json }), { times: 1 })
    const choosing = page.waitForEvent('filechooser')
    await button(page, '拍摄营业执照').click()
    await button(page, '从相册选择').click()
    await (await choosing).setFiles(photo)
  }
  const url = '/static/images/common/nodata.png'
  await recognise({ code: 200, data: { url, companyName: '甲公司' } })
  await expect(page.getByLabel('公司名称')).toHaveValue('甲公司')
  await expectNotice(page, '识别失败', () => recognise({ code: 500, msg: '识别失败' }))
  await expect.soft(button(page, '查看营业执照照片').locator('img')).toHaveAttribute('src', url)

  await recognise({ code: 200, data: { companyName: '乙公司' } })
  await expect(page.getByLabel('公司名称')).toHaveValue('乙公司')
  await expect(button(page, '点击上传营业执照照片')).toBeVisible()
})
