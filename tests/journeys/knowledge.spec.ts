import { expect, openAddress, test } from './fixtures'

const knowledge = '/pages/system/common/work/knowledgeBase'

test('a policy is found in the tree and opened', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${knowledge}/standardPolicies/index`)
  await page.getByRole('button', { name: '展开法律法规' }).click()
  await page.getByRole('button', { name: '展开地方规定' }).click()
  await page.getByRole('button', { name: '机动车维修行业危险废物管理指南' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.getByRole('button', { name: '固体废物污染环境防治法' }).click()
  const text = page.getByRole('dialog', { name: '固体废物污染环境防治法' })
  await expect(text).toContainText('识别标志')
  await text.getByRole('button', { name: '关闭' }).click()
  await page.getByRole('button', { name: '收起法律法规' }).click()
  await expect(page.getByText('地方规定')).toBeHidden()
})

test('the waste list is narrowed by category and industry', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${knowledge}/wasteNameList/index`)
  await expect(page.getByRole('cell', { name: '废酸' })).toBeVisible()
  await page.getByRole('button', { name: '废物类别' }).click()
  await page.getByRole('option', { name: 'HW31' }).click()
  await expect(page.getByRole('row')).toHaveCount(3)
  await page.getByRole('button', { name: '行业来源' }).click()
  await page.getByRole('option', { name: '电池制造' }).click()
  await expect(page.getByRole('row')).toHaveCount(2)
  await page.getByRole('button', { name: '清除废物类别' }).click()
  await expect(page.getByRole('cell', { name: '384-004-31' })).toBeVisible()
})

test('the quick search shows each waste that it finds', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${knowledge}/wasteQuickSearch/index`)
  const field = page.getByRole('searchbox')
  await field.fill('油')
  await page.getByRole('radio', { name: '废液压油' }).click()
  await expect(page.getByText('900-218-08')).toBeVisible()
  await field.fill('废')
  await expect(page.getByRole('radio').first()).toBeChecked()
  await field.fill('')
  await expect(page.getByRole('radio')).toHaveCount(0)
})
