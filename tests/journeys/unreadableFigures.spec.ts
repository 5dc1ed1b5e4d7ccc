import type { Page } from '@playwright/test'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { button, choose, openTile, top } from './steps'

/** Replaces these fields, at any depth, in the replies to `url`. */
const serve = (page: Page, url: RegExp, fields: Record<string, (value: unknown) => unknown>) =>
  page.route(url, async (route) => {
    const reply = await route.fetch()
    const json: unknown = JSON.parse(await reply.text(), (name, value: unknown) =>
      fields[name] ? fields[name](value) : value,
    )
    await route.fulfill({ json })
  })

test('a quotation with a comma stops the publication, even on an unopened unit', async ({
  page,
  logIn,
}) => {
  await logIn('13800000007')
  await serve(page, /TerminalQuotation\/getCurrentTodayQuotation/, {
    invoiceThree: (price) => (Number(price) === 9980 ? '9,980' : price),
  })
  await openTile(page, '一键发布报价')
  await button(page, '下一步').click()
  await expectNotice(page, '【动力电池】终端报价“9,980”不是有效数字', () =>
    button(page, '预览').click(),
  )

  const price = page.getByLabel('动力电池终端报价')
  await expect(price).toBeFocused()
  await price.fill('9980')
  await button(page, '下一步').click()
  await button(page, '预览').click()
  await expect(button(page, '提交审批')).toBeVisible()
})

for (const price of ['面议', '0.00']) {
  test(`nothing is received at a quotation of ${price}`, async ({ page, logIn }) => {
    await logIn('13800000004')
    await serve(page, /getNewTodayQuotation/, { noTaxPrice: () => price })
    await openTile(page, '自主入库')
    await button(page, '新增入库单').click()
    await page.getByRole('button', { name: /车牌号 请选择/ }).click()
    await page.getByRole('button', { name: /^京A7K306/ }).click()
    await page.getByRole('button', { name: /贮存设施/ }).click()
    await page.getByRole('option').first().click()
    await choose(page, '货物来源', '社会源')
    await page.getByLabel('毛重').fill('1000')
    await page.getByLabel('皮重').fill('200')
    await page.getByRole('checkbox', { name: '动力电池' }).click()
    await top(page).getByRole('textbox', { name: '实际接收重量' }).fill('800')
    await expectNotice(page, '当前【动力电池】未维护入库价', () => button(page, '提交').click())
  })
}

test('a counted battery needs its catalogue weight, and its rating when priced by ampere', async ({
  page,
  desk,
  logIn,
}) => {
  await logIn('13800000001')
  await desk.post('driver/ready', { userName: '13800000001' })
  const data = [
    { ampereNum: 20, weight: null },
    { ampereNum: '32AH', weight: '9.00' },
    { ampereNum: '60', weight: 16 },
  ]
  await page.route(/prod-api.*variety=/, (route) => route.fulfill({ json: { code: 200, data } }))
  await openAddress(page, '/pages/system/socialSources/driver/batteryRegise')
  await button(page, '动力电池').click()
  const editor = page.getByRole('dialog')
  await editor.getByRole('radio', { name: '按安数' }).click()
  for (const [rating, message] of [
    ['20', '没有有效的单个重量'],
    ['32AH', '没有有效的安数'],
  ]) {
    const count = editor.getByLabel(`${rating}安数量`)
    await count.fill('10')
    await expectNotice(page, `【${rating}安】${message}`, () => button(editor, '确定').click())
    await count.fill('')
  }
  await editor.getByLabel('60安数量').fill('10')
  await button(editor, '确定').click()
  await expect(page.getByText('预估重量 0.08吨')).toBeVisible()
})

for (const [path, action] of [
  ['transitApplication', '发起转运申请'],
  ['inConfirmation', '引用重量'],
] as const) {
  test(`${action} does not sum a missing weight as 0`, async ({ page, logIn }) => {
    await logIn('13800000021')
    await serve(page, /prod-api\/biz/, { weight: () => null })
    await openAddress(page, `/pages/system/waste/work/${path}/index`)
    await top(page).getByRole('listitem').first().getByRole('checkbox').click()
    await expectNotice(page, '没有重量，请核对！', () => button(page, action).click())
  })
}
