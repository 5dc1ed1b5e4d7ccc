import { expect, test } from './fixtures'

test('a manager ticks rows and reads their sum, and edits a price that others depend on', async ({
  page,
}) => {
  await page.goto('/desk/gallery#/customTable')
  const all = page.getByRole('checkbox', { name: '全选' })
  const row = (number: number) => page.getByRole('checkbox', { name: `选择第${number}行` })
  for (const number of [1, 2, 3]) await row(number).click()
  await expect(all).toBeChecked()
  await expect(page.getByText('已选 3 行，23.75 吨')).toBeVisible()
  await row(2).click()
  await expect(all).not.toBeChecked()
  await expect(page.getByText('已选 2 行，15.75 吨')).toBeVisible()

  await page.goto('/desk/gallery#/fixedTable')
  const price = page.getByRole('textbox', { name: '动力电池终端报价' })
  await price.clear()
  await price.pressSequentially('99a00.5')
  await expect(price).toHaveAttribute('aria-invalid', 'true')
  await price.fill('9900.5')
  const preview = page.getByRole('table').last().getByRole('row', { name: '动力电池' })
  await expect(preview).toHaveText(/9900.5\s*0.97\s*9603.49\s*9323.78/)
})
