import type { Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { testOverLine } from './line'
import { top } from './steps'

const first = '13800000033'
const second = '13800000034'

const button = (page: Page, name: string | RegExp) =>
  top(page).getByRole('button', { name, exact: true })
const card = (page: Page, text: string) => top(page).getByRole('article').filter({ hasText: text })
const counters = (page: Page) => top(page).locator('.oil-counters b')
const sayYes = (page: Page) => page.getByRole('button', { name: '是', exact: true }).click()

async function openDriverHome(page: Page) {
  await button(page, '我的').click()
  await button(page, '司机首页').click()
}

async function back(page: Page, steps = 1) {
  for (let step = 0; step < steps; step++) await button(page, '返回').click()
}

async function choosePhotos(page: Page, name: string, count = 1) {
  const chooser = page.waitForEvent('filechooser')
  await top(page).locator('.photo-add', { hasText: name }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (
    await chooser
  ).setFiles(
    ['no1', 'no2'].slice(0, count).map((file) => `public/static/images/common/${file}.png`),
  )
}

async function fillCollection(page: Page, price: string, plate: string) {
  await top(page).getByLabel('付款数').fill(price)
  await button(page, /^车牌/).click()
  await button(page, plate).click()
  for (const name of ['收款码', '服务前照片', '服务后照片']) await choosePhotos(page, name)
}

async function confirmCollection(page: Page, notice: string) {
  await button(page, '确认收油').click()
  await expectNotice(page, notice, () => sayYes(page))
}

test('a unit is assigned, collected by the colleague, corrected and paid', async ({
  page,
  logIn,
  desk,
}) => {
  test.slow()
  await logIn(first)
  await openDriverHome(page)
  await button(page, '废油管理').click()
  await button(page, '附近有油单位').click()
  const unit = card(page, '顺达汽车修理厂')
  await unit.getByRole('button', { name: '分配' }).click()
  await button(page, '吴长江').click()
  await button(page, '确定分配').click()
  await expectNotice(page, '分配操作成功！', () => sayYes(page))
  await expect(unit.getByRole('button', { name: '取回' })).toBeVisible()

  await logIn(second)
  await openDriverHome(page)
  await button(page, '废油管理').click()
  await expect(counters(page)).toHaveText(['12', '1', '0'])
  await button(page, /^我的任务/).click()
  await button(page, '顺达汽车修理厂').click()
  await button(page, '添加收油').click()
  await top(page).getByLabel('FY6001').fill('0')
  await expectNotice(page, '收油数量至少为1桶，请填写！', () => button(page, '确认收油').click())
  await top(page).getByLabel('FY6001').fill('2')
  await top(page).getByLabel('FY6002').fill('1')
  await fillCollection(page, '900', '京B7F302')
  await confirmCollection(page, '确认收油成功！')
  await top(page).getByRole('tab', { name: '单位油桶' }).click()
  await expect(top(page).getByRole('listitem')).toContainText([/\D0%/, /\D0%/, '40%'])
  await expect(button(page, '退单')).toBeHidden()

  await back(page)
  await expect(button(page, '确认收油')).toBeDisabled()
  await expect(top(page).getByLabel('付款数')).toBeDisabled()
  await back(page, 3)
  await expect(counters(page)).toHaveText(['10', '0', '1'])

  await button(page, '收油记录').click()
  await top(page).getByRole('tab', { name: '待付款' }).click()
  await expect(unit).toContainText(/收油量：3.*￥900/)
  await button(page, '修改资料').click()
  await top(page).getByLabel('付款数').fill('850')
  await expectNotice(page, '修改成功！', () => button(page, '确认修改').click())
  await expect(unit).toContainText('￥850')
  await expect(top(page).getByRole('tab', { selected: true })).toHaveText('全部')

  // Until the list has loaded again, another correction would start from the old price.
  await button(page, '修改资料').click()
  await top(page).getByLabel('付款数').fill('840')
  let answer = () => {}
  const answered = new Promise<void>((resolve) => (answer = resolve))
  const records = /getCollectionList/
  await page.route(records, async (route) => (await answered, route.continue()), { times: 1 })
  await expectNotice(page, '修改成功！', () => button(page, '确认修改').click())
  await expect(top(page).getByText('查询结果（--）')).toBeVisible()
  answer()
  await expect(unit).toContainText('￥840')

  const [collection] = await desk.get<{ id: string }[]>('oil-collections')
  await desk.post('oil-collections/pay', { id: collection!.id })
  await back(page, 2)
  await button(page, '废油管理').click()
  await expect(counters(page)).toHaveText(['10', '0', '0'])
  await button(page, '收油记录').click()
  await button(page, '顺达汽车修理厂').click()
  await expect(top(page).getByText('已支付：￥840')).toBeVisible()
  await expect(button(page, '查看付款图片1')).toBeVisible()
})

test('a full drum is collected from the driver home, logged and edited', async ({
  page,
  logIn,
}) => {
  test.slow()
  await logIn(first)
  await openDriverHome(page)
  await card(page, 'FY6001').getByRole('button', { name: '添加收油' }).click()
  await top(page).getByLabel('收油量').fill('1')
  await fillCollection(page, '20000', '京B7F301')
  await confirmCollection(page, '预付款不足！')
  await top(page).getByLabel('付款数').fill('310.5')
  await confirmCollection(page, '提交成功！')
  await expect(top(page).getByText('当前油量(未满)')).toBeVisible()
  await expect(top(page).getByText('0 %', { exact: true })).toBeVisible()

  await openAddress(page, '/pages/system/driver/oilManage/addCollectOil?id=6001')
  await top(page).getByLabel('收油量').fill('1')
  await fillCollection(page, '310.5', '京B7F301')
  await confirmCollection(page, '最近2分钟有收油！')
  await back(page)

  await button(page, '添加日志').click()
  await button(page, /^类型/).click()
  await top(page).getByRole('option', { name: '换电池' }).click()
  await top(page).getByLabel('内容').fill('已更换 100%')
  await button(page, '确认提交').click()
  await expectNotice(page, '添加操作日志成功！', () => sayYes(page))

  await button(page, '修改资料').click()
  await top(page).getByLabel('SN').fill('FY&1')
  await button(page, /^所在单位/).click()
  await top(page).getByRole('searchbox').fill('老周')
  await top(page).getByRole('searchbox').press('Enter')
  await expect(button(page, '永盛汽车养护中心')).toBeHidden()
  await button(page, '老周摩托车行').click()
  await button(page, '确认提交').click()
  await expect(top(page).getByText('周德福')).toBeVisible()
  await expect(top(page).getByText('FY&1')).toBeVisible()
  await back(page, 2)
  await expect(top(page).getByText('FY&1')).toBeVisible()
})

testOverLine(
  'a collection whose reply is lost is recorded once',
  async ({ page, logIn, desk, line }) => {
    const collections = async () => (await desk.get<unknown[]>('oil-collections')).length
    const before = await collections()
    await logIn(first)
    await openAddress(page, '/pages/system/driver/oilManage/addCollectOil?id=6001')
    await top(page).getByLabel('收油量').fill('1')
    await fillCollection(page, '310.5', '京B7F301')
    line.loseReply('gocollectionyes')
    await confirmCollection(page, '提交成功！')
    expect(line.sent('gocollectionyes')).toBe(2)
    expect(await collections()).toBe(before + 1)
  },
)

test('a task is given back with a reason; a refusal keeps the dialog', async ({ page, logIn }) => {
  await logIn(first)
  await openAddress(page, '/pages/system/driver/oilManage/myTask')
  await button(page, '永盛汽车养护中心').click()
  await button(page, '退单').click()
  const confirm = () => button(page, '确认退单').click()
  await expectNotice(page, '请填写退回原因！', confirm)
  await top(page).getByLabel('请输入退单原因：').fill('车辆故障')
  await page.route(/gocollection_backall/, (route) => route.fulfill({ body: '0' }), { times: 1 })
  await expectNotice(page, '退单失败！', confirm)
  await expectNotice(page, '退单成功！', confirm)
  await back(page)
  await expect(top(page).getByRole('article')).toHaveText([/远航汽车服务有限公司/])
})

test('an assignment is taken back, and a unit without a full drum is refused', async ({
  page,
  logIn,
}) => {
  await logIn(first)
  await openAddress(page, '/pages/system/driver/oilManage/nearbyUnit')
  const assigned = card(page, '永盛汽车养护中心')
  await assigned.getByRole('button', { name: '取回' }).click()
  await expectNotice(page, '取回成功！', () => sayYes(page))
  await expect(assigned.getByRole('button', { name: '分配' })).toBeVisible()

  await card(page, '金桥工程机械维修部').getByRole('button', { name: '分配' }).click()
  await button(page, '吴长江').click()
  await button(page, '确定分配').click()
  await expectNotice(page, '选择的单位油桶未满油或没有新的分配！', () => sayYes(page))
  await button(page, '取消操作').click()
  await top(page).getByRole('tab', { name: '非智能油桶单位' }).click()
  await expect(top(page).getByRole('article')).toHaveText([/老周摩托车行/])
})

test('drum filters restart the list, also when the drawer is only closed', async ({
  page,
  logIn,
}) => {
  await logIn(first)
  await openAddress(page, '/pages/system/driver/oilManage/oilDrumMation')
  await button(page, '油桶状态').click()
  await top(page).getByRole('option', { name: '在库' }).click()
  await expect(top(page).getByRole('article')).toHaveCount(1)
  await button(page, '全部筛选').click()
  await button(page, '重置').click()
  await expect(button(page, '油桶状态')).toBeVisible()
  await button(page, '全部筛选').click()
  await top(page).getByLabel('单位名称：').fill('永盛')
  await button(page, '关闭').click()
  await expect(top(page).getByRole('article')).toHaveText([/FY6004/, /FY6005/])
  await expect(top(page).getByText('没有更多了~')).toBeVisible()
})

test('a unit is added with a place and photos, and an edit keeps them', async ({ page, logIn }) => {
  test.slow()
  await logIn(first)
  await openAddress(page, '/pages/system/driver/oilManage/unitMation')
  await button(page, '新增单位').click()
  await expectNotice(page, '请先填写单位名称!', () => button(page, '提交').click())
  await top(page).getByLabel('单位名称').fill('新星汽修')
  await top(page).getByLabel('联系人').fill('林海')
  await top(page).getByLabel('联系电话').fill('13911112222')
  await button(page, /^代理商/).click()
  await top(page).getByRole('option').first().click()
  await button(page, '获取').first().click()
  const picker = page.getByRole('dialog', { name: '选择位置' })
  await expect(picker.getByText('北京市朝阳区')).toBeVisible()
  await picker.getByRole('button', { name: '确定' }).click()
  await expect(button(page, /^所在地区/)).toContainText('朝阳区')
  await page.route(/uploadImg/, (route) => route.fulfill({ body: '' }), { times: 1 })
  await expectNotice(page, '第1张图片上传失败', () => choosePhotos(page, '门头图片'))
  await button(page, '重新上传门头图片1').click()
  await choosePhotos(page, '油桶图片', 2)
  const added = page.waitForRequest(/addUnit/)
  await button(page, '提交').click()
  const body = (await added).postDataJSON() as Record<string, unknown>
  expect(body).toMatchObject({
    areaid: 110105,
    companyLng: expect.stringMatching(/^116/),
    CompanyImgList2: expect.stringMatching(/^\/upload/),
  })

  await button(page, '新星汽修').click()
  await button(page, '修改资料').click()
  await top(page).getByLabel('联系人').fill('林江')
  const edited = page.waitForRequest(/editUnit/)
  await button(page, '提交').click()
  const unnamed = { uploadImg11: '', uploadImg12: '', uploadImg21: '' }
  expect((await edited).postDataJSON()).toEqual({
    ...body,
    ...unnamed,
    dataid: '5013',
    companyUser: '林江',
  })
  await expect(top(page).getByText('林江 | 13911112222')).toBeVisible()
  await back(page)
  await expect(card(page, '新星汽修')).toContainText('林江')
})
