import { expect, expectNotice, openAddress, test } from './fixtures'

const reports = '/pages/system/common/work/detectionManagement'
const photos = [
  'public/static/images/common/nodata.png',
  'public/static/images/common/dayinchenggong.png',
]

test('lab report photos are attached to the selected batch', async ({ page, logIn, desk }) => {
  await logIn('13800000021')
  await openAddress(page, `${reports}/detectionReport/index`)
  await expect(page.getByText('列表（12）')).toBeVisible()
  await page.getByRole('button', { name: '拍照上传' }).click()
  const popup = page.getByRole('dialog', { name: '拍照上传' })
  const choose = popup.getByRole('button', { name: '选择图片' })
  await choose.click()
  await expect(popup.getByText('请先选择化验单类型！')).toBeVisible()
  await popup.getByRole('button', { name: /^化验单类型/ }).click()
  await page.getByRole('option', { name: '出厂检测' }).click()
  await choose.click()
  await expect(popup.getByText('产生批次编码不能为空！')).toBeVisible()

  const code = popup.getByLabel('产生批次编码')
  const waste = popup.getByRole('button', { name: /^废物名称/ })
  await code.fill('CF2026')
  await popup.getByRole('button', { name: /^CF/ }).first().click()
  await expect(waste).toBeDisabled()
  // Changing the code drops the batch.
  const found = await code.inputValue()
  await code.fill(`${found}0`)
  await expect(waste).toBeEnabled()
  await expect(waste).toContainText('请选择')
  await code.fill(found)
  await popup.getByRole('button', { name: found }).click()

  // One upload fails and is retried.
  await desk.post('faults', { path: '/system/oss/upload', kind: '500', times: 1 })
  const choosing = page.waitForEvent('filechooser')
  await choose.click()
  await page.getByRole('button', { name: '从相册选择' }).click()
  await (await choosing).setFiles(photos)
  await page.getByRole('button', { name: '重新上传' }).click()
  await expect(popup).toBeHidden()
  await expect(page.getByText('列表（13）')).toBeVisible()
  const first = page.getByRole('listitem').first()
  await expect(first).toContainText(found)
  await expect(first).toContainText('出厂检测')
  await first.getByRole('button', { name: 'dayinchenggong' }).click()
  await expect(page.getByText('2 / 2')).toBeVisible()
  await page.goBack()

  await first.getByRole('button', { name: '删除' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('列表（12）')).toBeVisible()
})

test('a lab report is typed, and corrected until it is confirmed', async ({ page, logIn }) => {
  await logIn('13800000021')
  await openAddress(page, `${reports}/detectionReport/index`)
  await page.getByRole('button', { name: '手动添加' }).click()
  const submit = page.getByRole('button', { name: '提交' })
  await submit.click()
  await expect(page.getByText('化验单类型不能为空！').first()).toBeVisible()
  await page.getByRole('button', { name: /^化验单类型/ }).click()
  await page.getByRole('option', { name: '入厂检测' }).click()
  await expectNotice(page, '废物重量不能为空！', () => submit.click())
  const weight = page.getByLabel('废物重量/吨')
  await weight.fill('1.2345')
  await weight.blur()
  await expect(page.getByText('废物重量最长三位小数！').first()).toBeVisible()
  await expect(weight).toHaveValue('1.2345')
  await page.getByLabel('产生批次编码').fill('CF')
  await page
    .getByRole('button', { name: /^CF.*吨$/ })
    .first()
    .click()
  await expect(weight).toBeDisabled()
  await expect(weight).not.toHaveValue('')

  await page.getByLabel('测试项目').fill('pH值')
  const addLine = page.getByRole('button', { name: '添加行' })
  await addLine.click()
  await expect(page.getByLabel('测试项目').nth(1)).toBeInViewport()
  await addLine.click()
  await page.getByLabel('测试项目').nth(1).fill('铅')
  await page.getByLabel('测试项目').nth(2).fill('镉')
  await page.getByRole('button', { name: '删除' }).first().dblclick()
  await expect(page.getByText('合计2项')).toBeVisible()
  await submit.dblclick()

  await expect(page.getByText('列表（13）')).toBeVisible()
  const first = page.getByRole('listitem').first()
  await first.getByRole('button', { name: '修改' }).click()
  await expect(page.getByLabel('测试项目').nth(1)).toHaveValue('镉')
  const code = page.getByLabel('产生批次编码')
  const [storedCode, storedWeight] = [await code.inputValue(), await weight.inputValue()]
  await code.fill(storedCode.slice(0, -1))
  await expect(weight).toHaveValue('')
  await code.fill(storedCode)
  await expect(weight).toHaveValue(storedWeight)
  await page.getByLabel('测试结果').first().fill('A&B #5%')
  await submit.click()
  await first.getByRole('button', { name: '查看' }).click()
  await expect(page.getByText('A&B #5%')).toBeVisible()
  await expect(submit).toBeHidden()
})

test('an environment report is uploaded as a document or typed in', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openAddress(page, `${reports}/environmentReport/index`)
  await expect(page.getByText('列表（11）')).toBeVisible()
  const first = page.getByRole('listitem').first()
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '附件上传' }).click()
  const buffer = Buffer.from('%PDF-1.4')
  await (await choosing).setFiles({ name: '水,气.pdf', mimeType: 'application/pdf', buffer })
  const file = first.getByRole('button', { name: '水，气.pdf' })
  const saving = page.waitForEvent('download')
  await expectNotice(page, '下载成功！', () => file.click())
  expect((await saving).suggestedFilename()).toBe('水，气.pdf')

  await page.getByRole('button', { name: '手动添加' }).click()
  await page.getByLabel('分析单编码').fill('FX-1')
  await page.getByRole('button', { name: /^采样日期/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await expect(page.getByText('列表（13）')).toBeVisible()
  await expect(first).toContainText('FX-1')
})

