import type { Route } from '@playwright/test'
import type { PrintedLabel } from '@server/standin/areas/devices'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { changeReplies, everyTry } from './steps'

const store = '/pages/system/socialSources/warehouseManagement'

test.use({ expectedErrors: ['net::ERR_FAILED'] })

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
  // The server only has to say whose code it is.
  await changeReplies<Record<string, unknown>>(page, /getFigureCodeInfo/, ([found]) => {
    for (const key of Object.keys(found!)) if (key !== 'id') found![key] = null
  })
  await first!.getByRole('button', { name: '打印预览' }).click()
  await question.getByRole('button', { name: '确认' }).click()
  await expect(popup).toContainText('186.5KG')
  await popup.getByRole('button', { name: '关闭' }).click()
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
  // A typed code brings the name and the contact of its unit too.
  await page.getByLabel('单位编码', { exact: true }).fill('91110105MA0110001X')
  await expect(page.getByLabel('产生/收集单位')).toHaveValue(/鑫达电动车行/)
  await expect(page.getByLabel('联系人', { exact: true })).not.toHaveValue('周敏')
  // A unit that the server does not know gets no name, and our contact, like any without one.
  await page.getByLabel('单位编码', { exact: true }).fill('91110105MA9999999X')
  await expect(page.getByLabel('产生/收集单位')).toHaveValue('')
  await expect(page.getByLabel('顺序码')).toHaveValue('001')
  await expect(page.getByLabel('联系人', { exact: true })).toHaveValue('李仓')
})

test('a label has the hazards that are selected, whatever the catalogue calls them', async ({
  page,
  logIn,
}) => {
  await logIn('13800000004')
  await changeReplies<{ featuresName: string }>(page, /Relation\/getWasteCode/, (rows) =>
    rows.forEach((row) => (row.featuresName = '易燃物')),
  )
  await openAddress(page, `${store}/addSelfLabel`)
  await page.getByRole('radio', { name: '废矿物油' }).click()
  await page.getByLabel('废物重量').fill('20')
  const hazards = ['毒性', '易燃'].map((name) => page.getByRole('checkbox', { name }))
  for (const hazard of hazards) await expect(hazard).toBeChecked()
  const preview = page.getByRole('button', { name: '打印预览' })
  const posted = page.waitForRequest('**/figureCodeLabel/add')
  await preview.click()
  const label = { features: 'DX,YR', featuresName: '毒性,易燃' }
  expect((await posted).postDataJSON()).toMatchObject(label)

  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  for (const hazard of hazards) await hazard.click()
  await expectNotice(page, '请选择危险特性！', () => preview.click())
})

/** The fields of a label that are typed or picked, by their names on screen. */
const typedFields = {
  废物重量: 'weight',
  单位编码: 'licenseNumber',
  顺序码: 'serialNumber',
  主要成分: 'mainComponents',
  有害成分: 'harmfulComponents',
  注意事项: 'emergencyMeasureName',
  '产生/收集单位': 'companyName',
  联系人: 'contacts',
  联系方式: 'contactPhone',
  备注: 'remark',
}

for (const [name, requests] of Object.entries({
  addSelfLabel: ['data/type/account_type', 'relation/getWasteType', 'relation/getWasteCode'],
  addJointLabel: [],
})) {
  test(`${name}: what was typed stays, and is stored, whichever request is slow`, async ({
    page,
    logIn,
  }) => {
    test.setTimeout(150_000)
    await logIn('13800000004')
    const top = page.locator('.page-shell:not(.is-beneath)')
    const field = (label: string) => top.getByLabel(label, { exact: true })
    const onScreen = async () => {
      const entries = Object.entries(typedFields).map(async ([label, key]) => [
        key,
        await field(label).inputValue(),
      ])
      const figureCode = await field('数字识别码').innerText()
      return { ...Object.fromEntries(await Promise.all(entries)), figureCode } as object
    }
    const shared = [
      'company/getInfo',
      'getContactsList',
      'getFigureCode\\?',
      'type/(waste|emergency)',
    ]

    for (const [at, path] of [...shared, ...requests].entries()) {
      const slow = new RegExp(path, 'i')
      let release = () => {}
      const gate = new Promise<void>((resolve) => (release = resolve))
      // The picker sends the same request as the page.
      const times = path.endsWith('getWasteCode') ? 1 : undefined
      await page.route(slow, async (route) => (await gate, route.continue()), { times })
      const answered = page.waitForResponse(slow, { timeout: 60_000 })
      await openAddress(page, `${store}/${name}?at=${at}`)

      if (name === 'addJointLabel') {
        await page.getByRole('button', { name: /废物类别/ }).click()
        await page.getByRole('button', { name: 'HW31' }).click()
      }
      await page.getByRole('button', { name: /^\*?废物代码/ }).click()
      await page
        .getByRole(name === 'addJointLabel' ? 'option' : 'button', { name: '384-004-31' })
        .click()
      await page.getByRole('button', { name: '选择单位编码' }).click()
      await page.getByRole('button', { name: '鑫达电动车行' }).click()
      // The suggested number leaves no room for digits that are typed as it arrives.
      if (!path.startsWith('getFigureCode')) await expect(field('顺序码')).not.toHaveValue('')
      const typed = { 废物重量: '12.5', 顺序码: `${at + 1}00`, 联系方式: '13900000000' }
      for (const label of Object.keys(typedFields).filter((one) => !/单位/.test(one)))
        await field(label).fill(typed[label as keyof typeof typed] ?? `填写的${label}`)
      const before = await onScreen()
      expect(before).toMatchObject({
        companyName: expect.stringContaining('鑫达'),
        serialNumber: `${at + 1}00`,
      })

      release()
      await answered
      await page.unroute(slow)
      const posted = page.waitForRequest('**/figureCodeLabel/add')
      await page.getByRole('button', { name: '打印预览' }).click()
      expect((await posted).postDataJSON(), path).toMatchObject({
        ...before,
        wasteCode: '384-004-31',
        wasteName: '铅酸电池拆解废渣',
        companyId: '',
      })
      await expect(page.getByRole('region', { name: '标签预览' })).toContainText('填写的联系人')
      expect(await onScreen(), path).toEqual(before)
      await page.goBack()
      await expect(page.getByRole('dialog')).toBeHidden()
    }
  })
}

