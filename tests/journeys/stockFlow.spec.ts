import type { Page } from '@playwright/test'
import type { PoundTicket, PoundVariety } from '../../src/api/stockFlow/poundListApi'
import { expect, expectNotice, openAddress, signByHand, test } from './fixtures'
import { acceptDialog, changeReplies, top } from './steps'

const driver = '/pages/system/socialSources/driver'
const reviews = '/pages/system/socialSources/common/reviewProcess'

/** Signs in the open dialog, reviews the signature and submits it. */
async function sign(page: Page, save: string, confirm: string) {
  await signByHand(page)
  await page.getByRole('dialog').getByRole('button', { name: save }).click()
  await expectNotice(page, '提交成功', () =>
    page
      .getByRole('dialog', { name: '再次确认签名' })
      .getByRole('button', { name: confirm })
      .click(),
  )
}

test('a driver rejects a weigh ticket, and the lists update', async ({ page, logIn }) => {
  await logIn('13800000001')
  await openAddress(page, `${driver}/weighingSheet`)
  const number = (await page
    .getByText(/^磅单号：BD/)
    .first()
    .textContent())!
  await page.getByText(number).click()
  await page.getByRole('button', { name: '驳回' }).click()
  const dialog = page.getByRole('dialog')
  await expectNotice(page, '请填写审批意见！', () =>
    dialog.getByRole('button', { name: '确认' }).click(),
  )
  await dialog.getByLabel('审批意见').fill('毛重不对')
  // The page shows the decision even while it cannot load the ticket again.
  await page.route(/poundList\/BD/, () => {})
  await expectNotice(page, '提交成功', () => dialog.getByRole('button', { name: '确认' }).click())
  await expect(page.getByText('驳回时间')).toBeVisible()
  await expect(page.getByText('毛重不对')).toBeVisible()
  await expect(page.getByRole('button', { name: '驳回' })).toBeHidden()

  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByText(number)).toBeHidden()
  await page.getByRole('tab', { name: '已驳回' }).click()
  await expect(page.getByText(number)).toBeVisible()
})

test('a delivery goes from the scales to its settlement', async ({ page, desk, logIn }) => {
  test.setTimeout(60000)
  const [order] = await desk.get<{ id: string; tripartiteName: string }[]>('orders?status=DHSQR')
  await desk.post('orders/receive', { id: order!.id })

  // The keeper cannot save a weight that was not received, and pushes the ticket as it is.
  await logIn('13800000004')
  await openAddress(page, `${reviews}/poundList`)
  const first = page.getByRole('listitem').first()
  await expect(first).toContainText(order!.tripartiteName)
  const id = /BD\d+/.exec((await first.textContent())!)![0]
  // A long press copies a value without opening the ticket.
  await expectNotice(page, '内容已复制至剪贴板', () => first.getByText(id).click({ delay: 700 }))
  await first.getByRole('button').click()
  await page.getByRole('button', { name: '修改' }).click()
  const [gross, tare] = [page.getByLabel('毛重'), page.getByLabel('皮重')]
  // A mistyped gross weight is not compared, so it does not cost the right tare.
  const [right, empty] = [await gross.inputValue(), await tare.inputValue()]
  await gross.fill('')
  await gross.pressSequentially('63..20')
  await tare.fill(`${empty}.5`)
  await tare.blur()
  await expect(tare).toHaveValue(`${empty}.5`)
  await gross.fill(right)
  await tare.fill('9999.999')
  await expect(tare).toHaveValue('9999.99')
  await expectNotice(page, '毛重必须大于皮重！', () => tare.blur())
  await expect(tare).toHaveValue('')
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '取消' }).click()
  await expect(page.getByText('3160', { exact: true })).toBeVisible()
  await expectNotice(page, '提交成功', () => page.getByRole('button', { name: '推送' }).click())
  await expect(page.getByRole('heading', { name: '过磅单审批' })).toBeVisible()
  await expect(top(page).getByText(id)).toHaveCount(0)

  // The driver is notified, signs the ticket and then its settlement.
  await logIn('13800000001')
  await page.getByRole('button', { name: new RegExp(`磅单 ${id}`) }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await sign(page, '确定', '提交')
  await expect(page.getByRole('heading', { name: '结算合计' })).toBeVisible()
  await page.getByRole('button', { name: '推送' }).click()
  await sign(page, '保存', '确认')
  await expect(page.getByRole('img', { name: '确认签名' })).toBeVisible()

  // The office corrects the amount and approves; the server recomputes the taxes.
  await logIn('13800000007')
  await openAddress(page, `${reviews}/stockIncomePayment`)
  await page.getByRole('searchbox').fill(id)
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: `${order!.tripartiteName}结算单` }).click()
  const amount = page.getByText('含税结算金额').first().locator('..')
  for (const [label, typed] of [
    ['原含税单价', '92..50'],
    ['扣款', '9..5'],
  ] as const) {
    const figure = page.getByLabel(label)
    const stored = await figure.inputValue()
    await figure.fill('')
    await figure.pressSequentially(typed)
    await page.getByLabel('备注').tap()
    await expect(amount).toContainText('--')
    for (let tap = 0; tap < 2; tap++) {
      await page.getByRole('button', { name: '审核' }).click()
      await expect(figure).toBeFocused()
      await expect(figure).toHaveValue(typed)
    }
    await figure.fill(stored)
  }
  await page.getByLabel('原含税单价').fill('0')
  await page.getByLabel('扣款').fill('-6930')
  await expect(amount).toContainText('6930.00元')
  await page.getByRole('button', { name: '审核' }).click()
  await expectNotice(page, '提交成功', () =>
    page.getByRole('dialog').getByRole('button', { name: '确认' }).click(),
  )

  await logIn('13800000001')
  await openAddress(page, `${driver}/settlementList`)
  await page.getByRole('tab', { name: '已确认' }).click()
  await page.getByRole('listitem').filter({ hasText: id }).getByRole('button').click()
  await expect(page.getByText('68.61元').first()).toBeVisible()
  await expect(page.getByText('6822.96元').first()).toBeVisible()
})

