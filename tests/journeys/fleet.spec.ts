import { expect, expectNotice, openAddress, test } from './fixtures'
import {
  agree,
  card,
  field,
  fillVehicle,
  logInByPassword,
  manager,
  pick,
  signAndSubmit,
  upload,
} from './fleetSteps'
import { acceptDialog, button, changeReplies, openTile } from './steps'

const office = '/pages/system/socialSources/adminRole'

test('edits made for a contract are saved with it', async ({ page, logIn }) => {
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

test('a mistyped bank card is corrected before its field is hidden', async ({ page, logIn }) => {
  await logIn(manager)
  await openAddress(page, `${office}/driverManageAdd`)
  const without = page.getByRole('radio', { name: '否' }).first()
  await field(page, '银行卡号').fill('6222')
  await without.click()
  await expect(field(page, '银行卡号')).toBeFocused()
  await field(page, '银行卡号').fill('')
  await without.click()
  await expect(field(page, '银行卡号')).toBeHidden()
})

test('attachments are all kept, however quickly they are picked', async ({ page, logIn }) => {
  await logIn(manager)
  await openAddress(page, `${office}/driverManageAdd?id=6001&viewType=view`)
  const attach = async (...names: string[]) => {
    const choosing = page.waitForEvent('filechooser')
    await button(page, '上传附件').click()
    const files = names.map((name) => ({
      name,
      mimeType: 'application/pdf',
      buffer: Buffer.from('%PDF-1.4'),
    }))
    await (await choosing).setFiles(files)
  }
  await expect(button(page, '删除')).toHaveCount(1)
  await page.route(/societyGetInfo/, (route) => void setTimeout(() => void route.continue(), 600))
  const saved = page.waitForResponse(/updateContract/)
  await attach('甲 #1.pdf', '乙&2.pdf')
  await saved
  // The record is still being reloaded.
  await attach('丙.pdf')
  await expect(button(page, '删除')).toHaveCount(4)
  await button(page, '删除').first().click()
  await acceptDialog(page)
  await expect(button(page, '删除')).toHaveCount(3)
  const download = page.waitForEvent('download')
  await button(page, '下载').nth(1).click()
  expect((await download).suggestedFilename()).toBe('乙&2.pdf')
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

  // The message also names the dates, which are filled in.
  await changeReplies<{ licenseValidityImg: unknown }>(page, /societyGetInfo/, ([member]) => {
    member!.licenseValidityImg = null
  })
  await openAddress(page, `${office}/driverManageAdd?id=6001&viewType=edit`)
  await button(page, '提交').click()
  await expect(button(page, '添加图片 驾驶证')).toBeFocused()
})

test('staff are moved to another manager and deleted', async ({ page, logIn }) => {
  await logIn(manager)
  // The whole record is sent, and the list may be old.
  await changeReplies<{ address: string }>(page, /driverInfo\/list/, (staff) =>
    staff.forEach((one) => (one.address = '旧地址')),
  )
  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  const member = card(page, '彭大海')
  await expect(member).toContainText('廊坊市')
  await button(member, '数据迁移').click()
  const managers = page.getByRole('dialog', { name: '请选择业务经理' })
  await expectNotice(page, '请先选择数据！', () => button(managers, '确认').click())
  await managers.getByRole('radio', { name: '北京市' }).first().click()
  await button(managers, '确认').click()
  const [moved] = await Promise.all([page.waitForRequest(/driverMigration/), agree(page)])
  expect(moved.postData()).not.toContain('旧地址')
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

test('a driver who was moved gets his own vehicle back', async ({ page, logIn }) => {
  await logIn(manager)
  await openTile(page, '人员账户')
  await button(page, '新增运输人员账户').click()
  await pick(page, '姓名', '彭大海')
  await expect(field(page, '车牌号')).toHaveValue('京N3K217')
  await button(page, '提交并创建账户').click()
  await expect(card(page, '彭大海')).toContainText('京N3K217')

  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  await button(card(page, '彭大海'), '数据迁移').click()
  const managers = page.getByRole('dialog', { name: '请选择业务经理' })
  await managers.getByRole('radio', { name: '北京市' }).first().click()
  await button(managers, '确认').click()
  await agree(page)
  await expect(card(page, '彭大海')).toContainText('北京市')

  // The account may still say that its vehicle is a private one.
  await changeReplies<{ carAffiliation: number }>(page, /socialSourceRole\/\d+$/, ([account]) => {
    account!.carAffiliation = 1
  })
  await openTile(page, '人员账户')
  await expect(card(page, '彭大海')).not.toContainText('京N3K217')
  await button(card(page, '彭大海'), '修改').click()
  const vehicle = page.getByRole('button', { name: /车牌号/ })
  await expect(vehicle).toContainText('京N3K217')
  await vehicle.click()
  await page.getByRole('option').last().click()
  await expect(vehicle).not.toContainText('京N3K217')
  await vehicle.click()
  await page.getByRole('option', { name: '京N3K217' }).click()
  await button(page, '提交').click()
  await expect(card(page, '彭大海')).toContainText('京N3K217')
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
  const bankCard = field(page, '银行卡号')
  await bankCard.fill('62170000100998')
  // The error that appears as the field is left must not cost this tap.
  await page.getByRole('button', { name: '开户银行' }).tap()
  await page.getByRole('option', { name: '招商银行' }).click()
  await field(page, '验证码').fill('123456')
  for (const wrong of ['62170000100998', '']) {
    await bankCard.fill(wrong)
    await button(page, '提交').click()
    await expect(bankCard).toBeFocused()
    await expect(bankCard).toHaveValue(wrong)
  }
  await bankCard.fill(number)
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
  await expectNotice(page, '提交成功！', () => button(question, '确认').click())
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
  await fillVehicle(page, '京C88123')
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
  await expect(button(page.getByRole('dialog', { name: '轨迹回放' }), '车辆')).toBeVisible()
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
