import type { Page } from '@playwright/test'
import { type Desk, expect, openAddress, test } from './fixtures'

const register = '/pages/system/socialSources/driver/batteryRegise'

const ordersOf = (desk: Desk) => desk.get<{ id: string; generationCode: string }[]>('orders')

/** Selects the driver's warehouse and completes the vehicle check. */
async function prepare(page: Page, desk: Desk, phone: string) {
  await desk.post('driver/ready', { userName: phone })
  await openAddress(page, register)
}

async function pickStore(page: Page, name: string) {
  await page.getByRole('button', { name: /门店名称/ }).click()
  const sheet = page.getByRole('dialog', { name: '请选择门店名称' })
  await sheet.getByRole('searchbox').fill(name)
  await sheet.getByRole('searchbox').press('Enter')
  await sheet.getByRole('button', { name }).click()
  await expect(page.getByLabel('经办人')).not.toHaveValue('')
}

async function weigh(page: Page, variety: string, kilograms: string, price: string) {
  await page.getByRole('button', { name: variety, exact: true }).click()
  const editor = page.getByRole('dialog', { name: `已选：${variety}` })
  await editor.getByLabel('重量').fill(kilograms)
  await editor.getByLabel('单价').fill(price)
  await editor.getByRole('button', { name: '确定' }).click()
}

test('a day of collecting, from the choice of the warehouse to the receipt', async ({
  page,
  logIn,
  desk,
}) => {
  test.slow()
  await logIn('13800000001')
  await page.getByRole('button', { name: '工作', exact: true }).click()
  await page.getByRole('button', { name: '门店收货' }).click()
  await expect(page.getByText('请先选择今日收货仓库！')).toBeVisible()

  const warehouse = page.getByRole('button', { name: '今日入库仓库' })
  await desk.post('faults', { path: 'updateBinding', kind: '500', times: 1 })
  await warehouse.click()
  await page.getByRole('option', { name: '城南中转仓' }).click()
  await expect(warehouse).toContainText('请选择今日入库仓库')
  await warehouse.click()
  await page.getByRole('option', { name: '城北中转仓' }).click()
  await expect(warehouse).toContainText('城北中转仓')
  await page.getByRole('button', { name: '门店收货' }).click()

  await pickStore(page, '新能源电池服务站')
  await weigh(page, '动力电池', '250', '1.2')
  await expect(page.getByText('预估重量 0.25吨')).toBeVisible()
  const submit = page.getByRole('button', { name: '确认并报送国家平台' })
  await submit.click()
  const gate = page.getByRole('alertdialog')
  await expect(gate).toContainText('当前车牌未填写发车前检查')
  await gate.getByRole('button', { name: '确定' }).click()

  await page.getByLabel('出发里程数').fill('12900')
  await page.getByRole('radio', { name: '无' }).click()
  await page.getByRole('checkbox', { name: '全选为"是"' }).click()
  await page.getByRole('button', { name: '确认提交', exact: true }).click()
  await expect(page.getByText('提交成功！')).toBeVisible()
  await expect(page.getByText('小计：300.00元')).toBeVisible()
  const before = await ordersOf(desk)
  await submit.dblclick()

  const national = page.frameLocator('.page-shell:not(.is-beneath) iframe')
  await expect(page.getByRole('heading', { name: '新增联单上报' })).toBeVisible()
  await national.getByRole('button', { name: '保存联单' }).click()
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  const codePicture = '**/file-server?url=*'
  await page.route(codePicture, (route) => route.fulfill({ body: 'busy' }))
  await national.getByRole('button', { name: '确认起运' }).click()

  await expect(page.getByText('(待确认)')).toBeVisible()
  const retry = page.getByRole('button', { name: '二维码加载失败，点此重试' })
  await retry.waitFor()
  await page.unroute(codePicture)
  await retry.click()
  await expect(page.getByRole('img', { name: '订单确认二维码' })).toBeVisible()
  const [order, ...others] = await ordersOf(desk)
  expect(others).toHaveLength(before.length)
  const json = { code: 500 }
  await page.route(/getOrderStatus/, (route) => route.fulfill({ json }), { times: 1 })
  await page.waitForResponse(/getOrderStatus/)
  await desk.post('orders/confirm', { id: order!.id })
  await expect(page.getByText('(待入库)')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)

  await page.getByRole('button', { name: '工作', exact: true }).click()
  await expect(page.getByRole('list', { name: '今日统计' })).toContainText('3笔')
  await page.getByRole('button', { name: '仓库入库' }).click()
  const own = page.getByRole('listitem').filter({ hasText: order!.generationCode })
  await expect(page.getByText('共9笔')).toBeVisible()
  await own.getByRole('checkbox').click()
  await page.getByRole('button', { name: '确认到厂并结束运输' }).click()
  await expect(page.getByRole('heading', { name: '联单运输结束上报' })).toBeVisible()
  await national.getByRole('button', { name: '确认到达' }).click()
  await expect(page.getByText('共8笔')).toBeVisible()
  await expect(own).toHaveCount(0)
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('heading', { name: '工作台' })).toBeVisible()

  await desk.post('orders/receive', { id: order!.id })
  await openAddress(page, '/pages/system/socialSources/driver/myOrder')
  await expect(own).toContainText('已入库')
  await own.getByText(order!.generationCode).click()
  await expect(page.getByText('入库时间')).toBeVisible()
})

