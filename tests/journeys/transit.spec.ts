import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { button, cards, choose, codeOf, openTab, openTile, pickToday } from './steps'
import { selectTwo } from './transferSteps'

const management = '/pages/system/recovery/work/transitManagement/index'

test('a plant applies for outside waste, and again after a send-back', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openTile(page, '外来转运申请')
  await expectNotice(page, '请先选中数据！', () => button(page, '发起转运申请').click())
  const { codes, weight } = await selectTwo(page)
  await button(page, '发起转运申请').click()
  await expect(page.getByRole('dialog')).toContainText(`预约拉运重量：${weight}吨`)
  await choose(page, '危废去向', '清源')
  await expect(page.getByRole('dialog').first()).toContainText('环保园3号')
  await expectNotice(page, '请先填写预约拉运日期', () => button(page, '转运申请').click())
  await pickToday(page, '预约拉运日期')
  await expectNotice(page, '申请成功！', () => button(page, '转运申请').dblclick())
  for (const code of codes) {
    await expect(cards(page).filter({ hasText: code })).toContainText('已申请')
  }

  await openAddress(page, management)
  await page.getByRole('tab', { name: '待转运', exact: true }).click()
  await expect(cards(page).first()).toContainText(`${weight}吨`)
  const order = await codeOf(cards(page).first())
  await expectNotice(page, '请选择数据', () => button(page, '退回').click())
  await cards(page).first().getByRole('checkbox').click()
  await expectNotice(page, '退回成功', () => button(page, '退回').click())
  await openTab(page, '退回记录')
  await expect(cards(page).filter({ hasText: order })).toContainText('已退回')

  await page.goBack()
  await openTab(page, '待转运申请')
  await button(page, '全部筛选').click()
  await page.getByPlaceholder('请选择或输入数字识别码').fill(codes[0]!)
  await page.getByRole('option').first().click()
  await button(page, '确定').click()
  await expect(cards(page)).toHaveCount(1)
  await expect(cards(page)).toContainText('已退回')
})

for (const [phone, tile, choices, submit] of [
  ['13800000021', '转运申请', /genGetOrgList/, '提交申请'],
  ['13800000041', '外来转运申请', /companyType=cz/, '转运申请'],
] as const) {
  test(`${tile} waits for its destinations, and keeps its packages`, async ({ page, logIn }) => {
    await logIn(phone)
    await page.route(choices, (route) => route.fulfill({ json: { code: 500, msg: '系统繁忙' } }), {
      times: 1,
    })
    await openTile(page, tile)
    const tick = cards(page).first().getByRole('checkbox')
    await tick.waitFor()
    let answer = () => {}
    const answered = new Promise<void>((resolve) => (answer = resolve))
    const none = { json: { code: 200, rows: { rows: [], total: 0 } } }
    await page.route(/pageNum=1&/, async (route) => (await answered, route.fulfill(none)))
    await pullDown(page)
    await tick.click()
    await button(page, '发起转运申请').click()
    answer()
    await expect(cards(page)).toHaveCount(0)
    await expect(page.getByText('加载失败，请稍后再试')).toBeVisible()
    await expect(button(page, submit)).toBeDisabled()
    await button(page, '重试').click()
    await expect(button(page, submit)).toBeEnabled()
    await expect(page.getByRole('dialog')).toContainText(/预约拉运重量：(?!0(\.0*)?吨)/)
  })
}

