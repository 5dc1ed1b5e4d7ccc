import { expect, openAddress, test } from './fixtures'

type Codes = { kind: string; list: { code: string }[] }[]

test('a package is traced by its scanned label, then another from the list', async ({
  page,
  logIn,
  desk,
}) => {
  const labels = (await desk.get<Codes>('codes')).find(({ kind }) => kind === '产废标签')!
  const code = labels.list[0]!.code
  await logIn('13800000021')
  await openAddress(page, '/pages/system/common/work/wasteTraceability/index')
  await desk.post('phone', { codes: [code] })
  await page.getByRole('button', { name: '扫一扫' }).click()
  const traced = page.getByRole('definition')
  await expect(traced.getByText(code)).toBeVisible()
  await expect(page.getByRole('listitem')).toHaveCount(16)
  await expect(page.locator('[aria-current=step]')).toContainText('派车信息 安顺')

  await page.getByRole('button', { name: '数字识别码' }).click()
  const other = page.getByRole('option').nth(3)
  const otherCode = await other.innerText()
  await desk.post('faults', { path: 'getTraceabilityInfo', kind: '500', times: 1 })
  await other.click()
  await expect(traced.getByText(code)).toBeHidden()
  await page.getByRole('button', { name: '重试' }).click()
  await expect(traced.getByText(otherCode)).toBeVisible()
})
