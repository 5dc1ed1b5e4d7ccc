import { expect, openAddress, test, type Desk } from './fixtures'
import type { Page } from '@playwright/test'

const register = '/pages/system/socialSources/driver/batteryRegise'

/** The driver has chosen his warehouse and checked his vehicle. */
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

test('a driver who has not checked his vehicle is sent to do so, and his form waits', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000001')
  await desk.post('driver/ready', { userName: '13800000001', isChecked: false })
  await openAddress(page, register)
  await pickStore(page, '新能源电池服务站')
  await weigh(page, '动力电池', '250', '1.2')
  await expect(page.getByText('预估重量 0.25吨')).toBeVisible()

  await page.getByRole('button', { name: '确认并报送国家平台' }).click()
  const gate = page.getByRole('alertdialog')
  await expect(gate).toContainText('当前车牌未填写发车前检查')
  await gate.getByRole('button', { name: '确定' }).click()

  await page.getByLabel('出发里程数').fill('12900')
  await page.getByRole('radio', { name: '无' }).click()
  await page.getByRole('checkbox', { name: '全选为"是"' }).click()
  await page.getByRole('button', { name: '确认提交', exact: true }).click()
  await expect(page.getByText('提交成功！')).toBeVisible()
  await expect(page.getByText('新能源电池服务站')).toBeVisible()
  await expect(page.getByText('小计：300元')).toBeVisible()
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
  await editor.getByRole('radio', { name: '按个数' }).click()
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

test('from the store to the warehouse, with every step told to the national system', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000001')
  await prepare(page, desk, '13800000001')
  await pickStore(page, '新能源电池服务站')
  await weigh(page, '动力电池', '250', '1.2')
  await page.getByRole('button', { name: '确认并报送国家平台' }).dblclick()

  const national = page.frameLocator('.page-shell:not(.is-beneath) iframe')
  await expect(page.getByRole('heading', { name: '新增联单上报' })).toBeVisible()
  await national.getByRole('button', { name: '保存联单' }).click()
  await expect(page.getByRole('heading', { name: '联单运输开始上报' })).toBeVisible()
  await national.getByRole('button', { name: '确认起运' }).click()

  await expect(page.getByText('(待确认)')).toBeVisible()
  await expect(page.getByRole('img', { name: '订单确认二维码' })).toBeVisible()
  const orders = await desk.get<{ id: string; status: string; createTime: string }[]>('orders')
  const [order] = orders
  await desk.post('orders/confirm', { id: order!.id })
  await expect(page.getByText('(待入库)')).toBeVisible()
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveURL(/#\/pages\/index$/)

  await openAddress(page, '/pages/system/socialSources/common/warehouseStorage')
  const lines = page.getByRole('listitem')
  await expect(lines.first()).toContainText('新能源电池服务站')
  await lines.first().getByRole('radio').click()
  await page.getByRole('button', { name: '确认到厂并结束运输' }).click()
  await expect(page.getByRole('heading', { name: '联单运输结束上报' })).toBeVisible()
  await national.getByRole('button', { name: '确认到达' }).click()
  await expect(page.getByRole('heading', { name: '仓库入库' })).toBeVisible()
  const after = await desk.get<{ id: string; status: string }[]>('orders')
  expect(after).toHaveLength(orders.length)
  expect(after.find((one) => one.id === order!.id)?.status).toBe('DHSQR')
})
