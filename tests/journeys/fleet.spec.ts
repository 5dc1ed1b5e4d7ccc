import type { Locator, Page } from '@playwright/test'
import { calmly, expect, expectNotice, openAddress, test } from './fixtures'

const office = '/pages/system/socialSources/adminRole'
const manager = '13800000008'
const photo = 'public/static/images/common/nodata.png'

const button = (scope: Page | Locator, name: string | RegExp) =>
  scope.getByRole('button', { name, exact: true })
const card = (page: Page, hasText: string) =>
  page.getByRole('listitem').getByRole('article').filter({ hasText })
const field = (page: Page, name: string) => page.getByRole('textbox', { name })
const agree = (page: Page) => button(page.getByRole('alertdialog'), /^确[定认]$/).click(calmly)

async function openTile(page: Page, name: string) {
  await openAddress(page, '/pages/work/index')
  await button(page, name).click()
}

async function pick(page: Page, label: string, option: string) {
  await page.getByRole('button', { name: label }).first().click()
  await page.getByRole('option', { name: option }).click()
}

async function pickToday(page: Page, trigger: Locator) {
  await trigger.click()
  await button(page.getByRole('dialog'), '确定').click()
  await expect(page.getByRole('dialog')).toBeHidden()
}

async function upload(page: Page, ...labels: string[]) {
  for (const label of labels) {
    const choosing = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: label }).click()
    await button(page, '从相册选择').click()
    await (await choosing).setFiles(photo)
    await expect(button(page, `查看${label}`)).toBeVisible()
  }
}

async function signAndSubmit(page: Page) {
  const canvas = page.locator('.signature canvas')
  await canvas.scrollIntoViewIfNeeded()
  const pad = (await canvas.boundingBox())!
  await page.mouse.move(pad.x + 40, pad.y + 30)
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 70, { steps: 8 })
  await page.mouse.up()
  await button(page, '确定').click()
  await button(page.getByRole('dialog', { name: '提交审核' }), '确认').click(calmly)
}

async function logInByPassword(page: Page, phone: string, password: string) {
  await page.evaluate(() => localStorage.clear())
  await page.goto('about:blank')
  await page.goto('/#/pages/login')
  await page.getByLabel('账号', { exact: true }).fill(phone)
  await page.getByLabel('密码', { exact: true }).fill(password)
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  await page.locator('.login-button').click()
}

test('a new collector signs a contract, which then waits for approval', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  await button(page, '新增运输人员').click()
  await expectNotice(page, '请先填写姓名!', () => button(page, '提交').click())
  await expectNotice(page, '普货车驾驶员不支持', () =>
    page.getByRole('radio', { name: '废矿物油' }).click(),
  )
  await pick(page, '人员类型', '外部人员')
  await field(page, '姓名').fill('周新河')
  await field(page, '电话').fill('13711112222')
  await field(page, '身份证号').fill('11010519491231002X')
  await field(page, '银行卡号').fill('6222021001234567890')
  await field(page, '开户行').fill('招商银行望京支行')
  await field(page, '地址').fill('望京街9号')
  await upload(page, '身份证人像面', '身份证国徽面', '银行卡正面')
  await page.getByRole('radio', { name: '废铅蓄电池' }).click()
  await button(page, '提交').click()

  await expect(page.getByText('乙方：周新河')).toBeVisible()
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(
    '11010519491231002X',
  )
  await expectNotice(page, '请先完成签名！', () => button(page, '确定').click())
  await signAndSubmit(page)
  const added = card(page, '周新河')
  await expect(added).toContainText(/有\s*审核中/)

  await button(added, '废铅蓄电池').click()
  await expect(page.getByRole('img', { name: '签名' })).toHaveCount(3)
  const saved = page.waitForEvent('download')
  await button(page, '下载').click()
  expect((await saved).suggestedFilename()).toBe('周新河-废铅蓄电池合同.pdf')
  await button(page.getByRole('alertdialog'), '关闭').click(calmly)
  await page.goBack()
  await page.goBack()
  await expect(page).toHaveURL(/work\/index/)
})

test('what is changed for a contract is stored with it', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '运输人员')
  await button(card(page, '刘建军'), '创建合同').click()
  await field(page, '开户行').fill('交通银行亦庄支行')
  await page.getByRole('radio', { name: '废矿物油' }).click()
  await button(page, '提交').click()
  await expect(page.getByText('开户行：交通银行亦庄支行')).toBeVisible()
  await expect(page.getByRole('heading', { name: '承诺书' })).toBeVisible()
  await signAndSubmit(page)
  await expect(card(page, '刘建军')).toContainText('审核中')
  await card(page, '刘建军').getByRole('heading').click()
  await expect(page.getByText('交通银行亦庄支行')).toBeVisible()
  await expect(page.getByText('138****0002')).toBeVisible()
})

