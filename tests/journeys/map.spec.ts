import { expect, openAddress, test } from './fixtures'
import { button } from './steps'

test.use({ expectedErrors: ['502 (Bad Gateway)'] })

test('a place is found by search, or by moving the map under the pin', async ({ page, desk }) => {
  await page.goto('/desk/gallery')
  await page.getByRole('link', { name: 'choosePlace' }).click()
  const open = page.getByRole('button', { name: '从已知位置选择' })
  const picker = page.getByRole('dialog', { name: '选择位置' })
  const confirm = picker.getByRole('button', { name: '确定' })

  await desk.post('faults', { path: '/v3/geocode/regeo', kind: 'http500', times: 1 })
  await open.click()
  await expect(picker.getByText('地址获取失败')).toBeVisible()
  await expect(confirm).toBeDisabled()
  await picker.getByRole('button', { name: '重试' }).click()
  await expect(picker.getByText('北京市丰台区')).toBeVisible()

  await picker.getByRole('button', { name: '我的位置' }).click()
  await expect(picker.getByText('北京市朝阳区')).toBeVisible()

  await picker.getByRole('searchbox').fill('A&B')
  await picker.getByRole('searchbox').press('Enter')
  await picker.getByRole('button', { name: '飞驰车业A&B店' }).click()
  await confirm.click()
  await expect(picker).toBeHidden()
  await expect(page.getByText('飞驰车业A&B店')).toBeVisible()

  // The address of the first position arrives after the choice.
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  await page.route(/geocode\/regeo/, (route) => void held.then(() => route.continue()))
  await open.click()
  await picker.getByRole('searchbox').fill('A&B')
  await picker.getByRole('searchbox').press('Enter')
  await picker.getByRole('button', { name: '飞驰车业A&B店' }).click()
  const late = page.waitForResponse(/geocode\/regeo/)
  release()
  await late
  await expect(picker.getByText('飞驰车业A&B店')).toBeVisible()
  await page.goBack()
  await expect(picker).toBeHidden()
  await expect(open).toBeVisible()
})

test('a vehicle on the map shows its details and replays its track', async ({ page }) => {
  await page.goto('/desk/gallery#/MapView')
  await page.getByRole('button', { name: '京A5D822' }).click()
  await expect(page.getByText('刘建军')).toBeVisible()

  await page.getByRole('tab', { name: '无轨迹' }).click()
  await expect(page.getByText('暂无车辆轨迹')).toBeVisible()

  await page.goto('/desk/gallery#/TrackReplay')
  // The vehicle starts in the west and stops at the eastern end of the track.
  const vehicle = page.getByRole('button', { name: '车辆', exact: true })
  await expect.poll(async () => (await vehicle.boundingBox())?.x).toBeGreaterThan(250)
  await expect(page.locator('.map-line.is-theme')).toBeVisible()
})

test('a track stays fitted when its panel takes room, until the user zooms', async ({
  page,
  logIn,
}) => {
  await logIn('13800000033')
  const tracksList = [39.8, 39.95].map((latitude) => ({ longitude: 116.4, latitude }))
  await page.route(/getInfoByCode/, async (route) => {
    await page.locator('.leaflet-container').waitFor({ state: 'attached' })
    await route.fulfill({ json: { code: 200, data: { ysCode: 'YS1', status: 'YS', tracksList } } })
  })
  await openAddress(
    page,
    '/pages/system/common/work/transferInformation/trajectoryDetails?ysCode=YS1',
  )
  const ends = [button(page, '起点'), button(page, '车辆')]
  for (const end of ends) await expect(end).toBeInViewport({ ratio: 1 })

  const length = async () => (await page.locator('.map-line').boundingBox())!.height
  const fitted = await length()
  await button(page, '缩小').click()
  await expect.poll(length).toBeLessThan(fitted * 0.6)
  await button(page, '收起详情').click()
  await button(page, '展开详情').click()
  expect(await length()).toBeLessThan(fitted * 0.6)
})
