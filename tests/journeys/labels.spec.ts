import type { PrintedLabel } from '@server/standin/areas/devices'
import { expect, expectNotice, openAddress, test } from './fixtures'

const store = '/pages/system/socialSources/warehouseManagement'

test('the keeper makes a label, prints it, goes on to the next and finds both', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfStorageLabel`)
  await expect(page.getByText('查询结果(23)：')).toBeVisible()
  await page.getByRole('button', { name: '新增标签' }).click()

  await page.getByRole('radio', { name: '废矿物油' }).click()
  await expect(page.getByLabel('顺序码')).toHaveValue('001')
  const code = await page.getByLabel('数字识别码').innerText()
  expect(code).toMatch(/^91110105MA01LYHB5X90021408\d{8}001$/)
  await expect(page.getByLabel('主要成分')).toHaveValue('矿物油、金属屑')
  const preview = page.getByRole('button', { name: '打印预览' })
  await preview.click()
  await expect(page.getByText('请填写废物重量！')).toBeVisible()
  await page.getByLabel('废物重量').fill('186.5')
  const posted = page.waitForRequest('**/figureCodeLabel/add')
  await preview.click()
  // The company's own id, type and remark must not leak into the label.
  const body = (await posted).postDataJSON() as object
  expect(body).toMatchObject({ type: 'ZZRK', remark: '' })
  expect(body).not.toHaveProperty('id')

  const popup = page.getByRole('dialog', { name: '打印预览' })
  await expect(popup.getByRole('region', { name: '标签预览' })).toContainText('186.5KG')
  await popup.getByRole('button', { name: '连接' }).click()
  await popup.getByRole('button', { name: '标签打印机-01' }).click()
  await expect(popup.getByRole('button', { name: '重新连接' })).toBeVisible()
  await popup.getByRole('button', { name: '确认打印' }).click()
  await page.getByRole('button', { name: '继续打印' }).click()
  const { labels } = await desk.get<{ labels: PrintedLabel[] }>('devices')
  expect(labels[0]!.texts).toEqual(expect.arrayContaining([code, '186.5KG']))

  await expect(page.getByLabel('顺序码')).toHaveValue('002')
  await page.getByLabel('废物重量').fill('90')
  await preview.click()
  await expect(popup.getByRole('button', { name: '重新连接' })).toBeVisible()
  await popup.getByRole('button', { name: '确认打印' }).click()
  await page.getByRole('button', { name: '返回列表' }).click()
  await expect(page.getByText('查询结果(25)：')).toBeVisible()
  const [second, first] = [0, 1].map((at) => page.getByRole('listitem').nth(at))
  await expect(second!).toContainText(`${code.slice(0, -3)}002`)
  await expect(first!).toContainText(code)

  // Reprinting a label requires a confirmation.
  await first!.getByRole('button', { name: '打印预览' }).click()
  const question = page.getByRole('alertdialog', { name: '系统提示' })
  await question.getByRole('button', { name: '取消' }).click()
  await expect(popup).toBeHidden()
  await first!.getByRole('heading').click()
  await expect(page.getByText('打印张数')).toHaveCount(1)
})

test('a joint label begins with its category', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/addJointLabel`)
  await expect(page.getByLabel('产生/收集单位')).toHaveValue('绿源环保科技有限公司')
  await page.getByRole('button', { name: /^\*?废物代码/ }).click()
  await expect(page.getByText('请先选择废物类别').first()).toBeVisible()
  await page.getByRole('button', { name: /废物类别/ }).click()
  await page.getByRole('button', { name: 'HW06' }).click()
  await page.getByRole('button', { name: /废物代码/ }).click()
  await page.getByRole('option', { name: '900-404-06' }).click()
  await expect(page.getByLabel('废物俗称')).toHaveValue('废溶剂')
  await expect(page.getByLabel('顺序码')).toHaveValue('001')
  await page.getByRole('button', { name: '选择单位编码' }).click()
  await page.getByRole('searchbox').fill('科达')
  await page.getByRole('searchbox').press('Enter')
  await page.getByRole('button', { name: '科达仪器厂 91110105MA0200001X' }).click()
  await expect(page.getByLabel('联系人', { exact: true })).toHaveValue('周敏')
})

