/*
 * One long journey follows a new driver through registration, contract, account, first collection
 * and weigh ticket, switching between manager, warehouse keeper and driver by logging in again.
 * The name, phone and plate chosen at the start are looked for at each later stage, so the steps
 * depend on each other and on their order. The desk plays the parts without a screen here, such as
 * the store's confirmation and the text message code. A second, shorter test checks the tap areas
 * of contract links on a narrow phone.
 */
import type { Page } from '@playwright/test'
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
import { button, cards, changeReplies, openTile } from './steps'

const reviews = '/pages/system/socialSources/common/reviewProcess'
const firstPassword = 'Demo@2026'

/**
 * Looks for each text in the page on top only. Pages marked `is-beneath` are excluded, so a name
 * left on an earlier page cannot satisfy the check.
 */
async function expectShown(page: Page, ...texts: string[]) {
  for (const text of texts) {
    await expect(page.locator('.page-shell:not(.is-beneath)')).toContainText(text)
  }
}

test('a new collector goes from contract to first weigh ticket', async ({ page, logIn, desk }) => {
  // The journey goes through many logins and pages, so it gets three minutes in total.
  test.setTimeout(180_000)
  const [name, phone, plate] = ['周新河', '13711112222', '京C77456']

  // The manager registers the vehicle, then the member, who signs.
  await logIn(manager)
  await openTile(page, '运输车辆')
  await button(page, '新增运输车辆').click()
  await pick(page, '车辆归属', '运输')
  await fillVehicle(page, plate)
  await upload(page, '行驶证', '营运证')
  await button(page, '提交').click()
  await expect(card(page, plate)).toBeVisible()

  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  await button(page, '新增运输人员').click()
  await expectNotice(page, '请先填写姓名!', () => button(page, '提交').click())
  await expectNotice(page, '普货车驾驶员不支持', () =>
    page.getByRole('radio', { name: '废矿物油' }).click(),
  )
  await pick(page, '人员类型', '外部人员')
  await field(page, '姓名').fill(name)
  await field(page, '电话').fill(phone)
  await field(page, '身份证号').fill('11010519491231002X')
  await field(page, '银行卡号').fill('6222021001234567890')
  await field(page, '开户行').fill('招商银行望京支行')
  await field(page, '地址').fill('望京街9号')
  await upload(page, '身份证人像面', '身份证国徽面', '银行卡正面')
  await page.getByRole('radio', { name: '废铅蓄电池' }).click()
  await button(page, '提交').click()

  await expect(page.getByText(`乙方：${name}`)).toBeVisible()
  await expect(page.getByText(`联系电话：${phone}`).first()).toBeVisible()
  // The contract page shows the details just entered, but the identity number must not have been
  // written to the browser's local storage.
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(
    '11010519491231002X',
  )
  await expectNotice(page, '请先完成签名！', () => button(page, '确定').click())
  await signAndSubmit(page)
  // The card is found by name wherever it appears, so this locator is used again in the keeper's
  // approval list and on the manager's pages.
  const member = card(page, name)
  await expect(member).toContainText(/有\s*审核中/)
  // After submitting, one step back must reach the work page and not return to the form or the
  // contract.
  await page.goBack()
  await expect(page).toHaveURL(/work\/index/)

  // The warehouse keeper passes the contract.
  await logIn('13800000004')
  await openAddress(page, `${reviews}/index`)
  await button(page, '合同审批').click()
  await button(member, '通过').click()
  await expectNotice(page, '提交成功', () => button(page.getByRole('dialog'), '确认').click())

  // The manager downloads it and opens an account on the new vehicle.
  await logIn(manager)
  await openTile(page, '运输人员')
  await page.getByRole('tab', { name: '外部人员' }).click()
  await expect(member).toContainText(/有\s*已完成/)
  await button(member, '废铅蓄电池').click()
  await expect(page.getByRole('img', { name: '签名' })).toHaveCount(3)
  // The wait for the download begins before the tap, so that a fast download is not missed.
  const saved = page.waitForEvent('download')
  await button(page, '下载').click()
  expect((await saved).suggestedFilename()).toBe(`${name}-废铅蓄电池合同.pdf`)
  await button(page.getByRole('alertdialog'), '关闭').click()

  await openTile(page, '人员账户')
  await button(page, '新增运输人员账户').click()
  await pick(page, '姓名', name)
  await pick(page, '车牌号', plate)
  await button(page, '提交并创建账户').click()
  await expect(member).toContainText(new RegExp(`${phone}.*${plate}`))

  // The driver checks the vehicle and collects at a store, which confirms.
  await desk.post('message/read', { userName: phone })
  await logInByPassword(page, phone, firstPassword)
  await button(page, '工作').click()
  await page.getByRole('button', { name: '今日入库仓库' }).click()
  await page.getByRole('option', { name: '城北中转仓' }).click()
  await button(page, '出车检查').click()
  await expectShown(page, '检查项目', plate)
  await page.getByLabel('出发里程数').fill('120')
  // With this answer a second person is chosen, 高磊, whose name must later appear on the order's
  // track.
  await page.getByRole('radio', { name: '有', exact: true }).click()
  await page.getByRole('button', { name: /姓名/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '高磊' }).click()
  await page.getByRole('checkbox', { name: '全选为"是"' }).click()
  await button(page, '确认提交').click()
  await page.getByRole('button', { name: '门店收货' }).click()
  await page.getByRole('button', { name: /门店名称/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '新能源电池服务站' }).click()
  await button(page, '动力电池').click()
  const line = page.getByRole('dialog', { name: '已选：动力电池' })
  await line.getByLabel('重量').fill('250')
  await line.getByLabel('单价').fill('1.2')
  await button(line, '确定').click()
  await button(page, '确认并报送国家平台').click()
  // The national platform's form is an iframe in the top page. The locator is resolved at each
  // use, so it also finds the form opened later for the arrival.
  const national = page.frameLocator('.page-shell:not(.is-beneath) iframe')
  await national.getByRole('button', { name: '保存联单' }).click()
  await national.getByRole('button', { name: '确认起运' }).click()
  await expect(page.getByText('(待确认)')).toBeVisible()
  // Takes the first order in the desk's list as the one just created. Its id drives the
  // confirmation and receipt, and its `generationCode` finds the track.
  const [order] = await desk.get<{ id: string; generationCode: string }[]>('orders')
  await desk.post('orders/confirm', { id: order!.id })
  await expect(page.getByText('(待入库)')).toBeVisible()
  await page.getByRole('button', { name: '查看订单' }).click()
  await expectShown(page, name, phone, plate)

  await openTile(page, '仓库入库')
  await page.getByRole('listitem').getByRole('checkbox').click()
  await button(page, '确认到厂并结束运输').click()
  await national.getByRole('button', { name: '确认到达' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  // The goods are received through the desk before the keeper looks for the weigh ticket.
  await desk.post('orders/receive', { id: order!.id })

  // The weigh ticket and the order's track name the same driver and vehicle.
  await logIn('13800000004')
  await openAddress(page, `${reviews}/poundList`)
  await page.getByRole('listitem').first().getByRole('button').click()
  await expect(page.getByText('司磅员')).toBeVisible()
  await expectShown(page, name, phone, plate)

  await logIn(manager)
  await openTile(page, '轨迹查询')
  await page.getByRole('tab', { name: '按订单' }).click()
  await card(page, order!.generationCode).getByRole('heading').click()
  await expectShown(page, '订单里程', name, phone, plate, '高磊')

  // A changed card waits for the driver, and a disabled account cannot log in.
  await openTile(page, '人员账户')
  await member.getByRole('heading').click()
  await button(page, '修改银行卡信息').click()
  await field(page, '银行卡号').fill('6217000010099887766')
  await button(page, '获取验证码').click()
  await expect(page.getByText('秒后可重发')).toBeVisible()
  // The code sent by text message is read from the desk, so it can be fetched only after it was
  // requested above.
  await field(page, '验证码').fill(await desk.smsCode(phone))
  await button(page, '提交').click()
  await agree(page)
  await logIn(phone)
  // The driver is asked about the new card, recognised by its last four digits:
  // 6217000010099887766 ends in 7766.
  await expect(page.getByRole('dialog', { name: '确认银行卡信息' })).toContainText('7766')

  await logIn(manager)
  await openTile(page, '人员账户')
  await member.getByRole('switch').click()
  await agree(page)
  // The switch must show the disabled state before the login is tried; otherwise the attempt could
  // overtake the change.
  await expect(member.getByRole('switch')).not.toBeChecked()
  await logInByPassword(page, phone, firstPassword)
  await expect(page.getByText('账号已停用')).toBeVisible()
})

test('each of several contract links takes its own taps on a narrow phone', async ({
  page,
  logIn,
}) => {
  await page.setViewportSize({ width: 360, height: 780 })
  await changeReplies<object>(page, /driverInfo\/list/, ([first]) => {
    // The index serves as contract id, giving 0, 1 and 2. Two entries share the type `DC`, so the
    // type alone cannot tell the links apart.
    const contractList = ['DC', 'FY', 'DC'].map((type, contractId) => ({ type, contractId }))
    // The first member is changed in place and nothing is returned; the other members keep their
    // data.
    Object.assign(first!, { isCreateContract: 'Y', contractList })
  })
  await logIn(manager)
  await openTile(page, '运输人员')
  const links = cards(page).first().locator('dd button')
  await expect(links).toHaveCount(4)
  for (const link of await links.all()) {
    const { height } = (await link.boundingBox())!
    // A trial click performs the checks without tapping, and fails if another element would
    // receive the tap. Testing 2 pixels inside the upper and lower edges reveals neighbours that
    // overlap: for a height of 40 the points are 2 and 38.
    for (const y of [2, height - 2]) await link.click({ position: { x: 20, y }, trial: true })
  }
})
