/** The steps of a manifest transfer. Each expects its role to be logged in. */
import type { Locator, Page } from '@playwright/test'
import { expect, expectNotice, openAddress } from './fixtures'
import { button, cards, choose, codeOf, openTab, openTile, pickToday, top } from './steps'

const weightOf = async (card: Locator) => parseFloat(await card.locator('.figure').innerText())

export async function choosePacking(page: Page) {
  await choose(page, '材质', '塑料')
  await choose(page, '包装', '塑料桶')
  await choose(page, '容积', '200升')
}

/** Fills in and confirms the packing sheet. */
export async function pack(page: Page, facility: string, area: string) {
  await choosePacking(page)
  await page.getByLabel('包装数量').fill('2')
  await choose(page, '贮存设施', facility, area)
  await button(page, '确认').dblclick()
}

/** Accepts the offer to print a label and checks its preview. Returns the label's text. */
export async function expectLabel(page: Page, ...texts: string[]) {
  await button(page, '打印预览').click()
  const label = page.getByRole('dialog', { name: '打印预览' })
  for (const text of texts) await expect(label).toContainText(text)
  const printed = await label.innerText()
  await button(label, '关闭').click()
  return printed
}

export const declineLabel = (page: Page) =>
  button(page.getByRole('dialog', { name: '提示' }), '取消').click()

/** Selects the first two cards and returns their codes and total weight. */
export async function selectTwo(page: Page) {
  const [first, second] = [cards(page).nth(0), cards(page).nth(1)]
  await first.getByRole('checkbox').click()
  await second.getByRole('checkbox').click()
  const weight = Number(((await weightOf(first)) + (await weightOf(second))).toFixed(6))
  await expect(page.locator('.batch-bar')).toContainText(`${weight}吨`)
  return { codes: [await codeOf(first), await codeOf(second)], weight }
}

/** The producer applies to have a package fetched today by the disposal plant. */
export async function applyForTransfer(page: Page, figureCode: string) {
  await openTile(page, '转运申请')
  await cards(page, figureCode).getByRole('checkbox').click()
  await button(page, '发起转运申请').click()
  await choose(page, '危废去向', '清源')
  await pickToday(page, '预约拉运日期')
  await expectNotice(page, '申请成功！', () => button(page, '提交申请').click())
  await expect(cards(page, figureCode)).toContainText('已申请')
}

/** The plant selects its newest waiting order, which must match `expected`. Returns its code. */
export async function selectNewestOrder(page: Page, expected: RegExp) {
  await openTile(page, '转运管理')
  await Promise.all([page.waitForResponse(/DZY/), openTab(page, '待转运')])
  const order = cards(page).first()
  await expect(order).toContainText(expected)
  await order.getByRole('checkbox').click()
  return codeOf(order)
}

/** The plant gives its newest waiting order to the carrier. Returns the order's two numbers. */
export async function sendToCarrier(page: Page, expected: RegExp) {
  const transitCode = await selectNewestOrder(page, expected)
  await button(page, '发起转运').click()
  await choose(page, '运输单位', '安顺')
  await choose(page, '收集单位', '清源')
  await expectNotice(page, '提交成功', () => button(page, '提交').click())
  await expect(cards(page, transitCode)).toHaveCount(0)
  await openTab(page, '转运记录')
  const transportNumber = /YD\d+/.exec(await cards(page, transitCode).innerText())![0]
  return { transitCode, transportNumber }
}

/** The carrier's dispatcher gives an order to the driver 13800000033. */
export async function assignCar(page: Page, transportNumber: string) {
  await openTile(page, '派车总览')
  await cards(page, transportNumber).click()
  await button(page, '去派车').click()
  await choose(page, '运输车牌号', '京B7F301')
  await choose(page, '运输人员', '孔令军')
  await choose(page, '押运人员', '宋国平')
  await expectNotice(page, '提交成功！', () => button(page, '提交').click())
  await expect(cards(page, transportNumber)).toContainText('京B7F301')
}

/** A place on the driver's trip page, and one of its buttons. */
export const stop = (page: Page, name: string) => top(page).locator('.trip-row', { hasText: name })
export const stopButton = (page: Page, name: string, text: string) =>
  stop(page, name).getByRole('button', { name: text })

/** The driver starts a trip to the disposal plant with the first task that shows each text. */
export async function startTrip(page: Page, ...tasks: string[]) {
  await openAddress(page, '/pages/work/index')
  await expect(page.getByText(/\d+km/).first()).toBeVisible()
  for (const text of tasks) await cards(page, text).filter({ hasText: '清源' }).first().click()
  await expect(page.getByText(`已选${tasks.length}笔`)).toBeVisible()
  await button(page, '启动运输任务').click()
}