test('a report that may be stored is looked for, not offered again', async ({ page, logIn }) => {
  await logIn('13800000041')
  await openAddress(page, `${reports}/environmentReport/index`)
  await page.route('**/fileAdd', async (route) =>
    route.fulfill({ response: await route.fetch(), json: { code: 504 } }),
  )
  const choosing = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '附件上传' }).click()
  const buffer = Buffer.from('%PDF-1.4')
  await (await choosing).setFiles({ name: '水.pdf', mimeType: 'application/pdf', buffer })
  const dialog = page.getByRole('alertdialog')
  await expect(dialog).toContainText('可能已经保存')
  await expect(page.getByText('列表（12）')).toBeVisible()
  await dialog.getByRole('button').click()
  await expect(dialog).toBeHidden()
})

test('a chooser and a PDF wait for a new tap when the last one is too old', async ({
  page,
  logIn,
  desk,
}) => {
  // Playwright's own checks count as taps, so nothing is checked while the browser forgets one.
  const forget = () => page.waitForTimeout(7500)
  const dialog = page.getByRole('alertdialog')
  await logIn('13800000041')
  await openAddress(page, `${reports}/environmentReport/index`)
  await desk.post('phone', { permissions: { storage: 'ask' }, answerMs: 6000 })
  const upload = page.getByRole('button', { name: '附件上传' })
  await upload.click()
  await forget()
  await expect(dialog).toContainText('请点击“选择文件”继续')
  await dialog.getByRole('button', { name: '取消' }).click()
  await Promise.all([page.waitForEvent('filechooser'), upload.click()])

  await page.evaluate(() => Object.defineProperty(navigator, 'pdfViewerEnabled', { value: true }))
  await page.route(/file-server/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 5000))
    await route.continue()
  })
  await page.getByRole('button', { name: /pdf$/ }).first().click()
  await forget()
  const open = dialog.getByRole('button', { name: '打开文件' })
  await Promise.all([page.waitForEvent('popup'), open.click()])
})