test('attachments picked together are all kept', async ({ page, logIn }) => {
  await logIn(manager)
  await openAddress(page, `${office}/driverManageAdd?id=6001&viewType=view`)
  const choosing = page.waitForEvent('filechooser')
  await button(page, '上传附件').click()
  const files = ['甲 #1.pdf', '乙&2.pdf'].map((name) => ({
    name,
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF-1.4'),
  }))
  await (await choosing).setFiles(files)
  await expect(button(page, '删除')).toHaveCount(3)
  await button(page, '删除').first().click()
  await expect(button(page, '删除')).toHaveCount(2)
  const saved = page.waitForEvent('download')
  await button(page, '下载').nth(1).click()
  expect((await saved).suggestedFilename()).toBe('乙&2.pdf')
})

test('an edit needs its record and warns before it voids contracts', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn(manager)
  await openTile(page, '运输人员')
  await expect(card(page, '王志强')).toContainText('已完成')
  await desk.post('faults', { path: 'societyGetInfo', kind: '500', times: 1 })
  await openAddress(page, `${office}/driverManageAdd?id=6001&viewType=edit`)
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '提交')).toBeHidden()
  await button(page, '重试').click()
  await expectNotice(page, '该运输人员已绑定账号', () => button(page, /驾驶证类型/).click())
  await button(page, '提交').click()
  await expect(page.getByText('修改信息后合同将自动失效')).toBeVisible()
  await agree(page)
  await expect(card(page, '王志强')).toContainText(/有无合同\s*无/)
})

test('staff are moved to another manager and deleted', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  const member = card(page, '彭大海')
  await expect(member).toContainText('廊坊市')
  await button(member, '数据迁移').click()
  const managers = page.getByRole('dialog', { name: '请选择业务经理' })
  await expectNotice(page, '请先选择数据！', () => button(managers, '确认').click(calmly))
  await managers.getByRole('radio', { name: '北京市' }).first().click()
  await button(managers, '确认').click()
  await agree(page)
  await expect(member).toContainText('北京市')
  await button(member, '删除').click()
  await agree(page)
  await expect(member).toBeHidden()
  await expect(page.getByText('查询结果（1）')).toBeVisible()
})

test('a leader filters the staff by city and cannot change them', async ({ page, logIn }) => {
  await logIn('13800000010')
  await openTile(page, '运输人员')
  await expect(card(page, '王志强')).toBeVisible()
  await expect(button(page, '删除')).toHaveCount(0)
  await button(page, '展开').click()
  await page.getByRole('radio', { name: '廊坊市' }).click()
  await expect(page.getByText('查询结果（2）')).toBeVisible()
  await expect(card(page, '袁涛')).toContainText('押运员、危货驾驶员兼押运员')
})

test('a new account logs in until it is disabled', async ({ page, logIn, desk }) => {
  await logIn(manager)
  await openTile(page, '人员账户')
  await button(page, '新增运输人员账户').click()
  await pick(page, '姓名', '彭大海')
  await expect(field(page, '车牌号')).toHaveValue('京N3K217')
  await pick(page, '姓名', '任小军')
  await expectNotice(page, '请先填写车牌号!', () => button(page, '提交并创建账户').click())
  await pick(page, '车牌号', '京A5D892')
  const posted = page.waitForRequest(/socialSourceRole$/)
  await button(page, '提交并创建账户').dblclick()
  expect((await posted).postDataJSON()).toMatchObject({ carNum: '京A5D892', carAffiliation: 0 })
  const added = card(page, '任小军')
  await button(added, '重置密码').click()
  await agree(page)
  await expect(page.getByText('重置后密码为手机尾号后六位')).toBeVisible()
  await logInByPassword(page, '13700000022', '000022')
  await expect(page).toHaveURL(/pages\/index/)

  await logIn(manager)
  await openTile(page, '人员账户')
  await desk.post('faults', { path: 'accountBlock', kind: '500', msg: '稍后再试', times: 1 })
  await added.getByRole('switch').click()
  await expectNotice(page, '稍后', () => agree(page))
  await expect(added.getByRole('switch')).toBeChecked()
  await added.getByRole('switch').click()
  await agree(page)
  await expect(added.getByRole('switch')).not.toBeChecked()
  await logInByPassword(page, '13700000022', '000022')
  await expect(page.getByText('账号已停用')).toBeVisible()
})