test('the settlement of a self receipt goes to the corrected supplier', async ({ page, logIn }) => {
  await logIn('13800000004')
  const listed = page.waitForResponse(/poundList\/list/)
  await openAddress(page, `${reviews}/poundList`)
  const { rows } = await (await listed).json()
  const { poundId } = rows.find((row: { inOutType: string }) => row.inOutType === 'ZZRK')
  const ticket = page.getByRole('listitem').filter({ hasText: poundId }).getByRole('button')

  await changeReplies<PoundTicket>(page, /poundList\/BD/, ([one]) => {
    const rest = Number(one!.netWeight) - 10
    one!.childList = [
      { specs: '甲', netWeight: 10, unitPrice: 2, amount: '20', moistureContent: 0 },
      { specs: '乙', netWeight: rest, unitPrice: 0, amount: '0', moistureContent: 0 },
    ] as PoundVariety[]
  })
  await ticket.click()
  await page.getByRole('button', { name: '修改' }).click()
  await expect(page.getByLabel('毛重')).toBeInViewport()
  await page.getByLabel('供应商').fill('新华汽修')
  // Weight moved between the varieties is paid at its new one's price.
  const rest = Number(await page.getByLabel('乙').inputValue())
  await page.getByLabel('甲').fill('15')
  await page.getByLabel('乙').fill(String(rest - 5))
  const saved = page.waitForRequest(/poundList\/updateData/)
  await expectNotice(page, '修改成功', () => page.getByRole('button', { name: '提交' }).click())
  expect((await saved).postDataJSON()).toMatchObject({ childList: [{ amount: '30' }, {}] })
  await page.unroute(/poundList\/BD/)
  await expect(ticket).toHaveText('新华汽修过磅单')

  await ticket.click()
  await expectNotice(page, '提交成功', () => page.getByRole('button', { name: '推送' }).click())
  await ticket.click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await sign(page, '确定', '提交')
  await expect(page.getByRole('heading', { name: '新华汽修结算单' })).toBeVisible()
})

