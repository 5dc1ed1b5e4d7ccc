import { expect, test } from './fixtures'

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

  await open.click()
  await expect(picker).toBeVisible()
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
  const driven = page.getByRole('slider', { name: '回放进度' })
  await expect(driven).toHaveValue('1')
  await page.getByRole('button', { name: '速度 1 倍' }).click()
  await page.getByRole('button', { name: '速度 0.5 倍' }).click()
  await page.getByRole('button', { name: '播放' }).click()
  await expect.poll(async () => Number(await driven.inputValue())).toBeLessThan(0.5)
  await page.getByRole('button', { name: '暂停' }).click()
  await driven.press('End')
  await expect(driven).toHaveValue('1')
})
