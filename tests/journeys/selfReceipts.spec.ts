import type { Page } from '@playwright/test'
import { type Desk, expect, expectNotice, openAddress, test } from './fixtures'
import { button, changeReplies, choose } from './steps'

const store = '/pages/system/socialSources/warehouseManagement'

/** Puts a load on the scale and answers its reading; the scale reports periodically. */
async function weigh(page: Page, desk: Desk, at: number, weight: number, answer = '确定') {
  await desk.post('devices', { scale: { weight } })
  const dialog = page.getByRole('alertdialog')
  await expect(async () => {
    await page.getByRole('button', { name: '自动称重' }).nth(at).click()
    const text = await dialog.innerText()
    await dialog.getByRole('button', { name: answer }).click()
    expect(text).toContain(`称重重量为:${weight}KG`)
  }).toPass()
}

test('a delivery is weighed gross and tare by the scale, submitted and labelled', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderList`)
  await expect(page.getByText('查询结果（4）')).toBeVisible()
  await page.getByRole('button', { name: '新增入库单' }).click()
  const submit = page.getByRole('button', { name: '提交' })
  await submit.click()
  await expect(page.getByText('请先填写车牌号!').last()).toBeVisible()

  await page.getByRole('button', { name: /车牌号 请选择/ }).click()
  await button(page, '删除京A7K306').first().click()
  const question = page.getByRole('alertdialog')
  await expect(question).toContainText('请确认是否删除【京A7K306 周师傅')
  await button(question, '取消').click()
  await page.getByRole('button', { name: /^京A7K306/ }).click()
  await expect(page.getByRole('button', { name: /驾驶员 周师傅/ })).toBeVisible()
  await choose(page, '贮存设施', '废电池库A区')
  await page.getByRole('radio', { name: '废矿物油' }).click()
  await expect(page.getByRole('heading', { name: '废机油' })).toBeVisible()
  // Oil must not be booked into the battery shed.
  await expectNotice(page, '请先填写贮存设施!', () => submit.click())
  await page.getByRole('button', { name: /贮存设施/ }).click()
  await page.getByRole('option', { name: '废油储罐1号' }).click()
  await page.getByRole('button', { name: /货物来源/ }).click()
  await page.getByRole('option', { name: '社会源' }).click()

  await page.getByRole('button', { name: '自动称重' }).first().click()
  await page.getByRole('button', { name: '电子秤-01' }).click()
  await expect(page.getByText('已连接蓝牙设备：电子秤-01')).toBeVisible()
  await weigh(page, desk, 0, 1860.5)
  await weigh(page, desk, 0, 99, '取消')
  await expect(page.getByLabel('毛重')).toHaveValue('1860.5')
  await weigh(page, desk, 1, 610.25)
  await expect(page.getByText('合计：1250.25KG')).toBeVisible()
  await page.getByLabel('水分').fill('4')
  await expect(page.getByText('共：￥3713.24')).toBeVisible()

  await submit.dblclick()
  const popup = page.getByRole('dialog', { name: '打印预览' })
  await expect(popup.getByRole('region', { name: '标签预览' })).toContainText('1250.25KG')
  await popup.getByRole('button', { name: '连接' }).click()
  await popup.getByRole('button', { name: '标签打印机-01' }).click()
  await expect(popup.getByRole('button', { name: '重新连接' })).toBeVisible()
  await popup.getByRole('button', { name: '确认打印' }).click()
  const done = page.getByRole('dialog', { name: '提示' })
  await done.getByRole('button', { name: '确认' }).click()
  await page.getByRole('tab', { name: '已入库' }).click()
  await expect(page.getByText('查询结果（14）')).toBeVisible()
  await page.getByRole('button', { name: '京A7K306' }).first().click()
  await expect(page.getByText('1250.25KG').first()).toBeVisible()
  await expect(page.getByText('4%')).toBeVisible()

  // A newer price does not change what was agreed, whatever moisture is typed in between.
  await changeReplies<{ noTaxPrice: number }>(page, /getNewTodayQuotation/, (prices) =>
    prices.forEach((price) => (price.noTaxPrice += 1)),
  )
  await page.getByRole('button', { name: '修改' }).click()
  await page.getByLabel('水分').fill('2.5')
  await expect(page.getByText('共：￥3750.75')).toBeVisible()
  await page.getByLabel('水分').fill('4')
  await expect(page.getByText('共：￥3713.24')).toBeVisible()

  // The next label reconnects to the printer automatically.
  await page.getByRole('button', { name: '提交' }).click()
  await expect(popup.getByRole('button', { name: '重新连接' })).toBeVisible()
  await popup.getByRole('button', { name: '关闭' }).click()
  await expect(page.getByRole('heading', { name: '自主入库单' })).toBeVisible()
})

test('held receipts are corrected, received together and voided with their ticket', async ({
  page,
  logIn,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderList`)
  const rows = page.getByRole('listitem')
  await rows.first().getByRole('button', { name: '修改' }).click()
  await page.getByLabel('毛重').fill('3600')
  await page.getByRole('button', { name: '暂存' }).click()
  await expect(page.getByText('不一致，请再次核对！!')).toBeVisible()
  await page.getByLabel('实际接收重量').fill('440')
  await page.getByRole('button', { name: '暂存' }).click()
  await page.getByRole('button', { name: '返回列表' }).click()
  await expect(rows.first()).toContainText('440KG')

  await rows.first().getByRole('button', { name: '作废' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('查询结果（3）')).toBeVisible()
  await page.getByRole('checkbox', { name: '全选' }).click()
  await expect(page.getByText('已选3项')).toBeVisible()
  const question = page.getByRole('alertdialog')
  for (const name of ['批量删除', '删除']) {
    await button(page, name).first().click()
    await expect(question).toContainText(name === '删除' ? '选中的1张' : '选中的3张')
    await button(question, '取消').click()
  }
  await page.getByRole('button', { name: '批量入库' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('tab', { name: '已作废' }).click()
  await expect(rows).toHaveCount(2)
})

test('a draft entered while the search fails reaches the list, with its ticket', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderList`)
  await page.getByRole('button', { name: '新增入库单' }).click()
  await desk.post('faults', { path: 'getCarDriverList', kind: '500', times: 20 })
  for (const [label, text] of [
    ['车牌号', '京A11111'],
    ['驾驶员', '马新'],
    ['联系电话', '13912345678'],
  ] as const) {
    await page.getByRole('button', { name: `${label} 请选择` }).click()
    await page.getByRole('searchbox').fill(text)
    await page.getByRole('dialog').getByRole('button', { name: text }).click()
  }
  await expect(page.getByRole('button', { name: '供应商 马新' })).toBeVisible()
  await page.getByRole('button', { name: /贮存设施/ }).click()
  await page.getByRole('option', { name: '废电池库A区' }).click()
  await page.getByRole('button', { name: /货物来源/ }).click()
  await page.getByRole('option', { name: '社会源' }).click()
  await page.getByLabel('毛重').fill('900')
  await page.getByLabel('皮重').fill('400')
  await page.getByRole('checkbox', { name: '动力电池' }).click()
  await page.getByLabel('实际接收重量').fill('500')
  await page.getByRole('button', { name: '暂存' }).click()
  await page.getByRole('button', { name: '继续入库' }).click()
  await expect(page.getByRole('button', { name: /车牌号 请选择/ })).toBeInViewport()

  await page.goBack()
  await expect(page.getByText('查询结果（5）')).toBeVisible()
  const draft = page.getByRole('listitem').filter({ hasText: '京A11111' })
  await expect(draft).not.toContainText('--')
  await expect(draft.getByRole('button', { name: '作废' })).toBeVisible()
})

test('a double tap removes one variety, not the one that moves up too', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderForm`)
  const bins = page.getByRole('button', { name: /^移除/ })
  for (const at of [0, 1, 2]) {
    await page.getByRole('checkbox').nth(at).click()
    await expect(bins).toHaveCount(at + 1)
  }
  await bins.first().evaluate((bin) => bin.scrollIntoView({ block: 'end' }))
  await bins.first().dblclick({ delay: 100 })
  await expect(bins).toHaveCount(2)
})

test('suppliers of the same name are told apart, as each has its own bank card', async ({
  page,
  logIn,
}) => {
  await changeReplies<{ driver: string; bankCard: string }>(page, /getCarDriverList/, (entries) =>
    entries.forEach((entry, at) => Object.assign(entry, { driver: '李强', bankCard: `${at}` })),
  )
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderForm`)
  await page.getByRole('button', { name: /供应商/ }).click()
  await page.getByRole('button', { name: /^李强 京A2M518/ }).click()
  await expect(page.getByLabel('银行卡')).toHaveValue('1')
})

test('a known driver is recorded with the vehicle of another', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfReceiptOrderForm`)
  await page.getByRole('button', { name: /^车牌号/ }).click()
  await page.getByRole('button', { name: /^京A2M518/ }).click()
  await page.getByRole('button', { name: /^驾驶员/ }).click()
  await page.getByRole('searchbox').fill('周师傅')
  await page.getByRole('button', { name: '周师傅 京A2M518' }).click()
  for (const text of ['车牌号 京A2M518', '驾驶员 周师傅', '联系电话 13900000306']) {
    await expect(page.getByRole('button', { name: text })).toBeVisible()
  }
})
