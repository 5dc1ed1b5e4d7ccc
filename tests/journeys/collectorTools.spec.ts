import { expect, expectNotice, openAddress, test } from './fixtures'

const driver = '/pages/system/socialSources/driver'

test('a label of a collected line is printed again', async ({ page, logIn, desk }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/system/socialSources/common/labelPrint')
  await expect(page.getByText('查询结果(18)：')).toBeVisible()
  const line = page.getByRole('listitem').filter({ hasText: '已入库' }).first()
  await desk.post('faults', { path: 'getLabelReprint', kind: '500', times: 1 })
  await line.getByRole('button', { name: '打印预览' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await line.getByRole('button', { name: '打印预览' }).click()
  const label = page.getByRole('region', { name: '标签预览' })
  await expect(label).toContainText((await line.locator('.figure').innerText()).trim())
  await page.getByRole('button', { name: '关闭' }).click()

  await page.getByRole('button', { name: '选择入库日期' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('查询结果(18)：')).toBeHidden()
  await page.getByRole('button', { name: '清除选择入库日期' }).click()
  await expect(page.getByText('查询结果(18)：')).toBeVisible()
})

test("today's prices: a collector sees their own kind, a leader any city", async ({
  page,
  logIn,
}) => {
  await logIn('13800000010')
  await openAddress(page, `${driver}/mine/todayPrice`)
  await expect(page.getByRole('button', { name: '北京市' })).toBeVisible()
  await page.getByRole('button', { name: '查看' }).first().click()
  await expect(page.getByRole('dialog', { name: '参考价格' }).getByRole('row')).toHaveCount(7)
  await page.getByRole('button', { name: '关闭' }).click()
  await page.getByRole('tab', { name: '废矿物油' }).click()
  await expect(page.getByRole('row', { name: '废机油' })).toContainText('540.54')
  await page.getByRole('button', { name: '北京市' }).click()
  await page.getByRole('option', { name: '天津市' }).click()
  await expect(page.getByText('暂无报价数据')).toBeVisible()
  await expect(page.getByText('入库价(不含税)')).toBeHidden()
})

test('a collector sees totals for a range of at most one month', async ({ page, logIn, desk }) => {
  await logIn('13800000001')
  await openAddress(page, `${driver}/mine/businessStatistics`)
  await expect(page.getByText('合计重量(吨)')).toBeVisible()
  await expect(page.getByRole('columnheader')).toHaveCount(5)
  await desk.post('faults', { path: 'getDeliveryStatistics', kind: 'slow', ms: 400, times: 1 })
  const late = page.waitForResponse(/getDeliveryStatistics/)
  await page.getByRole('tab', { name: '交货量统计' }).click()
  await page.getByRole('tab', { name: '里程数统计' }).click()
  await expect(page.getByText('合计里程(公里)')).toBeVisible()
  await late
  await expect(page.getByRole('columnheader')).toHaveCount(3)

  const range = page.getByRole('button', { name: / 至 / })
  const firstYear = Number(/\d{4}/.exec(await range.innerText()))
  await range.click()
  const sheet = page.getByRole('dialog')
  await sheet.getByRole('button', { name: `${firstYear - 1}年` }).click()
  await expectNotice(page, '只支持查询最近一个月的日期，请重新选择日期范围！', () =>
    sheet.getByRole('button', { name: '确定' }).click(),
  )
})
