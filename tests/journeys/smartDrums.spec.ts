import type { Page } from '@playwright/test'
import { expect, expectNotice, openAddress, pullDown, test } from './fixtures'
import { changeReplies, top } from './steps'

const oil = '/pages/system/socialSources/driver/oil'
const store = '鑫达电动车行（人民路店）'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const card = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })
const back = (page: Page) => button(page, '返回').click()
const answer = (page: Page, name: string) =>
  page.getByRole('alertdialog').getByRole('button', { name }).click()

async function openTile(page: Page, name: string) {
  await page.getByRole('button', { name: '工作', exact: true }).click()
  await button(page, name).click()
}

async function choose(page: Page, chip: string | RegExp, option: string) {
  await button(page, chip).click()
  await page.getByRole('option', { name: option }).click()
}

async function addPicture(page: Page) {
  const choosing = page.waitForEvent('filechooser')
  await button(page, '添加图片').click()
  await button(page, '从相册选择').click()
  await (await choosing).setFiles('public/static/images/common/nodata.png')
}

test('a scanned board becomes a drum of a store, and is replaced', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000061')
  await openTile(page, '电板资料')
  await expect(page.getByText('查询结果（26）')).toBeVisible()

  // A scan after an abandoned edit starts a new board.
  await button(page, '修改').first().click()
  await button(page, '取消').click()
  await desk.post('phone', { codes: ['860000000009001,V2,2026'] })
  await button(page, '扫码').click()
  const form = page.getByRole('dialog', { name: '电板信息' })
  await expect(form.getByLabel('IMEI')).toHaveValue('860000000009001')
  await expectNotice(page, '必填项不能为空！', () => button(page, '确定').click())
  await form.getByLabel('ICCID').fill('8986009001')
  await form.getByLabel('SN').fill('YT9001')
  await button(page, '确定').click()
  await expect(page.getByText('查询结果（27）')).toBeVisible()
  await back(page)

  await button(page, '智能油桶').click()
  await expect(top(page)).toContainText('12 家门店 24 桶')
  await expect(button(page, /添加油桶|一键收油/)).toHaveCount(0)
  await button(page, store).click()
  await expect(button(page, '解绑')).toHaveCount(2)
  await button(page, '添加油桶').click()
  await expectNotice(page, '油桶信息必填项不能为空！', () => button(page, '点击提交').click())
  await button(page, /^SN/).click()
  await button(page, 'YT9001').click()
  await addPicture(page)
  await button(page, '点击提交').click()

  await expect(top(page)).toContainText(/油桶数：\s*3桶/)
  await openAddress(page, `${oil}/electricData`)
  await expect(page.getByText('查询结果（26）')).toBeVisible()
  await back(page)

  await card(page, 'YT9001').click()
  await expect(top(page).getByRole('group', { name: '油桶图片' }).locator('img')).toHaveCount(1)
  await button(page, '修改资料').click()
  await button(page, '替换电板').click()
  await expectNotice(page, '必填项不能为空！', () => button(page, '确认提交').click())
  await button(page, /请选择IMEI/).click()
  await button(page, '860000000001025').click()
  await button(page, '确认提交').click()
  await expect(page.getByRole('heading', { name: 'IMEI：860000000001025' })).toBeVisible()
  await expect(top(page).getByRole('group', { name: '油桶图片' }).locator('img')).toHaveCount(1)

  // The form beneath holds the new board, so saving it again does not bring back the old one.
  await back(page)
  await expect(top(page).getByLabel('IMEI')).toHaveValue('860000000001025')
  await expect(button(page, '确认提交')).toBeEnabled()

  await openAddress(page, `${oil}/electricData`)
  await expect(page.getByText('查询结果（25）')).toBeVisible()
  await button(page, '作废').first().click()
  await answer(page, '是')
  await expect(page.getByText('查询结果（24）')).toBeVisible()
  await page.getByRole('tab', { name: '作废' }).click()
  await expect(page.getByText('查询结果（3）')).toBeVisible()
  await expect(button(page, '修改')).toHaveCount(0)
})

