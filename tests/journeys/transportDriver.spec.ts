import type { Locator, Page, Route } from '@playwright/test'
import type { HaulRow } from '../../src/api/driver/socialSourceHaulApi'
import { type Desk, expect, expectNotice, openAddress, test } from './fixtures'
import { testOverLine } from './line'
import { button, changeReplies, field, top } from './steps'

const card = (page: Page, text: string) => top(page).getByRole('article').filter({ hasText: text })

async function pick(page: Page, label: string, option: string, within: Page | Locator = page) {
  await within.getByRole('button', { name: new RegExp(`^\\*?\\s*${label}`) }).click()
  await page.getByRole('option', { name: option }).click()
}

async function answer(page: Page, text: string | RegExp) {
  const dialog = page.getByRole('alertdialog').filter({ hasText: text })
  await expect(dialog).toBeVisible({ timeout: 15000 })
  await button(dialog, '确定').click()
}

async function addPhoto(page: Page, name: string) {
  const choosing = page.waitForEvent('filechooser')
  await button(page, name).click()
  await button(page, '从相册选择').click()
  await (await choosing).setFiles('public/static/images/common/nodata.png')
}

async function fill(within: Page | Locator, values: Record<string, string>) {
  for (const [placeholder, value] of Object.entries(values)) {
    await within.getByPlaceholder(placeholder, { exact: true }).fill(value)
  }
}

const producer = {
  '输入/定位选择': '北京市大兴区机电路9号',
  请填写联系人姓名: '吕倩',
  请填写联系人电话: '13800000022',
}

async function beginRegistration(page: Page, tab: string, payee: string) {
  await button(page, '我的').click()
  await button(page, '司机首页').click()
  await page.getByRole('tab', { name: tab }).click()
  await fill(page, { 请填写产生单位: '顺达汽修', ...producer, 请填写收款手机号码: payee })
  await addPhoto(page, '服务前照片')
  await addPhoto(page, '服务后照片')
  await pick(page, '收集单位', '清源危废')
  await pick(page, '收集网点', '房山分厂')
}

async function store(desk: Desk, name: string) {
  const arrived = await desk.get<{ id: string; producer: string }[]>('hauls/arrived')
  await desk.post('orders/receive', { id: arrived.find((one) => one.producer === name)?.id })
}

/** Registers batteries for 8500 yuan and opens the dialog that transfers the money. */
async function payForBatteries(page: Page, desk: Desk, logIn: (phone: string) => Promise<void>) {
  await logIn('13800000033')
  await desk.post('driver/ready', { userName: '13800000033' })
  await beginRegistration(page, '废铅蓄电池', '13800000022')
  await pick(page, '电池品种', '电动车')
  await fill(page, { 请填写重量: '1', 请填写价格: '8500', 请填写数量: '20' })
  await button(page, '提交订单').click()
  await button(page, '确认支付').click()
}

test.describe.configure({ timeout: 120_000 })

