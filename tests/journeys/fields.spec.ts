import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

// Tests shared components through their gallery examples.

async function example(page: Page, name: string) {
  await page.goto('/desk/gallery')
  await page.getByRole('link', { name, exact: true }).click()
}
const sheet = (page: Page) => page.getByRole('dialog')

test('a searched sheet keeps its ticks, and a new keyword searches the whole list', async ({
  page,
}) => {
  await example(page, 'keySelect')
  const several = page.getByRole('button', { name: /选多个/ })
  await several.click()
  const search = page.getByRole('searchbox')
  await search.fill('油漆')
  await search.fill('(集团)')
  await page.getByRole('option', { name: '废矿物油（集团）' }).click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect(several).toContainText('900-052-31，900-041-49，900-214-08')

  await several.click()
  await page.getByRole('option', { name: '废铅蓄电池' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(several).toContainText('900-052-31，900-041-49，900-214-08')
})

test('a drawer opens again after every way of closing it', async ({ page }) => {
  await example(page, 'searchDrawer')
  const ways = [
    () => page.getByRole('button', { name: '关闭' }).click(),
    () => page.mouse.click(10, 400),
    () => page.goBack(),
    () => page.keyboard.press('Escape'),
    () => page.getByRole('button', { name: '确定' }).click(),
  ]
  for (const close of ways) {
    await page.getByRole('button', { name: '全部筛选' }).click()
    await expect(sheet(page)).toBeVisible()
    await close()
    await expect(sheet(page)).toBeHidden()
  }
  await expect(page.getByRole('heading', { name: 'searchDrawer' })).toBeVisible()
})

test('back closes the sheet on a drawer, and then the drawer', async ({ page }) => {
  await example(page, 'searchDrawer')
  await page.getByRole('button', { name: '全部筛选' }).click()
  await page.getByRole('button', { name: /状态/ }).click()
  await expect(sheet(page)).toHaveCount(2)
  await page.goBack()
  await expect(sheet(page)).toHaveCount(1)
  await page.goBack()
  await expect(sheet(page)).toHaveCount(0)
  await expect(page.getByRole('heading', { name: 'searchDrawer' })).toBeVisible()
})

test("typing filters a field's options, and leaving it restores the choice", async ({ page }) => {
  await example(page, 'selectSearch')
  const car = page.getByRole('combobox', { name: '车牌号' })
  await car.fill('5D8')
  await expect(page.getByRole('option')).toHaveText(['京C·5D821'])
  await car.fill('沪')
  await expect(page.getByText('未搜索到结果')).toBeVisible()
  await page.getByRole('heading', { name: 'selectSearch' }).click()
  await expect(car).toHaveValue('京A·D5821')
  await car.click()
  await page.getByRole('option', { name: '京B·19X77' }).click()
  await expect(car).toHaveValue('京B·19X77')
  await page.getByRole('button', { name: '清除' }).click()
  await expect(car).toHaveValue('')

  await page.getByRole('combobox').last().click()
  await expect(page.getByRole('option').last()).toBeInViewport()
})

test('a form reports its first error on submit, and an invalid number stays', async ({ page }) => {
  await example(page, 'useFields')
  await page.getByLabel('门店名称').fill('朝阳汽车维修服务部')
  await page.getByLabel('联系电话').fill('13800000001')
  const weight = page.getByLabel('重量')
  await weight.fill('12.345')
  await page.getByLabel('数量').click()
  await expect(weight).toHaveValue('12.345')
  await expect(weight).toHaveAccessibleDescription('重量必须大于0，最大保留2位小数！')

  await weight.evaluate((field: HTMLInputElement) => {
    field.value = '0'
    field.dispatchEvent(new Event('input'))
  })
  await page.getByRole('button', { name: '提交' }).click()
  await expect(weight).toBeFocused()
  await weight.clear()
  await page.keyboard.insertText('12,345,678.95')
  await expect(weight).toHaveValue('12345678.95')
  await page.getByRole('button', { name: '提交' }).click()
  const day = page.getByRole('button', { name: /^出库日期/ })
  await expect(day).toHaveAccessibleDescription('请先填写出库日期!')
  await day.click()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('可以提交')).toBeVisible()
})

test('linked levels end where an entry has no children', async ({ page }) => {
  await example(page, 'LinkedPicker')
  const place = page.getByRole('button', { name: /^贮存设施/ }).first()
  await place.click()
  await page.getByRole('tab', { name: '一号仓库' }).click()
  await page.getByRole('option', { name: '临时堆场' }).click()
  await expect(place).toHaveText('临时堆场')
  await place.click()
  await page.getByRole('option', { name: '一号仓库' }).click()
  await page.getByRole('option', { name: 'A区' }).click()
  await expect(place).toHaveText('一号仓库 / A区')
  await page.getByRole('button', { name: '清除贮存设施' }).first().click()
  await expect(place).toHaveText('请选择贮存设施')
})

test('a permanently denied permission opens the settings, and the same tap then works', async ({
  page,
  desk,
}) => {
  await desk.post('phone', { permissions: { camera: 'forever', location: 'ask' } })
  await example(page, 'authPopup')
  const camera = page.getByRole('button', { name: '相机/摄像头' })
  await camera.click()
  await expect(page.getByText('未授权开启对相机/摄像头权限，立即去设置开启？')).toBeVisible()
  await page.getByRole('button', { name: '去设置' }).click()
  await camera.click()
  await expect(page.getByText('已允许')).toBeVisible()
  await desk.post('phone', { permissions: { location: 'ask' } })
  await page.getByRole('button', { name: '地理位置' }).click()
  await expect(page.getByText('“Tolmara”对地理位置权限申请说明：')).toBeVisible()
  await expect(page.getByText('“Tolmara”对地理位置权限申请说明：')).toBeHidden()
})
