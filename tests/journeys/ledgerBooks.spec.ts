/*
 * Compares what the ledger pages show with what their exported workbooks hold, for a producer, a
 * plant and a battery recycler. An export runs through exportRows, which catches the browser's
 * download and hands it to sheetRows for unpacking. Where an export or a detail has to fail,
 * page.route replaces the server's reply, and the test expects a notice and an empty download
 * list. Steps within a test build on each other, so a weight entered early decides the totals and
 * stock expected later.
 */
import { readFile } from 'node:fs/promises'
import { inflateRawSync } from 'node:zlib'
import type { Download, Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { cards, openLedger, top } from './steps'

const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name })

/** Returns the cells of a downloaded workbook, without its title row. */
async function sheetRows(download: Download): Promise<string[][]> {
  const file = await readFile(await download.path())
  const name = 'xl/worksheets/sheet1.xml'
  // A workbook is a zip archive. The first occurrence of the entry's name is in its local header,
  // with the deflated bytes right behind it, as long as the entry is compressed and the header has
  // no extra field. Inflating stops at the end of that stream and ignores the rest of the archive.
  const sheet = inflateRawSync(file.subarray(file.indexOf(name) + name.length)).toString()
  // Takes the text in front of a closing t or v tag, so text and number cells both come out as
  // strings. A cell without either tag leaves no gap, which shifts the indexes after it.
  const cellsOf = (row: string) => [...row.matchAll(/([^>]*)<\/[tv]>/g)].map((cell) => cell[1]!)
  // Drops the piece before the first row tag and the title row: 30 records make 32 pieces and
  // return 30 rows.
  return sheet.split('<row>').slice(2).map(cellsOf)
}

/** Exports the open ledger and returns the rows of the saved file. */
async function exportRows(page: Page): Promise<string[][]> {
  // Listening starts before the click, because a download that began earlier would be missed.
  const saved = page.waitForEvent('download')
  await expectNotice(page, '导出成功!', () => button(page, /^导出/).click())
  return sheetRows(await saved)
}

test('a producer pages through the production ledger, opens a row and exports', async ({
  page,
  logIn,
  desk,
}) => {
  let downloads = 0
  page.on('download', () => downloads++)
  await desk.post('waste', { userName: '13800000021', weight: '1.500' })
  await logIn('13800000021')
  await openLedger(page, '危废产生环节台账', 0)
  await expect(cards(page).first()).toContainText(
    /产废去向：危废入仓.*产生量：\s*1\.5\s*计量单位：吨/,
  )
  for (const count of [20, 30]) {
    await top(page).getByText('下拉显示更多').scrollIntoViewIfNeeded()
    await expect(cards(page)).toHaveCount(count)
  }
  expect(await exportRows(page)).toHaveLength(30)

  await button(page, '日期范围').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(cards(page)).toHaveCount(5)
  await expect(top(page).getByText('没有更多啦~')).toBeVisible()

  // A double click must open one detail page only: with two on the history, the single step back
  // would not reach the ledger and its 5 filtered cards.
  await button(page, '查看明细').first().dblclick()
  await expect(top(page)).toContainText(/待入库.*产生量1\.5吨.*产废去向WFRC/)
  await page.goBack()
  await expect(cards(page)).toHaveCount(5)
  expect(downloads).toBe(1)
  // Cells are compared whole, so the workbook must keep the three decimals as posted, where the
  // card showed 1.5.
  expect((await exportRows(page))[0]).toContain('1.500')
})

