import { expect, openAddress, test } from './fixtures'

const common = '/pages/system/socialSources/common'

test("monthly statistics drill down from all points to one, then to a figure's entries", async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000005')
  await openAddress(page, `${common}/statisticalCompany`)
  const moved = page.getByRole('button', { name: /入库\(吨\)/ })
  // A late response for a day must not replace the month that was requested after it.
  await desk.post('faults', { path: 'getStorageStock', kind: 'slow', ms: 500, times: 1 })
  const late = page.waitForResponse(/getStorageStock/)
  await page.getByRole('radio', { name: '近7天' }).click()
  await page.getByRole('radio', { name: '近30天' }).click()
  const [month = ''] = (await moved.innerText()).split('\n')
  await late
  await expect(moved).toContainText(month)

  await page.getByRole('tab', { name: '废矿物油' }).first().click()
  await expect(page.getByRole('tab', { name: '废矿物油' }).last()).toHaveAttribute(
    'aria-selected',
    'true',
  )
  const download = page.waitForRequest(/jyReport\/exportGet\?startTime=\d{4}-\d\d-\d\d&endTime=/)
  await page.getByRole('button', { name: '下载' }).last().click()
  await download
  await page.getByRole('button', { name: '关闭' }).click()

  await page.getByRole('button', { name: /自建点/ }).click()
  await expect(page.getByRole('heading', { name: '城北中转仓' })).toBeVisible()
  await expect(page.getByRole('radio', { name: '近30天' })).toBeChecked()
  await expect(page.getByText('王志强', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '明细' }).click()
  await expect(page.getByRole('heading', { name: '库存明细' })).toBeVisible()
  await expect(page.getByRole('button', { name: '城北中转仓', exact: true })).toBeVisible()
  await page.getByRole('tab', { name: '综合危废' }).click()
  await expect(page.getByRole('row')).toHaveCount(4)
})

test('cards over the tax limit are found by their number', async ({ page, logIn }) => {
  await logIn('13800000005')
  await openAddress(page, `${common}/personalTaxWarn`)
  const cards = page.getByRole('listitem')
  await expect(cards.first()).toBeVisible()
  const count = await cards.count()
  const number = (await cards.first().getByRole('heading').innerText()).replace('银行卡：', '')
  await page.getByRole('searchbox').fill(number)
  await page.getByRole('searchbox').press('Enter')
  await expect(cards).toHaveCount(1)
  await page.getByRole('button', { name: '清除' }).click()
  await expect(cards).toHaveCount(count)

  // A leader's home counts the same cards.
  await logIn('13800000010')
  await page.getByRole('button', { name: new RegExp(`^${count} *个税累计预警`) }).click()
  await expect(page.getByRole('dialog').getByRole('listitem')).toHaveCount(count)
})