test('the dispatcher sends two orders to a carrier', async ({ page, logIn }) => {
  await logIn('13800000042')
  await openTile(page, '转运管理')
  await openTab(page, '待转运')
  const { codes, weight } = await selectTwo(page)
  await button(page, '发起转运').click()
  await expect(page.getByText(`已选择2个预约单号，总重量${weight}吨`)).toBeVisible()
  await expectNotice(page, '请选择收运终点', async () => {
    await choose(page, '运输单位', '安顺')
    await button(page, '提交').click()
  })
  await choose(page, '收集单位', '清源')
  await expectNotice(page, '提交成功', () => button(page, '提交').click())
  await expect(page.locator('.batch-bar')).toContainText('已选0笔')

  await openTab(page, '转运记录')
  await page.getByRole('searchbox').fill(codes[0]!)
  await page.keyboard.press('Enter')
  await expect(cards(page)).toHaveCount(1)
  const transportNumber = /YD\d+/.exec(await cards(page).innerText())![0]
  await page.getByRole('button', { name: /^共\d项/ }).click()
  await expect(page.getByRole('heading', { name: `拉运预约单号：${codes[0]}` })).toBeVisible()
  await expect(page.getByText('废物代码：').first()).toBeVisible()

  await logIn('13800000032')
  await openAddress(page, '/pages/system/transport/work/assignCar/index')
  await expect(cards(page).filter({ hasText: transportNumber })).toContainText('待派车')
})

test("the plant confirms an outside carrier's loading", async ({ page, logIn, desk }) => {
  await logIn('13800000042')
  await openAddress(page, management)
  await openTab(page, '待转运')
  await choose(page, '请选择城市', '崇左')
  await expect(cards(page)).toHaveCount(1)
  const transitCode = await codeOf(cards(page))
  await cards(page).getByRole('checkbox').click()
  await button(page, '发起转运').click()
  await choose(page, '运输单位', '其他运输')
  await choose(page, '收集单位', '清源')
  await expectNotice(page, '必填项不能为空', () => button(page, '提交').click())
  const typed = ['桂通运输', '桂F12345', '黄强', '13900000001', '陆明', '13900000002']
  const inputs = page.getByPlaceholder(/^请输入运输/)
  for (const [at, text] of typed.entries()) await inputs.nth(at).fill(text)
  await button(page, '提交').click()
  await expect(page.getByRole('alertdialog')).toContainText('确认装货无误')
  await button(page, '确定').click()

  await openTab(page, '转运记录')
  const card = cards(page).filter({ hasText: transitCode })
  await expect(card).toContainText('桂F12345')
  await expect(button(card, '确认装货')).toBeDisabled()
  await desk.post('transfers', { transitCode, stage: 'out' })
  await pullDown(page)
  await button(card, '确认装货').click()
  await expect(page.getByRole('dialog')).toContainText('农海燕 暂无手机号')
  await expectNotice(page, '操作成功', () => button(page, '确认').click())
  await expect(card).toBeVisible()
  await expect(button(card, '确认装货')).toBeHidden()
})

test("the dispatcher finds a driver's request and decides it", async ({ page, logIn }) => {
  await logIn('13800000042')
  await openAddress(page, management)
  await openTab(page, '撤单/延期')
  await button(page, '全部筛选').click()
  await choose(page, '状态', '待审核')
  await button(page, '确定').click()
  await expect(page.getByText('撤单列表（2）')).toBeVisible()
  await button(page, '去处理').click()
  await page.getByLabel('意见').fill('请按计划拉运')
  await expectNotice(page, '提交成功！', () => button(page, '驳回申请').click())
  await page.goBack()
  await expect(page.getByText('撤单列表（4）')).toBeVisible()
  await expect(button(page, '去处理')).toBeHidden()
})

test('a producer can apply when no unit is licensed for its waste', async ({ page, logIn }) => {
  await logIn('13800000021')
  await page.route(/genGetOrgList/, (route) => route.fulfill({ json: { code: 200, data: [] } }))
  await openTile(page, '转运申请')
  await cards(page).first().getByRole('checkbox').click()
  await button(page, '发起转运申请').click()
  await button(page, '编辑').click()
  await page.getByLabel('收运地点').fill('东门')
  await button(page, '保存').click()
  await pickToday(page, '预约拉运日期')
  const sent = page.waitForRequest(/cfApplyTransit/)
  await button(page, '提交申请').click()
  expect((await sent).postDataJSON()).toMatchObject({ cfLicenseNumber: '', address: '东门' })
})
