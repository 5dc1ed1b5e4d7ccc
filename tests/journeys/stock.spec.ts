import { expect, expectNotice, openAddress, test } from './fixtures'

const store = '/pages/system/socialSources/warehouseManagement'

test('a corrected stock is booked, logged and counted', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/inventoryCorrection`)
  const oil = page.getByRole('row', { name: /废机油/ })
  await oil.getByRole('textbox').fill('1a2.5')
  await expectNotice(page, '请输入正确的数字！', () =>
    page.getByRole('button', { name: '确认修改' }).click(),
  )
  await oil.getByRole('textbox').fill('12.5')
  await page.getByRole('button', { name: /贮存设施 废电池库A区/ }).click()
  await page.getByRole('option', { name: '废电池库B区' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '确认修改' }).click()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(oil.getByRole('cell').first()).toHaveText('12.5')
  await expect(oil.getByRole('textbox')).toHaveValue('')

  await openAddress(page, `${store}/inventoryCorrectionRecord`)
  const log = page.getByRole('listitem')
  await expect(log).toHaveCount(1)
  await expect(log).toContainText('仓库管理员-李仓修正了库存重量信息')
  await expect(log).toContainText(/废机油.*修正后：\s*12.5吨/s)

  await openAddress(page, `${store}/statisticalChart`)
  await page.getByRole('radio', { name: '废矿物油' }).click()
  await expect(page.getByRole('row', { name: /废机油/ }).last()).toContainText('12.5')
})

test('batteries can be corrected in a warehouse without an oil facility', async ({
  page,
  logIn,
}) => {
  await logIn('13800000004')
  await page.route(/storageFacilities.*FY/, (route) =>
    route.fulfill({ json: { code: 200, data: [] } }),
  )
  await openAddress(page, '/pages/system/socialSources/warehouseManagement/inventoryCorrection')
  await page.getByLabel('动力电池修改重量').fill('1.5')
  await page.getByRole('button', { name: '确认修改' }).click()
  await expect(page.getByRole('cell', { name: '1.5', exact: true })).toBeVisible()

  const next = page.getByLabel('动力电池修改重量')
  await expect(next).toHaveValue('')
  await page.route(/getWasteStockList/, (r) => void setTimeout(() => void r.continue(), 1000))
  await next.fill('2.5')
  const saved = page.waitForResponse(/updateWasteStock/)
  await page.getByRole('button', { name: '确认修改' }).click()
  await saved
  await next.fill('3.5')
  await expect(page.getByRole('cell', { name: '2.5', exact: true })).toBeVisible()
  await expect(next).toHaveValue('3.5')
})

test('warehouse, stock flow and departures are closed to other roles', async ({
  desk,
  request,
}) => {
  const get = async (userName: string, path: string) => {
    const session = await desk.post<{ access_token: string }>('session', { userName })
    const headers = { Authorization: `Bearer ${session.access_token}` }
    return (await request.get(`/prod-api${path}`, { headers })).json()
  }
  const [driver, keeper, salesman, producer] = ['01', '04', '06', '21'].map((n) => `138000000${n}`)
  const { poundId } = (await get(driver!, '/biz/poundList/getPoundList')).rows[0]
  const cases = [
    [keeper, '/biz/outApplyMain/outList'],
    [keeper, '/bizpc/app/carDriver/getWeight'],
    [keeper, '/bizpc/selfReceiptOrder/getCarDriverList'],
    [keeper, '/bizpc/todayQuotation/getNewTodayQuotation?type=DC'],
    [keeper, '/bizpc/stockDetail/queryStockPageList'],
    [keeper, '/biz/figureCodeLabel/list'],
    [driver, `/biz/poundList/${poundId}`],
    [driver, '/biz/carDepartInfo/getCarKilometre?carNumber=京A5D821'],
    [driver, '/biz/driverInfo/getAccompanyingCar'],
  ] as const
  for (const [holder, path] of cases) {
    expect((await get(holder!, path)).code, path).toBe(200)
    for (const other of [salesman, producer]) {
      expect((await get(other!, path)).code, path).not.toBe(200)
    }
  }
})