test('a driver inspects, registers general waste, pays and delivers it', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000033')
  await beginRegistration(page, '综合危废', '13800000022')
  await pick(page, '废物类别', 'HW08')
  await pick(page, '废物代码', '900-249-08')
  await fill(page, { 请填写废物名称: '实验废液', 请填写重量: '2.5', 请填写价格: '800' })

  // Another parent choice clears the one that depends on it.
  await pick(page, '废物类别', 'HW49')
  await expect(page.getByText('￥2000.00')).toBeVisible()
  await expectNotice(page, '必填项不能为空！', () => button(page, '提交订单').click())
  await pick(page, '废物代码', '900-047-49')
  await pick(page, '收集单位', '中再资源')
  await expect(page.getByText('请选择收集网点')).toBeVisible()
  await pick(page, '收集网点', '中再通州')

  await button(page, '提交订单').click()
  await answer(page, '当前车牌未填写发车前检查')
  await expect(page.getByPlaceholder('请选择或填写当前检查车牌号')).toHaveValue('京B7F301')
  await page.getByLabel('请填写出发里程数').fill('12900')
  await page.getByRole('checkbox', { name: '全选为' }).click()
  await button(page, '确认提交').click()

  await expectNotice(page, '提交成功！', () => button(top(page), '提交订单').dblclick())
  // Leaving now would lose the only chance to pay.
  await page.goBack()
  await expectNotice(page, '暂只支持微信付款！', () =>
    page.getByRole('radio', { name: '支付宝' }).click(),
  )
  await button(page, '确认支付').click()
  const paying = page.waitForRequest(/payNow$/)
  const payee = page.getByRole('dialog', { name: '确认收款账号' })
  await expect(payee).toContainText('吕倩')
  await payee.getByLabel('手机号').fill('139')
  await expect(payee).not.toContainText('吕倩')
  await payee.getByLabel('手机号').blur()
  await expect(payee.getByLabel('手机号')).toHaveValue('139')
  await button(payee, '确认转账').click()
  await payee.getByLabel('手机号').fill('13900001110')
  await expectNotice(page, '请核对收款方后再确认转账！', () => button(payee, '确认转账').click())
  await expect(payee).toContainText('未查询到收款人')
  await button(payee, '确认转账').click()
  expect((await paying).postDataJSON()).toMatchObject({
    phoneId: '13900001110',
    userName: '',
    price: 2000,
  })
  await answer(page, '支付成功！')

  await expect(page.getByRole('tab', { name: '待确认' })).toHaveAttribute('aria-selected', 'true')
  await expect(card(page, '顺达汽修')).toContainText('￥2000.00')
  await button(card(page, '顺达汽修'), '确认送达').click()
  const arrival = page.getByRole('dialog', { name: '确认收集单位' })
  await expect(arrival).toContainText(/直线距离为\d+\.\d\dKM/)
  await pick(page, '收集单位', '燕山固废', arrival)
  await desk.post('faults', { path: 'endHaul', kind: '500', times: 1 })
  await button(arrival, '确认').click()
  await expectNotice(page, '提交成功！', () => button(arrival, '确认').click())
  await expect(card(page, '顺达汽修')).toHaveCount(0)

  await store(desk, '顺达汽修')
  await page.getByRole('tab', { name: '已完成' }).click()
  await expect(card(page, '顺达汽修')).toContainText('燕山固废')
  await button(page, '顺达汽修').click()
  await expect(top(page)).toContainText('900-047-49')
})

test('an unsafe vehicle is refused; a failed battery payment can be corrected', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000033')
  await beginRegistration(page, '废铅蓄电池', '13900002203')
  await button(page, '添加品种').click()
  for (const [at, variety, weight, price] of [
    [1, '电动车', '0.5', '1200'],
    [2, '黑皮', '1.25', '1000'],
  ] as const) {
    const line = page.getByRole('region', { name: `品种${at}` })
    await pick(page, '电池品种', variety, line)
    await fill(line, { 请填写重量: weight, 请填写价格: price, 请填写数量: '20' })
  }
  await expect(page.getByText('￥1850.00')).toBeVisible()

  await button(page, '车辆检查').click()
  await page.getByLabel('请填写出发里程数').fill('12900')
  await page.getByRole('checkbox', { name: '全选为' }).click()
  await page.getByRole('radio', { name: '否' }).nth(2).click()
  await button(page, '确认提交').click()
  await expect(page.getByText('异常内容描述不能为空，请检查！')).toBeVisible()
  await page.getByPlaceholder('请描述异常内容').fill('左前灯不亮')
  await button(page, '确认提交').click()
  await button(top(page), '提交订单').click()
  await expect(page.getByText('包含异常内容，不允许发车')).toBeVisible()
  await button(page, '取消').click()

  await desk.post('driver/ready', { userName: '13800000033' })
  await button(page, '提交订单').click()
  await button(page, '确认支付').click()
  await button(page, '确认转账').click()
  await answer(page, '支付失败，请稍后重试！')
  await expect(page.getByRole('tab', { name: '待付款' })).toHaveAttribute('aria-selected', 'true')
  // A failed payment is listed under 全部 only.
  await expect(page.getByText('查询结果（1）')).toBeVisible()
  await page.getByRole('tab', { name: '全部' }).click()
  await expect(card(page, '顺达汽修')).toContainText(['支付失败', '支付失败'])

  await button(card(page, '顺达汽修').first(), '修改').click()
  await fill(top(page).getByRole('region', { name: '品种1' }), {
    请填写重量: '0.6',
    请填写数量: '24',
  })
  await expect(page.getByText('￥1970.00')).toBeVisible()
  await expectNotice(page, '修改成功！', () => button(top(page), '提交订单').click())
  await button(top(page), '返回').click()
  await expect(page.getByRole('tab', { name: '全部' })).toHaveAttribute('aria-selected', 'true')
  await expect(card(page, '顺达汽修').first()).toContainText(/数量：\s*24.*￥720\.00/)
})