test('what did not load is requested again by the preview, and shown before it is printed', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  const fail = (path: string) => desk.post('faults', { path, kind: '500', times: 1 })
  await fail('getFigureCode?')
  await fail('getWasteCode')
  await openAddress(page, `${store}/addSelfLabel`)
  const serial = page.getByLabel('顺序码')
  await page.getByLabel('主要成分').fill('铅膏')
  // The code that is shown brings its texts when it is picked, except what was typed.
  await page.getByRole('button', { name: /^\*?废物代码/ }).click()
  await page.getByRole('dialog').getByRole('button', { name: '900-052-31' }).click()
  await expect(page.getByLabel('有害成分')).not.toHaveValue('')
  await expect(page.getByLabel('主要成分')).toHaveValue('铅膏')
  await expect(serial).toHaveValue('')
  await page.getByLabel('废物重量').fill('18')
  const preview = page.getByRole('button', { name: '打印预览' })
  await expectNotice(page, '标签信息已更新，请核对！', () => preview.click())
  await expect(serial).toHaveValue('001')

  await fail('getContactsList')
  await page.getByRole('button', { name: '选择单位编码' }).click()
  await page.getByRole('button', { name: '科达仪器厂 91110105MA0200001X' }).click()
  const contact = page.getByLabel('联系人', { exact: true })
  await expect(serial).toHaveValue('001')
  await expect(contact).toHaveValue('')
  await expectNotice(page, '标签信息已更新，请核对！', () => preview.click())
  await expect(contact).toHaveValue('周敏')
  const code = await page.getByLabel('数字识别码').innerText()
  await preview.click()
  await expect(page.getByRole('region', { name: '标签预览' })).toContainText(code)
})

test('a label is printed only once it is stored, under a code of its own', async ({
  page,
  logIn,
  desk,
}) => {
  await logIn('13800000004')
  await openAddress(page, `${store}/selfStorageLabel`)
  const preview = page.getByRole('button', { name: '打印预览' }).last()
  const label = page.getByRole('region', { name: '标签预览' })
  const weight = page.getByRole('textbox', { name: '废物重量' })
  const open = async (kilograms: string) => {
    await openAddress(page, `${store}/addSelfLabel?for=${kilograms}`)
    await expect(page.getByRole('textbox', { name: '顺序码' })).toHaveValue('001')
    await weight.fill(kilograms)
  }
  await open('17')
  await open('18')

  // The label arrives, but its reply is lost.
  const lose = (route: Route) => route.fetch().then(() => route.abort())
  await page.route('**/figureCodeLabel/add', lose, everyTry)
  await expectNotice(page, '服务器开小差啦', () => preview.click())
  await expect(label).toBeHidden()
  // Its correction is lost on the way.
  await weight.fill('18.5')
  await page.route('**/figureCodeLabel/add', (route) => route.abort(), everyTry)
  await expectNotice(page, '服务器开小差啦', () => preview.click())
  await preview.click()
  await expect(label).toBeVisible()
  await page.goBack()
  await expect(label).toBeHidden()
  await page.goBack()
  await expect(weight).toHaveValue('17')

  // The serial has been used since this label was begun.
  await desk.post('faults', { path: 'getFigureCode?', kind: '500', times: 1 })
  await expectNotice(page, '顺序码001已被使用，已更正为002', () => preview.click())
  await preview.click()
  await expect(label).toContainText(/002产生/)
  await page.goBack()
  await expect(label).toBeHidden()
  await page.getByRole('textbox', { name: '顺序码' }).fill('1')
  await expectNotice(page, '顺序码001已被使用，已更正为003', () => preview.click())

  // The list is older than a correction of the code.
  await page.route(/figureCodeLabel\/list/, async (route) => {
    const reply = await (await route.fetch()).json()
    reply.rows[0].figureCode = reply.rows[0].figureCode.replace(/002$/, '009')
    await route.fulfill({ json: reply })
  })
  await page.goBack()
  await expect(page.getByText('查询结果(25)：')).toBeVisible()
  await expect(page.getByRole('listitem').first()).toContainText(/009产生/)
  await page.getByRole('listitem').first().getByRole('button', { name: '打印预览' }).click()
  await expect(label).toContainText(/002产生/)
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
  // Only the catalogue has the waste code, under its other name.
  await changeReplies<object>(page, /waste\/list/, (rows) =>
    rows.forEach((row) => Object.assign(row, { code: null })),
  )
  await openAddress(page, '/pages/system/common/work/labelPrinting/index')
  // A failed list must not look like an empty one.
  await expect(page.getByText('查询结果（--）：')).toBeVisible()
  await page.getByRole('button', { name: '重试' }).click()
  const preview = page.getByRole('button', { name: '打印预览' })
  await changeReplies<object>(page, /labelReprint/, (rows) =>
    rows.forEach((row) => Object.assign(row, { wasteCode: null })),
  )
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
  await expect(label).toContainText(/废物代码：\d{3}-\d{3}-\d{2}/)
})
