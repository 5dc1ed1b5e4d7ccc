/*
 * Two inspection journeys for drivers: one pages and filters the log of past checks, the other
 * submits an incomplete form. Both rely on locators that are evaluated afresh, so the same
 * constant describes the list or question before and after each change.
 */
import { expect, openAddress, test } from './fixtures'

test('a driver reviews past inspections', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, '/pages/system/socialSources/common/startInspect')
  await page.getByRole('button', { name: '检查日志' }).click()
  const checks = page.getByRole('listitem')
  await expect(checks).toHaveCount(10)
  await checks.last().scrollIntoViewIfNeeded()
  // Scrolling to the tenth entry loads the rest, which makes 14.
  await expect(checks).toHaveCount(14)

  await page.getByRole('button', { name: '检查日期' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('暂无数据')).toBeVisible()
  await page.getByRole('button', { name: '清除检查日期' }).click()
  // Clearing the date starts again from the first page, hence 10 entries and not 14.
  await expect(checks).toHaveCount(10)

  await checks.filter({ hasText: '异常' }).click()
  await expect(page.getByText('12592km')).toBeVisible()
  await expect(page.getByText('右后轮磨损严重')).toBeVisible()
})

test('a refused inspection leads to the first open question', async ({ page, logIn }) => {
  await logIn('13800000033')
  await openAddress(page, '/pages/system/driver/startInspect')
  await page.getByLabel('请填写出发里程数').fill('100')
  await page.getByRole('button', { name: '确认提交' }).click()
  const question = page.getByRole('radiogroup').first()
  const yes = question.getByRole('radio', { name: '是' })
  // Focus and the error mark must both be on the first question, and answering it must remove the
  // mark.
  await expect(yes).toBeFocused()
  await expect(question).toHaveClass(/has-error/)
  await yes.click()
  await expect(question).not.toHaveClass(/has-error/)
})