test('finance sends an order back to its weigh ticket; orders are pushed together', async ({
  page,
  logIn,
}) => {
  await logIn('13800000005')
  await openAddress(page, `${reviews}/index`)
  await page.getByRole('button', { name: '入库单' }).click()
  const order = page.getByRole('listitem').first()
  const id = /BD\d+/.exec((await order.textContent())!)![0]
  await order.getByRole('button').click()
  await page.getByRole('button', { name: '驳回' }).click()
  const dialog = page.getByRole('dialog')
  await expect(dialog.getByRole('radio', { name: '结算单申请' })).toBeChecked()
  await dialog.getByRole('radio', { name: '过磅单申请' }).click()
  await dialog.getByLabel('审批意见').fill('皮重有误')
  const confirm = dialog.getByRole('button', { name: '确认' })
  await expectNotice(page, '提交成功', () => confirm.click())
  await expect(page.getByRole('heading', { name: '入库单审批' })).toBeVisible()
  await expect(page.getByText(id)).toBeHidden()

  await logIn('13800000004')
  await openAddress(page, `${reviews}/poundList`)
  await page.getByRole('searchbox').fill(id)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('listitem')).toHaveCount(1)
  await expect(page.getByRole('listitem')).toContainText('已驳回')

  await openAddress(page, `${reviews}/stockIncomeConfirm?type=in`)
  const push = page.getByRole('button', { name: '推送' })
  await expectNotice(page, '请选择数据！', () => push.click())
  await page.getByRole('checkbox', { name: '全选' }).click()
  await expect(page.getByText(/^已选[1-9]项$/)).toBeVisible()
  await page.getByRole('searchbox').press('Enter')
  await expect(page.getByText('已选0项')).toBeVisible()
  await page.getByRole('checkbox', { name: '全选' }).click()
  await push.click()
  await expectNotice(page, '提交成功', () => confirm.click())
  await expect(page.getByText('暂无数据')).toBeVisible()
})

test('of a delivery with a settlement for each variety, only the ticked one is selected', async ({
  page,
  logIn,
}) => {
  await logIn('13800000007')
  await changeReplies<object>(page, /stockIncomePayment\/list/, (rows) =>
    rows.splice(1, 0, { ...rows[0]!, paymentId: 'other' }),
  )
  await openAddress(page, `${reviews}/stockIncomePayment`)
  await page.getByRole('checkbox').first().click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1)
})

test.describe('behind a gateway that gives up', () => {
  test.use({ expectedErrors: ['504'] })

  test('a rejection that was not recorded keeps its text and its ticks', async ({
    page,
    logIn,
  }) => {
    await logIn('13800000007')
    await openAddress(page, `${reviews}/stockIncomePayment`)
    const ticks = page.getByRole('checkbox')
    await ticks.nth(0).click()
    await ticks.nth(1).click()
    await page.getByRole('button', { name: '驳回', exact: true }).click()
    const dialog = page.getByRole('dialog')
    await dialog.getByLabel('审批意见').fill('单价不对')
    await page.route(/stockIncomePayment\/approve/, (route) => {
      const id = route.request().headers()['x-write-id']!
      return route.fulfill({ status: 504, headers: { 'x-write-id': id }, body: '' })
    })
    await dialog.getByRole('button', { name: '确认' }).click()
    const reloaded = page.waitForResponse(/stockIncomePayment\/list/)
    await acceptDialog(page)
    await reloaded
    await expect(dialog.getByLabel('审批意见')).toHaveValue('单价不对')
    await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
  })

  test('a ticket that was rejected all the same shows it', async ({ page, logIn }) => {
    await logIn('13800000001')
    await openAddress(page, `${driver}/weighingSheet`)
    await page
      .getByText(/^磅单号：BD/)
      .first()
      .click()
    await page.getByRole('button', { name: '驳回' }).click()
    const dialog = page.getByRole('dialog')
    await dialog.getByLabel('审批意见').fill('毛重不对')
    await page.route(/poundList\/approve/, async (route) => {
      const response = await route.fetch()
      await route.fulfill({ response, status: 504, body: '' })
    })
    await dialog.getByRole('button', { name: '确认' }).click()
    await acceptDialog(page)
    await expect(page.getByText('驳回时间')).toBeVisible()
    await expect(dialog).toBeHidden()
  })
})
