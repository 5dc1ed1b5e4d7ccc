import { type Desk, expect, test } from './fixtures'

const phoneLog = async (desk: Desk) => {
  const reply = await fetch(`${desk.origin}/desk/phone`)
  return ((await reply.json()) as { log: { value: string }[] }).log.map((entry) => entry.value)
}

test('an export is saved once; a server error is shown and saves nothing', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000001')
  await page.goto('/desk/gallery#/downLoadFile')
  const saved = page.waitForEvent('download')
  await page.getByRole('button', { name: '导出' }).dblclick()
  const dialog = page.getByRole('alertdialog', { name: '文件已保存，保存目录为：' })
  await expect(dialog).toContainText('/收转运/周经营报表.xlsx')
  expect((await saved).suggestedFilename()).toBe('周经营报表.xlsx')
  // A browser cannot show a workbook, and would save it again.
  await expect(dialog.getByRole('button')).toHaveText(['关闭'])
  await dialog.getByRole('button').click()
  expect(await phoneLog(desk)).toHaveLength(1)

  await desk.post('faults', { path: 'exportBusinessReport', kind: '500', msg: '没有可导出的数据' })
  await page.getByRole('button', { name: '导出' }).click()
  await expect(page.getByText('没有可导出的数据')).toBeVisible()
  await expect(page.getByText('正在下载')).toBeHidden()
  await expect(dialog).toBeHidden()
  expect(await phoneLog(desk)).toHaveLength(1)
})

test('weights add up exactly as they are ticked', async ({ page }) => {
  await page.goto('/desk/gallery#/useSelection')
  const [first, second] = [page.getByLabel('选择第1行'), page.getByLabel('选择第2行')]
  const sum = page.getByRole('status')
  await first.check()
  await second.check()
  await expect(sum).toHaveText('合计 0.3 吨（0.30）')
  await second.uncheck()
  await expect(sum).toHaveText('合计 0.1 吨（0.10）')
  await first.uncheck()
  await expect(sum).toHaveText('合计 0 吨（0.00）')
})

test('the phone reports its position and opens a place in a map app', async ({ page, desk }) => {
  await page.goto('/desk/gallery#/locate')
  await fetch(`${desk.origin}/desk/phone`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ permissions: { location: 'forever' } }),
  })
  await page.getByRole('button', { name: '定位' }).click()
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('为了您更好的体验App功能，需要获取位置信息')
  await dialog.getByRole('button', { name: '设置' }).click()
  await expect(page.getByText('朝阳汽车维修服务部')).toContainText('1.06 公里')

  await page.getByRole('button', { name: '导航' }).click()
  await page.getByRole('button', { name: '高德地图' }).click()
  await expect
    .poll(() => phoneLog(desk))
    .toContainEqual(expect.stringContaining('A%26B%E6%B1%BD%E4%BF%AE%205%23&lat=39.93'))
})

test('a web page opens inside the app, and back navigates its history first', async ({ page }) => {
  await page.goto('/desk/gallery#/WebFrame')
  await expect(page.getByText('打开 固废管理系统')).toBeVisible()
  await page.getByRole('button', { name: '在应用内打开网页' }).click()
  const title = page.getByRole('heading', { name: /服务商城/ })
  await expect(title).toHaveText('服务商城')
  await page.frameLocator('iframe').first().getByRole('link', { name: '查看详情' }).click()
  await expect(title).toHaveText('服务商城 · 详情')
  await page.getByRole('button', { name: '返回' }).click()
  await expect(title).toHaveText('服务商城')
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('heading', { name: 'WebFrame' })).toBeVisible()
})

test.describe('server HTML', () => {
  // The browser logs the scripts that it blocks while the HTML is parsed.
  test.use({ expectedErrors: ['Executing inline event handler'] })

  test('keeps its formatting and loses its scripts', async ({ page }) => {
    await page.goto('/desk/gallery#/RichText')
    await expect(page.getByRole('heading', { name: '一、用户须知' })).toBeVisible()
    await expect(page.getByText('不可点')).not.toHaveAttribute('href')
    await expect(page).not.toHaveTitle('unsafe')
    await page.getByRole('link', { name: '备案信息' }).click()
    await expect(page.getByRole('heading', { name: 'ICP备案信息' }).first()).toBeVisible()
  })
})