test('a full store is collected with one tap, and its drums are empty', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000002')
  await desk.post('driver/ready', { userName: '13800000002' })
  await openTile(page, '智能油桶')
  await expect(top(page)).toContainText('12 家门店 24 桶， 8 桶满油')
  await choose(page, '油量范围', '90%以上')
  await expect(top(page)).toContainText('8 家门店 16 桶， 8 桶满油')
  await button(page, '恒通汽配批发部').click()
  await expect(card(page, 'YT2026103').locator('.is-alarm')).toContainText('90%(未满)')
  await button(page, '一键收油').click()
  await expect(page.getByLabel('经办人')).toHaveValue('刘洋')
  await page.getByLabel('数量').fill('2')
  await button(page, '确认并报送国家平台').click()
  await expect(page.getByRole('heading', { name: '新增联单上报' })).toBeVisible()
  const [order] = await desk.get<{ id: string }[]>('orders')
  await desk.post('orders/confirm', { id: order!.id })

  await openAddress(page, `${oil}/iIntelligentOil`)
  await expect(top(page)).toContainText('12 家门店 24 桶， 7 桶满油')
  await openAddress(page, '/pages/system/socialSources/driver/storeInfoDetails?unitCode=MD20263004')
  await expect(button(page, /^YT2026103/)).toContainText('0%(未满)')
  await page.getByRole('tab', { name: '收油记录' }).click()
  await expect(top(page).getByRole('listitem').first()).toContainText(/收油\s*2桶/)
})

test('a drum is logged and unbound, and the pages beneath refresh', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000002')
  await openTile(page, '智能油桶')
  await page.getByRole('searchbox').fill('鑫达')
  await page.getByRole('searchbox').press('Enter')
  await expect(top(page)).toContainText('1 家门店 2 桶， 1 桶满油， 预估262.8公斤')
  await button(page, store).click()
  await card(page, 'YT2026101').click()
  await expect(page.getByText('当前油量(已满)')).toBeVisible()
  await expect(card(page, '91%')).toContainText('(已满)')
  await expect(card(page, '90%')).toContainText('(未满)')

  await button(page, '添加日志').click()
  await button(page, '确认提交').click()
  await expect(page.getByText('请选择类型')).toHaveCount(2)
  await choose(page, /^类型/, '巡检')
  await page.getByLabel('内容').fill('桶盖松动')
  await button(page, '确认提交').click()
  await answer(page, '是')

  await button(page, '油桶解绑').click()
  expect(await desk.get('drums/logs')).toMatchObject([
    { oilId: '7001', type: '2', content: '桶盖松动' },
  ])
  await expectNotice(page, '解除成功！', () => answer(page, '确定'))
  await expect(button(page, '油桶解绑')).toBeHidden()
  await back(page)
  await expect(page.getByRole('article')).toHaveText([/YT2026102/])
  await back(page)
  await expect(top(page)).toContainText('1 家门店 1 桶， 0 桶满油')
})

test('an unbinding after a saved edit reaches the store page', async ({ page, logIn }) => {
  await logIn('13800000061')
  await openTile(page, '智能油桶')
  await button(page, store).click()
  await card(page, 'YT2026101').click()
  await button(page, '修改资料').click()
  await button(page, '确认提交').click()
  await button(page, '油桶解绑').click()
  await expectNotice(page, '解除成功！', () => answer(page, '确定'))
  await back(page)
  await back(page)
  await expect(button(page, '添加日志')).toBeVisible()
  await expect(button(page, '油桶解绑')).toBeHidden()
  await back(page)
  await expect(page.getByRole('article')).toHaveText([/YT2026102/])
})

test('the register combines its filters and drops them on a pull-down', async ({ page, logIn }) => {
  await logIn('13800000061')
  await openTile(page, '油桶资料')
  await choose(page, '油桶状态', '离线')
  await expect(page.getByRole('article')).toHaveCount(4)
  await button(page, '筛选').click()
  await page.getByLabel('所在门店').fill('便民')
  await button(page, '确定').click()
  await expect(page.getByRole('article')).toHaveText([/YT2026106/])
  await pullDown(page)
  await expect(card(page, 'YT2026101')).toBeVisible()
  await expect(button(page, '油桶状态')).toHaveText('油桶状态')
})

