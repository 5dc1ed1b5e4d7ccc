import { expect, expectNotice, openAddress, test } from './fixtures'
import { testOverLine } from './line'

const problems = '/pages/system/socialSources/common/problemRecoder'
const photo = 'public/static/images/common/nodata.png'

test('a problem is reported, corrected and answered', async ({ page, logIn, desk }) => {
  await logIn('13800000001')
  await openAddress(page, `${problems}/problemFeedback`)
  await page.getByRole('button', { name: '新增问题反馈' }).click()
  const submit = page.getByRole('button', { name: '提交' })
  await expectNotice(page, '请选择反馈类型', () => submit.click())
  await page.getByRole('button', { name: '反馈类型' }).click()
  await page.getByRole('option', { name: '系统问题' }).click()
  await page.getByLabel('问题描述').fill('A&B #5% 打不开')
  await page.getByRole('button', { name: '紧急程度' }).click()
  await page.getByRole('option', { name: '非常紧急' }).click()

  // The report waits for its picture.
  await desk.post('faults', { path: '/system/oss/upload', kind: 'slow', ms: 1500, times: 1 })
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加照片' }).click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles(photo)
  await expect(page.getByRole('button', { name: '查看照片1' })).toBeVisible()
  await page.route(/feedbackCenter$/, async (route) => {
    await route.fetch()
    await route.fulfill({ json: { code: 200, msg: '操作成功' } })
  })
  await submit.dblclick()

  const first = page.getByRole('listitem').first()
  await expect(first).toContainText('A&B #5% 打不开')
  await first.getByRole('button', { name: '修改' }).click()
  await expect(page.getByRole('button', { name: '查看照片1' })).toBeVisible()
  await page.getByLabel('问题描述').fill('订单打不开')
  await submit.click()
  await expect(first).toContainText('订单打不开')
  await expect(page.getByText('A&B #5% 打不开')).toBeHidden()

  await logIn('13800000008')
  await openAddress(page, `${problems}/problemHandling`)
  await page.getByRole('searchbox').fill('王志强')
  await page.getByRole('searchbox').press('Enter')
  await page.getByRole('tab', { name: '已发起' }).click()
  await expect(first).toContainText('订单打不开')
  await first.getByRole('button', { name: '立即处理' }).click()
  const dialog = page.getByRole('dialog', { name: '请填写处理结果' })
  const confirm = dialog.getByRole('button', { name: '确定' })
  await expectNotice(page, '请填写处理结果！', () => confirm.click())
  await dialog.getByLabel('处理结果').fill('已修复')
  await dialog.getByRole('button', { name: '取消' }).click()
  // The typed text must not appear under another problem.
  await page.getByRole('button', { name: '立即处理' }).nth(1).click()
  await expect(dialog.getByLabel('处理结果')).toHaveValue('')
  await dialog.getByRole('button', { name: '取消' }).click()
  await first.getByRole('button', { name: '立即处理' }).click()
  await expectNotice(page, '提交成功', () => confirm.click())
  await expect(page.getByRole('searchbox')).toHaveValue('')
  await page.getByRole('tab', { name: '已处理' }).click()
  await expect(first).toContainText('处理结果已修复')
})

for (const how of ['reset', 'close'] as const) {
  testOverLine(
    `a picture and a problem arrive once on a line that gets ${how}`,
    async ({ page, logIn, line }) => {
      await logIn('13800000001')
      await openAddress(page, `${problems}/problemFeedback`)
      const rows = page.getByRole('listitem')
      await expect(rows.first()).toBeVisible()
      const before = await rows.count()
      await page.getByRole('button', { name: '新增问题反馈' }).click()
      await page.getByRole('button', { name: '反馈类型' }).click()
      await page.getByRole('option', { name: '系统问题' }).click()
      await page.getByLabel('问题描述').fill('地磅读数不变')
      await page.getByRole('button', { name: '紧急程度' }).click()
      await page.getByRole('option', { name: '非常紧急' }).click()

      line.loseReply('/oss/upload', how)
      const uploading = page.waitForResponse(/oss\/upload/)
      const choosing = page.waitForEvent('filechooser')
      await page.getByRole('button', { name: '添加照片' }).click()
      await page.getByRole('button', { name: '从相册选择' }).click()
      await (await choosing).setFiles(photo)
      // The second copy of a file gets a number.
      expect(await (await uploading).json()).toMatchObject({ data: { fileName: 'nodata.png' } })
      expect(line.sent('/oss/upload')).toBe(2)

      line.loseReply('/feedbackCenter ', how)
      await page.getByRole('button', { name: '提交' }).click()
      await expect(rows.first()).toContainText('地磅读数不变')
      await expect(rows).toHaveCount(before + 1)
      expect(line.sent('/feedbackCenter ')).toBe(2)
    },
  )
}