test('a batch delivery takes only paid orders in transport', async ({ page, logIn }) => {
  await logIn('13800000033')
  await changeReplies<HaulRow>(page, /socialSource\/list/, (rows) => {
    for (const row of rows) row.hsCompanyId = null
  })
  await openAddress(page, '/pages/system/driver/transportRecord')
  await button(page, '批量确认').click()
  const tick = (state: string) => card(page, state).first().getByRole('checkbox').click()
  await expectNotice(page, '请选择已支付订单！', () => tick('待付款'))
  await expectNotice(page, '该订单已确认送达！', () => tick('已完成'))
  await expectNotice(page, '不可全选！', () => page.getByText('全选', { exact: true }).click())
  await page.getByRole('tab', { name: '待确认' }).click()
  await expect(page.getByText('查询结果（2）')).toBeVisible()
  await page.getByText('全选', { exact: true }).click()
  await button(page.locator('.frame-foot'), '确认送达').click()
  await expectNotice(page, '请选择收集单位！', () => button(page, '确认').click())
  await pick(page, '收集单位', '燕山固废', page.getByRole('dialog'))
  await button(page, '确认').click()
  await expect(page.getByText('查询结果（0）')).toBeVisible()
})

test('a collector departs, registers a pickup, corrects it and hauls it to a unit', async ({
  page,
  logIn,
}) => {
  await logIn('13800000001')
  await button(page, '工作').click()
  await button(page, '转移信息').click()
  await expect(page.getByRole('heading', { name: '京A5D821' })).toBeVisible()
  await button(page, '立即发车').click()
  const point = page.waitForRequest(/biz\/carTracks$/)
  await button(page, '确定').click()
  expect((await point).postDataJSON()).toMatchObject({
    plateNum: '京A5D821',
    latitude: expect.any(Number),
  })

  await fill(page, {
    请填写单位名称: '顺达汽修',
    ...producer,
    请填写危废重量: '1.23456',
    请填写价格: '800',
    请填写包装数量: '6',
  })
  await expect(page.getByLabel('总金额')).toHaveValue('987.20')
  await pick(page, '废物类别', 'HW08')
  await pick(page, '废物代码', '900-214-08')
  await pick(page, '包装方式', '其他')
  await expectNotice(page, '必填项不能为空！', () => button(page, '确定').click())
  await fill(page, { 请填写包装方式简述: '吨桶' })
  await button(page, '确定').click()
  await expectNotice(page, '登记成功，未发起付款', () => button(page, '确认').click())
  await expect(page.getByText('查询结果（1）')).toBeVisible()

  await button(page, '修改').click()
  await pick(page, '包装方式', '袋装')
  await page.getByLabel('联系电话').fill('13900007777')
  await expectNotice(page, '修改成功！', () => button(page, '提交').click())
  await button(top(page), '返回').click()
  await expect(card(page, '顺达汽修')).toContainText('13900007777')

  await page.getByRole('checkbox', { name: /选择RK/ }).click()
  await expect(page.getByText('已选1笔,总重量1.234吨')).toBeVisible()
  await button(page, '确认拉运').click()
  await button(page, '前往收集单位').click()
  await page.getByRole('button', { name: '清源危废' }).click()
  await page.getByRole('button', { name: '清源房山分厂' }).click()
  await button(page, '清除').click()
  await page.getByRole('button', { name: '燕山固废' }).click()
  await expect(page.getByText('暂无收集网点信息')).toBeVisible()
  const start = page.waitForRequest(/affirmUnit$/)
  await button(page, '确定前往').dblclick()
  expect((await start).postDataJSON()).toMatchObject({
    branchId: '',
    address: '北京市房山区窦店镇亚新路33号',
  })
  await answer(page, '拉运任务启动成功')

  await expect(page.getByText('进行中')).toBeVisible()
  await button(page, '我已到达收集单位').click()
  await answer(page, /直线距离为\d+\.\d\dKM/)
  await expect(page.getByRole('tab', { name: '运输轨迹' })).toHaveAttribute('aria-selected', 'true')
  await expect(card(page, '顺达汽修')).toContainText('已完成')
  await page.getByRole('tab', { name: '登记记录' }).click()
  await expect(card(page, '顺达汽修')).toContainText('待入库')

  // Going round the pages has not grown the page stack.
  await button(top(page), '返回').click()
  await expect(button(page, '立即发车')).toBeVisible()
  await expect(page.locator('.page-shell')).toHaveCount(2)
  await button(top(page), '返回').click()
  await expect(page).toHaveURL(/#\/pages\/work\/index$/)
})

test('the wallet cuts a typed amount and opens its bills', async ({ page, logIn }) => {
  await logIn('13800000033')
  await openAddress(page, '/pages/system/driver/mine/myWallet')
  await page.getByRole('radio', { name: '10000.00' }).click()
  await page.getByLabel('充值金额').fill('12.345')
  await page.getByLabel('充值金额').blur()
  await expect(page.getByLabel('充值金额')).toHaveValue('12.34')
  await expect(page.getByRole('radio', { checked: true })).toHaveCount(0)
  await button(page, '充值记录').click()
  await expect(page.getByText('充值-给Vantrel')).toHaveCount(18)
})

test.describe('a server that would accept a second payment', () => {
  test.use({ expectedErrors: ['Failed to load resource'] })

  test('a refused transfer may be repeated; a lost one stays the same until its outcome is known', async ({
    page,
    desk,
    logIn,
  }) => {
    await payForBatteries(page, desk, logIn)
    const confirm = button(page, '确认转账')
    const isPayment = /payNow$/
    const refused = { json: { code: 500, msg: '余额不足' } }
    await page.route(isPayment, (route) => route.fulfill(refused), { times: 1 })
    await expectNotice(page, '余额不足', () => confirm.click())

    const ids = new Set<string | undefined>()
    page.on('request', (request) => {
      if (isPayment.test(request.url())) ids.add(request.headers()['x-write-id'])
    })
    let losses = 0
    const lose = (route: Route) =>
      losses++ ? route.fulfill({ status: 502, json: { code: 502 } }) : route.abort()
    await page.route(isPayment, lose)
    await confirm.click()
    await expect(page.getByText('支付中...')).toBeVisible()
    await expect(page.getByText('暂未收到支付结果')).toBeVisible({ timeout: 30_000 })
    expect(losses).toBe(3)
    await page.unroute(isPayment, lose)
    await button(page, '继续查询').click()
    await expect(page.getByText('支付成功！')).toBeVisible({ timeout: 15_000 })
    expect(ids.size).toBe(1)

    // Back closes the dialog, which opens the list; the next press returns to the emptied form.
    await page.goBack()
    await expect(page).toHaveURL(/transportRecord/)
    await page.goBack()
    await expect(top(page).getByPlaceholder('请填写产生单位')).toHaveValue('')
    await expect(confirm).toBeHidden()
  })
})

testOverLine(
  'a transfer whose reply is lost on the line ends as paid',
  async ({ page, desk, logIn, line }) => {
    await payForBatteries(page, desk, logIn)
    line.loseReply('payNow')
    await button(page, '确认转账').click()
    await expect(page.getByText('支付成功！')).toBeVisible({ timeout: 15000 })
    expect(line.sent('payNow')).toBe(2)
  },
)

test('an edit offers the codes of the stored category and keeps the stored code', async ({
  page,
  logIn,
}) => {
  await logIn('13800000033')
  await openAddress(page, '/pages/system/driver/transportRecord')
  await button(card(page, '支付失败'), '修改').click()
  const code = field(page, '废物代码')
  await expect(code).toContainText(/\d{3}-/)
  const stored = /[\d-]{10}/.exec(await code.innerText())![0]
  await pick(page, '废物代码', stored)
  await pick(page, '废物类别', 'HW06')
  await expect(code).toContainText('请选择')
  await pick(page, '废物类别', 'HW49')
  await expect(code).toContainText(stored)
  await expectNotice(page, '修改成功！', () => button(top(page), '提交订单').click())
})

test('a registration waits for the branches, and is not sent again after a reply without data', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000033')
  await desk.post('driver/ready', { userName: '13800000033' })
  await beginRegistration(page, '废铅蓄电池', '13800000022')
  await pick(page, '电池品种', '电动车')
  await fill(page, { 请填写重量: '1', 请填写价格: '8500', 请填写数量: '20' })

  const branches = /getBranchList/
  await page.route(branches, (route) => route.fulfill({ json: { code: 500 } }))
  await pick(page, '收集单位', '中再资源')
  await expectNotice(page, '收集网点加载失败', () => button(page, '提交订单').click())
  await page.unroute(branches)
  await expectNotice(page, '必填项不能为空！', () => button(page, '提交订单').click())
  await pick(page, '收集网点', '中再通州')

  await page.route('**/biz/socialSource', (route) => route.fulfill({ json: { code: 200 } }))
  await button(page, '提交订单').click()
  await expect(page.getByText('已提交，请勿重复提交')).toBeVisible()
  await expect(button(page, '提交订单')).toBeDisabled()
})
