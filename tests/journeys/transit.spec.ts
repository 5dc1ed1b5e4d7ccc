import type { Locator, Page } from '@playwright/test'
import { calmly, expect, expectNotice, openAddress, test } from './fixtures'

const management = '/pages/system/recovery/work/transitManagement/index'

const button = (scope: Page | Locator, name: string) =>
  scope.getByRole('button', { name, exact: true })
const field = (page: Page, label: string) =>
  page.getByRole('button', { name: new RegExp(`^${label}`) }).last()
const cards = (page: Page) => page.locator('.page-shell:not(.is-beneath) .list-card')
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
const codeOf = async (card: Locator) =>
  /[0-9A-Z]{10,}/.exec(await card.locator('header p').innerText())![0]
const weightOf = async (card: Locator) => parseFloat(await card.locator('.figure').innerText())

async function choose(page: Page, label: string, ...options: string[]) {
  await field(page, label).click()
  for (const name of options) await page.getByRole('option', { name }).click()
}

async function pickToday(page: Page, label: string) {
  await field(page, label).click()
  await button(page, '确定').click()
}

async function openTile(page: Page, name: string) {
  await page.getByRole('navigation').getByText('工作').click()
  await page.getByText(name, { exact: true }).last().click()
}

/** Selects the first two cards and returns their codes and total weight. */
async function selectTwo(page: Page) {
  const [first, second] = [cards(page).nth(0), cards(page).nth(1)]
  await first.getByRole('checkbox').click()
  await second.getByRole('checkbox').click()
  const weight = Number(((await weightOf(first)) + (await weightOf(second))).toFixed(6))
  await expect(page.locator('.batch-bar')).toContainText(`${weight}吨`)
  return { codes: [await codeOf(first), await codeOf(second)], weight }
}

test('a plant applies for outside waste, and again after a send-back', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openTile(page, '外来转运申请')
  await expectNotice(page, '请先选中数据！', () => button(page, '发起转运申请').click())
  const { codes, weight } = await selectTwo(page)
  await button(page, '发起转运申请').click()
  await expect(page.getByRole('dialog')).toContainText(`预约拉运重量：${weight}吨`)
  await choose(page, '危废去向', '清源')
  await expect(page.getByRole('dialog').first()).toContainText('环保园3号')
  await expectNotice(page, '请选择今天以后', () => button(page, '转运申请').click())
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
  await button(page, '确定').click(calmly)

  await openTab(page, '转运记录')
  const card = cards(page).filter({ hasText: transitCode })
  await expect(card).toContainText('桂F12345')
  await expect(button(card, '确认装货')).toBeDisabled()
  await desk.post('transfers', { transitCode, stage: 'out' })
  await openTab(page, '转运记录')
  await button(card, '确认装货').click()
  await expect(page.getByRole('dialog')).toContainText('农海燕 暂无手机号')
  await expectNotice(page, '操作成功', () => button(page, '确认').click(calmly))
  await expect(card).toBeVisible()
  await expect(button(card, '确认装货')).toBeHidden()
})

test("the plant's salesman applies under a producer's contract", async ({ page, logIn }) => {
  await logIn('13800000043')
  await openTile(page, '转运管理')
  await expect(page.getByText('暂无数据')).toBeVisible()
  await choose(page, '产废单位', '宏达', 'HT-402-201', '废乳化液')
  await selectTwo(page)
  await field(page, '产废单位').click()
  await page.getByRole('option', { name: '废油漆桶' }).click()
  await expect(page.locator('.batch-bar')).toContainText('已选0笔')

  await expect(cards(page).first()).toContainText('废油漆桶')
  const { codes } = await selectTwo(page)
  await button(page, '发起转运申请').click()
  await pickToday(page, '预约拉运日期')
  await expectNotice(page, '申请成功！', () => button(page, '转运申请').click())
  await expect(cards(page).filter({ hasText: codes[0]! })).toContainText('已申请')
})

test("a salesperson's plan reaches the dispatcher once confirmed", async ({ page, logIn }) => {
  test.slow()
  await logIn('13800000006')
  await openTile(page, '转移计划申请')
  const batches = page.locator('.pick-card')
  async function addBatch(at: number) {
    await page.getByLabel('终端处置去向').last().fill('清源危废处置有限公司')
    await field(page, '危废名称').click()
    if (at) await expectNotice(page, '不允许重复添加', () => batches.first().click())
    await batches.nth(at).click()
  }
  await choose(page, '企业名称', '华晨')
  await addBatch(0)
  await choose(page, '企业名称', '宏达')
  await button(page.getByRole('alertdialog'), '确定').click(calmly)
  await expect(page.getByLabel('联系人')).toHaveValue('何建平')
  await expect(field(page, '危废名称')).toContainText('请选择')
  await addBatch(0)
  await button(page, '添加危废信息').click()
  await addBatch(1)
  await expectNotice(page, '请先填写计划转移时间!', () => button(page, '提交').click())
  await pickToday(page, '计划转移时间')
  await page.getByLabel('备注').fill('北门进入')
  await expectNotice(page, '提交成功', () => button(page, '提交').click())

  await page.getByText('转运确认', { exact: true }).click()
  await openTab(page, '待确认')
  await expect(cards(page)).toHaveCount(2)
  const transitCode = await codeOf(cards(page).first())
  await expect(cards(page).first()).toContainText('共2项')
  await cards(page).first().getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await expect(page.getByText('暂无临时用工审批单~')).toBeVisible()
  await button(page, '去添加').click()
  const typed = { 事由: '北门装车', 类型: '装卸', 人数: '2', 时长: '3小时', 费用预算: '450' }
  for (const [label, text] of Object.entries(typed)) {
    await page.getByPlaceholder(`请填写用工${label}`).fill(text)
  }
  await button(page, '提交并发起审批').click()
  await expect(page).toHaveURL(/transitVerifyInfo/)
  for (const approver of ['07', '09', '13', '12']) {
    await logIn(`138000000${approver}`)
    await openAddress(page, '/pages/system/socialSources/common/reviewProcess/temporaryWorker')
    await cards(page).filter({ hasText: '北门装车' }).getByRole('heading').click()
    await button(page, '通过').click()
    await page.getByLabel('审批意见').fill('同意')
    await expectNotice(page, '提交成功', () => button(page, '确认').click())
  }

  await logIn('13800000006')
  await openTile(page, '转运确认')
  await openTab(page, '待确认')
  await cards(page).filter({ hasText: transitCode }).getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await button(page, '去绑定').click()
  await page.getByRole('button', { name: /北门装车/ }).click()
  await button(page, '确认').click(calmly)
  await expect(page.getByText('北门进入')).toBeVisible()
  await button(page, '保存').click()
  await expectNotice(page, '提交成功', () => button(page, '确认').click(calmly))
  await expect(cards(page)).toHaveCount(1)

  await openTab(page, '全部')
  await cards(page).filter({ hasText: transitCode }).getByRole('heading').click()
  await button(page, '展开 临时工用工审批单').click()
  await expect(page.getByText('北门装车')).toBeVisible()
  await expect(button(page, '保存')).toBeHidden()

  await logIn('13800000042')
  await openAddress(page, management)
  await expect(cards(page).filter({ hasText: transitCode })).toContainText('待转运')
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