test('abnormal drums by tab and distance; without a position nothing loads at first', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000061')
  await openTile(page, '附近异常油桶')
  const drums = page.getByRole('article')
  await expect(drums).toHaveCount(6)
  await page.getByRole('tab', { name: '电压异常' }).click()
  await expect(drums).toHaveText([/3\.1V/, /3\.1V/, /3\.1V/])
  await choose(page, '距离范围', '3公里内')
  await expect(drums).toHaveText([/YT2026104/])
  await button(page, /^[\d.]+公里$/).click()
  await expect(page.getByText('选择地图应用')).toBeVisible()
  await button(page, '取消').click()
  await back(page)

  await desk.post('phone', { permissions: { location: 'refused' } })
  await button(page, '附近异常油桶').click()
  await expect(page.getByText('未获取到当前位置')).toBeVisible()
  await expect(top(page).getByText('暂无数据')).toBeVisible()
  await page.getByRole('tab', { name: '油桶离线' }).click()
  await expect(drums).toHaveCount(4)
})

test('a slow position does not hold up the list', async ({ page, logIn }) => {
  await logIn('13800000061')
  let found = () => {}
  const position = new Promise<void>((resolve) => (found = resolve))
  await page.route('**/desk/phone/position', (route) => position.then(() => route.continue()))
  const asked = page.waitForRequest('**/desk/phone/position')
  await openTile(page, '智能油桶')
  await asked
  const stores = page.getByRole('article')
  await expect(stores).not.toHaveCount(0)
  await expect(page.getByText('未获取到当前位置')).toBeVisible()
  // Without a position a server ignores the radius and returns every store.
  const near = page.waitForRequest(/kilometre=5/)
  await choose(page, '距离范围', '5公里内')
  await expect(stores).toHaveCount(0)
  found()
  expect((await near).url()).toMatch(/latitude=\d/)
  await expect(page.getByText('未获取到当前位置')).toBeHidden()
  await expect(stores).not.toHaveCount(0)
})

test('a drum that failed to load cannot be saved', async ({ page, logIn, desk }) => {
  await logIn('13800000061')
  await desk.post('faults', { path: '/biz/storeOil/getOilInfo' })
  await openAddress(page, `${oil}/editOli?id=7001`)
  await expect(button(page, '重试')).toBeVisible()
  await expect(button(page, '确认提交')).toBeHidden()
  await desk.post('faults/clear')
  await button(page, '重试').click()
  await expect(top(page).getByLabel('SN')).toHaveValue('YT2026101')
})

test('a drum is added from the home, at a store picked there', async ({ page, logIn }) => {
  await logIn('13800000002')
  await openTile(page, '智能油桶')
  await button(page, '添加油桶').click()
  await expectNotice(page, '请选择门店！', () => button(page, '点击提交').click())
  await button(page, /请选择门店名称/).click()
  await button(page, '恒通汽配批发部').click()
  await button(page, /^SN/).click()
  await button(page, 'YT2026125').click()
  await button(page, '点击提交').click()
  await expect(top(page)).toContainText('12 家门店 25 桶')
  await expect(card(page, '恒通汽配批发部')).toContainText(/油桶数：\s*3桶/)
})

test('stores of the same name are told apart by their address', async ({ page, logIn }) => {
  await changeReplies<{ companyName: string }>(page, /getStoreList/, (stores) =>
    stores.forEach((one) => (one.companyName = '顺达汽修')),
  )
  await logIn('13800000002')
  await openAddress(page, `${oil}/addOilInfo`)
  await button(page, /^门店名称/).click()
  await button(page, /^顺达汽修 .+建设路\d+号$/)
    .nth(1)
    .click()
  await expect(page.getByText('顺达汽修', { exact: true })).toBeVisible()
})