test.describe('a failing server', () => {
  test.use({ expectedErrors: ['Failed to load resource'] })

  test('opens no detail and saves no file', async ({ page, logIn }) => {
    await logIn('13800000021')
    await openLedger(page, '危废入库环节台账', 0)
    const downloads: Download[] = []
    page.on('download', (download) => downloads.push(download))
    // The digit in the pattern limits this to requests with a number in the path. The HTTP status
    // stays 200, so the page has to notice the 500 in the body.
    await page.route(/wasteInputWarehouse\/\d/, (route) =>
      route.fulfill({ json: { code: 500, msg: '记录已删除' } }),
    )
    await expectNotice(page, '记录已删除', () => button(page, '查看明细').first().click())
    await page.route(/export1/, (route) => route.fulfill({ status: 502 }))
    await expectNotice(page, '失败请重新下载!', () => button(page, '导出台账').click())
    // Playwright tries the route added last first, so this reply replaces the 502 for the same
    // address.
    await page.route(/export1/, (route) => route.fulfill({ json: { code: 500, msg: '导出繁忙' } }))
    await expectNotice(page, '导出繁忙', () => button(page, '导出台账').click())
    expect(downloads).toEqual([])
  })

  for (const [ledger, exportButton, message] of [
    ['危废入库环节台账', '导出台账', '失败请重新下载!'],
    ['危废年/月/季度申报台账', '导出', '文件下载失败，请稍后重试'],
  ] as const) {
    test(`reports an export of ${ledger} that brings no workbook`, async ({ page, logIn }) => {
      await logIn('13800000021')
      await openLedger(page, ledger, 0)
      const downloads: Download[] = []
      page.on('download', (download) => downloads.push(download))
      for (const reply of [{ body: '' }, { json: { code: 200 } }, { status: 502 }]) {
        await page.route(/export1/, (route) => route.fulfill(reply))
        await expectNotice(page, message, () => button(page, exportButton).click())
        // Without this wait the notice of one round could satisfy the check of the next.
        await expect(page.getByText(message)).toBeHidden()
      }
      expect(downloads).toEqual([])
    })
  }
})

test('a plant reads and exports the out-records of its in/out register', async ({
  page,
  logIn,
}) => {
  await logIn('13800000042')
  await openLedger(page, '外来危废出入库登记簿', 1)
  await expect(cards(page).first()).toContainText('入库重量：')
  await page.getByRole('tab', { name: '出库记录' }).click()
  await expect(cards(page).first()).toContainText('出库重量：')
  const weight = await cards(page).first().locator('.figure').last().innerText()
  await button(page, '查看明细').first().click()
  await expect(top(page)).toContainText(new RegExp(`已登记.*出库重量${weight}`))
  await page.goBack()
  const rows = await exportRows(page)
  expect(rows).toHaveLength(10)
  expect(`${rows[0]!.at(-2)}吨`).toBe(weight)
})

test('a plant declares its own waste for a quarter', async ({ page, logIn }) => {
  // The seeds cover the last half year, so the quarter of a hundred days ago has figures.
  const past = new Date(Date.now() - 100 * 86400000)
  // A day in August has month index 7, which gives quarter 2, the numeral 三 and 9 as the closing
  // month awaited below.
  const quarter = Math.floor(past.getMonth() / 3)
  const numeral = '一二三四'[quarter]
  await logIn('13800000042')
  // Set before the ledger opens, so that the page works out its dates from that day. In mid
  // February a hundred days back is November, a quarter of the year before.
  await page.clock.setSystemTime(past)
  await openLedger(page, '危废年/月/季度申报台账', 0)
  await button(page, /^年$/).click()
  await page.getByRole('option', { name: '季' }).click()
  await button(page, '第一季').click()
  const request = page.waitForRequest(new RegExp(`endTime=\\d{4}-0?${quarter * 3 + 3}&`))
  await page.getByRole('option', { name: `第${numeral}季度` }).click()
  expect((await request).url()).toContain('wasteSource=ZCWF&type=quarter')
  await expect(button(page, `第${numeral}季`)).toBeVisible()

  const ash = cards(page).filter({ hasText: '焚烧飞灰【HW18焚烧处置残渣】' })
  await expect(ash).toContainText('上季底剩余贮存量(吨)')
  const produced = await ash.locator('.figure').first().innerText()
  expect(Number(produced)).toBeGreaterThan(0)
  await ash.getByRole('button', { name: '查看明细' }).click()
  await expect(top(page)).toContainText(new RegExp(`产生量${produced}计量单位吨.*上季底剩余贮存量`))
  await page.goBack()

  const saved = page.waitForEvent('download')
  await button(page, '导出').click()
  const download = await saved
  expect(download.suggestedFilename()).toMatch(
    /^自产危废-危废年月季度申报台账[\d-]{10}-\d{13}\.xlsx$/,
  )
  expect((await sheetRows(download)).find((row) => row[0] === '焚烧飞灰')![3]).toBe(produced)
})