test('a changed bank card counts once the driver has confirmed it', async ({
  page,
  logIn,
  desk,
}) => {
  const [number, phone] = ['6217000010099887766', '13911112222']
  async function openAccount() {
    await logIn(manager)
    await openTile(page, '人员账户')
    await card(page, '王志强').getByRole('heading').click()
  }
  await openAccount()
  await button(page, '修改银行卡信息').click()
  await field(page, '银行卡号').fill(number)
  await pick(page, '开户银行', '招商银行')
  await field(page, '银行预留手机号').fill('')
  await button(page, '获取验证码').click()
  await field(page, '银行预留手机号').fill(phone)
  await button(page, '获取验证码').click()
  await expect(page.getByText('秒后可重发')).toBeVisible()
  await field(page, '验证码').fill(await desk.smsCode(phone))
  await button(page, '提交').click()
  await expect(page.getByText('等待司机确认后生效')).toBeVisible()
  await agree(page)
  await expect(button(page, '修改银行卡信息')).toBeVisible()
  await expect(page.getByText(number)).toBeHidden()

  await logIn('13800000001')
  const question = page.getByRole('dialog', { name: '确认银行卡信息' })
  await expectNotice(page, '提交成功！', () => button(question, '确认').click(calmly))
  await openAccount()
  await expect(page.getByText(number)).toBeVisible()
})

test('a vehicle is registered with its papers', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '运输车辆')
  await button(page, '新增运输车辆').click()
  await expect(field(page, '车主')).toBeVisible()
  await pick(page, '车辆归属', '运输')
  await expect(page.getByText('施大勇')).toBeVisible()
  await field(page, '车牌号').fill('京C88123')
  await field(page, '载重').fill('4.25')
  await pickToday(page, page.getByRole('button', { name: '年审日期' }))
  await pickToday(page, page.getByRole('button', { name: '开始日期' }))
  await pickToday(page, page.getByRole('button', { name: '结束日期' }))
  await expectNotice(page, '请先上传行驶证!', () => button(page, '提交').click())
  await upload(page, '行驶证', '营运证')
  await button(page, '提交并继续添加').dblclick()
  await expect(field(page, '车牌号')).toHaveValue('')
  await page.goBack()
  await expect(card(page, '京C88123')).toHaveCount(1)

  await button(card(page, '京C88123'), '修改').click()
  await page.getByRole('radio', { name: '危货车' }).click()
  await button(page, '提交').click()
  await expect(card(page, '京C88123')).toContainText('危货车')
  await card(page, '京C88123').getByRole('heading').click()
  await expect(page.getByText('4.25')).toBeVisible()
  await button(page, '查看轨迹').click()
  await expect(button(page, '起点')).toBeAttached()
})

test("today's track grows, replays, and is cleared by an empty response", async ({
  page,
  logIn,
  desk,
}) => {
  await page.clock.install()
  await logIn(manager)
  await openTile(page, '车辆分布')
  await button(page, '京A5D821').dispatchEvent('click')
  await expect(page.locator('.vehicle-window')).toContainText(/王志强.*北京市/)
  await button(page, '车辆轨迹').click()
  const totals = page.locator('.track-totals')
  await expect(totals).toContainText(/\d\s*公里/)
  const before = await totals.innerText()
  await desk.post('tracks/advance', { carNum: '京A5D821', minutes: 20 })
  await page.clock.fastForward(30_000)
  await expect(totals).not.toHaveText(before, { useInnerText: true })

  await button(page, '轨迹回放').click()
  await expect(page.getByRole('slider', { name: '回放进度' })).toBeVisible()
  await button(page, '关闭').click()

  await page.route(/getCarTrack\?/, (route) => route.fulfill({ json: { code: 200, data: [] } }))
  await page.clock.fastForward(30_000)
  await expect(page.getByText('暂无车辆轨迹')).toBeVisible()
  await expect(button(page, '轨迹回放')).toBeHidden()
})

test('tracks are found by vehicle state and by order', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '轨迹查询')
  await expect(card(page, '京A5D821')).toContainText('运输中')
  await button(page, /辆 空闲中/).click()
  await expect(card(page, '京A5D821')).toBeHidden()
  await page.getByRole('tab', { name: '按订单' }).click()
  await pick(page, '状态', '已完成')
  await card(page, '已完成').first().getByRole('heading').click()
  await expect(page.getByText(/^途经：/)).toBeVisible()
  await expect(page.getByText(/^终点：/)).toBeAttached()
  await expect(button(page, '轨迹回放')).toBeVisible()
})