test('a driver who was given another vehicle checks that one, and the order counts for it', async ({
  page,
  logIn,
  desk,
  request,
}) => {
  await logIn('13800000001')
  await prepare(page, desk, '13800000001')
  await pickStore(page, '新能源电池服务站')
  await weigh(page, '动力电池', '250', '1.2')

  const session = await desk.post<{ access_token: string }>('session', { userName: '13800000008' })
  const given = await request.put('/prod-api/system/socialSourceRole/socialEdit', {
    headers: { Authorization: `Bearer ${session.access_token}` },
    data: { userId: '2001', carId: '7105', status: '0' },
  })
  expect(await given.json()).toMatchObject({ code: 200 })

  const submit = page.getByRole('button', { name: '确认并报送国家平台' })
  await submit.click()
  const gate = page.getByRole('alertdialog')
  await expect(gate).toContainText('当前车牌未填写发车前检查')
  await gate.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('京A5D895')).toBeVisible()
  await page.getByLabel('出发里程数').fill('12900')
  await page.getByRole('radio', { name: '无' }).click()
  await page.getByRole('checkbox', { name: '全选为"是"' }).click()
  await page.getByRole('button', { name: '确认提交', exact: true }).click()
  await expect(page.getByText('小计：300.00元')).toBeVisible()
  const sent = page.waitForRequest(/socialSource\/add$/)
  await submit.click()
  expect((await sent).postDataJSON()).toMatchObject({ sysAccount: { carNumber: '京A5D895' } })
})

test('by count: reopened and confirmed unchanged, a line keeps its weight', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000001')
  await prepare(page, desk, '13800000001')
  await pickStore(page, '新能源电池服务站')
  await page.getByRole('button', { name: '动力电池', exact: true }).click()
  const editor = page.getByRole('dialog')
  await editor.getByLabel('重量').fill('5')
  const byCount = editor.getByRole('radio', { name: '按个数' })
  await byCount.click()
  await page.getByRole('button', { name: '否' }).click()
  await expect(byCount).not.toBeChecked()
  await expect(editor.getByLabel('重量')).toHaveValue('5')
  await byCount.click()
  await page.getByRole('button', { name: '是' }).click()
  await editor.getByLabel('20安数量').fill('10')
  await editor.getByLabel('20安单价').fill('12')
  await editor.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('预估重量 0.034吨')).toBeVisible()

  await weigh(page, '启动电池', '100', '1')
  await page.getByRole('button', { name: /^动力电池 预估重量/ }).click()
  await editor.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('预估重量 0.034吨')).toBeVisible()
  await expect(page.getByText('0.134吨')).toBeVisible()
})

test('a lump sum for kilograms is sent in tonnes', async ({ page, logIn, desk }) => {
  await logIn('13800000001')
  await prepare(page, desk, '13800000001')
  await pickStore(page, '新能源电池服务站')
  await page.getByText('一口价', { exact: true }).click()
  await page.getByLabel('重量').fill('2500')
  await page.getByLabel('总价').fill('8500')
  const saved = page.waitForRequest(/socialSource\/add$/)
  await page.getByRole('button', { name: '确认并报送国家平台' }).click()
  expect((await saved).postDataJSON()).toMatchObject({
    generationOrders: [{ weight: 2.5, totalMoney: 8500 }],
  })
})