test('a recycler takes batteries in and ships them out', async ({ page, logIn }) => {
  const fill = async (label: string, ...values: string[]) => {
    for (const [at, value] of values.entries())
      await top(page).getByLabel(label).nth(at).fill(value)
  }
  // The check starts polling before the click so that a short notice is not missed. It takes the
  // last match because an older notice may still be on the page.
  const submit = (notice: string) =>
    Promise.all([expect(page.getByText(notice).last()).toBeVisible(), button(page, '提交').click()])
  const back = async (title: string) => {
    await page.goBack()
    await expect(top(page).getByRole('heading', { level: 1 })).toHaveText(title)
  }

  await logIn('13800000041')
  await openAddress(page, '/pages/work/index')
  await button(page, '废电池(油)').click()
  await button(page, /入库管理/).click()
  await submit('请输入必填项！')
  await button(page, /^类型/).click()
  await page.getByRole('option', { name: '启动电池' }).click()
  await fill('车牌号', '京B12345')
  await fill('运输员', '高飞')
  await fill('手机号', '13900001234')
  await button(page, '添加项目').click()
  await fill('型号', 'N100', 'N200')
  await fill('价格/元', '8000', '8501')
  await fill('重量/吨', '2', '1.0055')
  await submit('重量最长三位小数！')
  await fill('重量/吨', '2', '1.005')
  // 8501 × 1.005 is exactly 8543.505, so the half cent has to be rounded up. The weight 1.0055
  // before it was refused for its fourth decimal.
  await expect(top(page).getByLabel('总金额/元').last()).toHaveValue('8543.51')
  await submit('提交成功')

  await expect(cards(page).nth(0)).toContainText(/N100.*总金额：\s*16000\.00元/)
  await expect(cards(page).nth(1)).toContainText(/N200.*总金额：\s*8543\.51元/)
  const inCode = /DCRK\d+/.exec(await cards(page).first().innerText())![0]
  await top(page).getByRole('searchbox').fill('京B12345')
  await page.keyboard.press('Enter')
  await expect(cards(page)).toHaveCount(2)
  expect((await exportRows(page)).map((row) => row[5])).toEqual(['16000.00', '8543.51'])
  await back('新增入库')
  await expect(top(page).getByLabel('车牌号')).toHaveValue('京B12345')
  await button(page, '删除').click()
  // A new price alone leaves the item a repeat of the submitted one. Another plate or another
  // weight makes it a new item, and typing the old plate again blocks it once more.
  await fill('价格/元', '8100')
  await expect(button(page, '提交')).toBeDisabled()
  await expect(page.getByText('含有已提交的项目，请勿重复提交')).toBeVisible()
  await fill('车牌号', '京B54321')
  await expect(button(page, '提交')).toBeEnabled()
  await fill('车牌号', '京B12345')
  await expect(button(page, '提交')).toBeDisabled()
  await fill('重量/吨', '3.2')
  await expect(button(page, '提交')).toBeEnabled()
  await back('废电池(油)')

  await button(page, /出库管理/).click()
  await expectNotice(page, '请先选择数据！', () => button(page, /^出库$/).click())
  await cards(page).nth(0).click()
  await cards(page).nth(1).click()
  await expect(top(page)).toContainText('已选2笔总重量3.005吨')
  await button(page, /^出库$/).click()
  await submit('请填写出库去向！')
  await fill('出库去向', '城北冶炼厂')
  // N100 keeps 2 - 0.5 = 1.5 t in stock, too little for the 2 t tried at the end. N200 goes out
  // whole, which is why its card is gone afterwards.
  await fill('出库重量', '0.5', '1.005')
  await fill('出库价格', '8600', '8600')
  await submit('提交成功')

  await expect(cards(page).first()).toContainText(
    new RegExp(`${inCode}.*启动电池.*0\\.5吨.*8600\\.00元`),
  )
  expect((await exportRows(page))[0]).toEqual(expect.arrayContaining([inCode, '4300.00']))
  await back('新增出库')
  await button(page, '删除').first().click()
  await expect(button(page, '提交')).toBeDisabled()
  await back('出库管理')
  await expect(cards(page).first()).toContainText(/N100.*库存重量：\s*1\.5吨/)
  await expect(top(page)).toContainText('已选0笔')
  await expect(top(page).getByText('N200')).toHaveCount(0)

  await cards(page).first().click()
  await button(page, /^出库$/).click()
  await fill('出库去向', '城北冶炼厂')
  await fill('出库重量', '2')
  await fill('出库价格', '8600')
  await submit('N100的出库重量不能大于库存重量')
  await button(page, '删除').click()
  await submit('请先选择数据！')
})
