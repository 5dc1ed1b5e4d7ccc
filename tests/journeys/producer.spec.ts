import type { Page } from '@playwright/test'
import { expect, openAddress, test } from './fixtures'

const work = '/pages/system/waste/work'

async function choose(page: Page, field: string, option: string): Promise<void> {
  await page.getByRole('button', { name: new RegExp(`^${field}`) }).click()
  await page.getByRole('option', { name: option }).click()
}

test('a batch is registered, corrected and read again', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${work}/putWarehouseInfo/index`)
  const save = page.getByRole('button', { name: '确认登记' })
  await save.click()
  await expect(page.getByText('请先填写【产生日期】！').first()).toBeVisible()
  await page.getByRole('button', { name: /^产生日期/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await choose(page, '危废去向', '危废入仓')
  await choose(page, '材质', '金属')
  await choose(page, '包装', '铁桶')
  await choose(page, '容积', '200升')
  await save.click()
  await expect(page.getByText('请先填写【危废名称】！').first()).toBeVisible()
  await choose(page, '废物名称', '废乳化液')
  await expect(page.getByText('HW09')).toBeVisible()
  await expect(page.getByText(/^BZ90000709/)).toBeVisible()

  const weight = page.getByLabel('危废重量')
  await weight.fill('1.1234567')
  await weight.blur()
  await expect(weight).toHaveValue('')
  await weight.fill('1.123456')
  await page.getByLabel('容器/包装数量').fill('2')
  const isTested = page.getByRole('switch', { name: '是否化验' })
  await isTested.click()
  await save.dblclick()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()

  const first = page.getByRole('listitem').first()
  await expect(first).toContainText('待入库')
  await first.getByRole('button', { name: '修改' }).click()
  await expect(weight).toHaveValue('1.123456')
  await weight.fill('0.9')
  await expect(isTested).toBeChecked()
  await isTested.click()
  await save.click()
  await expect(page.getByText('废物列表（')).toBeVisible()
  await first.getByRole('button', { name: '查看' }).click()
  await expect(page.getByText('0.9吨')).toBeVisible()
  await expect(page.getByText('危废入仓')).toBeVisible()
  await expect(save).toBeHidden()
  await page.goBack()
  await expect(page.getByRole('listitem').nth(1)).toContainText('废乳化液')
})