test('a serial that did not load is requested again by the preview', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  const fail = (path: string, times: number) => desk.post('faults', { path, kind: '500', times })
  await fail('getFigureCode?', 1)
  await openAddress(page, `${store}/addSelfLabel`)
  const serial = page.getByLabel('顺序码')
  await expect(page.getByLabel('主要成分')).not.toHaveValue('')
  await expect(serial).toHaveValue('')
  await page.getByLabel('废物重量').fill('18')
  // A guess would be another package's code.
  await serial.fill('9')
  const preview = page.getByRole('button', { name: '打印预览' })
  await expectNotice(page, '顺序码应为001，已更正', () => preview.click())
  const code = await page.getByLabel('数字识别码').innerText()
  await preview.click()
  await expect(page.getByRole('region', { name: '标签预览' })).toContainText(code)
  await page.goBack()

  await fail('getContactsList', 2)
  await page.getByRole('button', { name: '选择单位编码' }).click()
  await page.getByRole('button', { name: '科达仪器厂 91110105MA0200001X' }).click()
  await expect(serial).toHaveValue('001')
  await expect(page.getByLabel('联系人', { exact: true })).toHaveValue('')
  await preview.click()
  await expect(page.getByRole('region', { name: '标签预览' })).toContainText('周敏')
})

test('a correction keeps the kind and the code of a label', async ({ page, logIn }) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfStorageLabel`)
  const oil = page.getByRole('listitem').nth(1)
  // A server need not return the parts of the code.
  await page.route(/figureCodeLabel\/\w*\d+$/, async (route) => {
    const { data } = await (await route.fetch()).json()
    const label = { ...data, licenseNumber: null, serialNumber: null }
    await route.fulfill({ json: { code: 200, data: label } })
  })
  await oil.getByRole('button', { name: '修改' }).click()
  await expect(page.getByRole('radio', { name: '废矿物油' })).toBeChecked()
  const code = await page.getByLabel('数字识别码').innerText()
  await page.getByLabel('废物重量').fill('20.5')
  await page.getByRole('button', { name: '提 交' }).dblclick()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(page.getByText('打印时间')).toBeVisible()
  await expect(page.getByRole('main').getByText(code, { exact: true })).toBeVisible()
  await page.goBack()
  await expect(oil).toContainText('20.5KG')
})

test('a producer finds a batch and prints its label again', async ({ page, logIn, desk }) => {
  await logIn('13800000021')
  await desk.post('faults', { path: 'labelReprint', kind: '500', times: 1 })
  await openAddress(page, '/pages/system/common/work/labelPrinting/index')
  // A failed list must not look like an empty one.
  await expect(page.getByText('查询结果（--）：')).toBeVisible()
  await page.getByRole('button', { name: '重试' }).click()
  const preview = page.getByRole('button', { name: '打印预览' })
  await page.getByRole('searchbox').fill('废活性炭')
  await page.getByRole('button', { name: '查询' }).click()

  const first = page.getByRole('listitem').first()
  const tick = first.getByRole('checkbox')
  await expect(first).toContainText('废活性炭')
  await first.click()
  await expect(tick).toBeChecked()
  await tick.click()
  await expectNotice(page, '请先选中数据！', () => preview.click())
  await tick.click()
  await page.getByRole('listitem').nth(1).getByRole('checkbox').click()
  await expect(tick).not.toBeChecked()
  await preview.click()
  const label = page.getByRole('region', { name: '标签预览' })
  await expect(label).toContainText('宏达精密机械有限公司')
  await expect(label).toContainText('何建平/13800000021')
})
