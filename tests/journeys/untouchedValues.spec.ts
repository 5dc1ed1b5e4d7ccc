import type { Page } from '@playwright/test'
import type { HaulOrder } from '../../src/api/driver/socialSourceHaulApi'
import type { RoutePath } from '../../src/routes'
import { expect, expectNotice, openAddress, test } from './fixtures'
import { holderOf, resolveOpening } from './pageOpening'
import { button, cards, changeReplies, choose, openTab, top } from './steps'

const office = '/pages/system/socialSources/adminRole'

/** Opens the edit form of a record in which the server holds `values`. */
const edit = test.extend<{ openEdit: (path: RoutePath, values: object) => Promise<void> }>({
  openEdit: async ({ page, desk, logIn, origin }, use) => {
    await use(async (path, values) => {
      const userName = holderOf(path)
      const session = await desk.post<{ access_token: string }>('session', { userName })
      const { address } = await resolveOpening(path, origin, session.access_token)
      await logIn(userName)
      await page.route('**/prod-api/**', async (route) => {
        if (route.request().method() !== 'GET') return route.fallback()
        const json = (await (await route.fetch()).json()) as { data?: object }
        if (Object.keys(values)[0]! in (json.data ?? {})) Object.assign(json.data!, values)
        await route.fulfill({ json })
      })
      await openAddress(page, address.replace('viewType=view', 'viewType=edit'))
    })
  },
})

edit.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }))

async function savedBody(page: Page, act: () => Promise<unknown>) {
  const [request] = await Promise.all([
    page.waitForRequest((one) => one.method() !== 'GET' && one.url().includes('/prod-api/')),
    act(),
  ])
  return request.postDataJSON() as unknown
}

edit('a vehicle keeps far dates and nulls', async ({ page, openEdit }) => {
  const dates = {
    annualReviewTime: '2099-12-31',
    insuranceValidityStart: '1998-02-28',
    insuranceValidityEnd: '9999-12-31 23:59:59',
  }
  await openEdit(`${office}/carManageAdd`, { approvedDriveModel: null, carState: null, ...dates })
  for (const date of Object.values(dates)) {
    const trigger = button(top(page), new RegExp(date.slice(0, 10)))
    await trigger.click()
    await button(page.getByRole('dialog'), '确定').click()
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(trigger).toBeVisible()
  }
  await expect(page.getByRole('switch')).not.toBeChecked()
  const submit = () => button(page, '提交').click()
  await expectNotice(page, '请先填写车型!', submit)
  await page.getByRole('radio').last().click()
  expect(await savedBody(page, submit)).toMatchObject({ carState: null, ...dates })
})

edit('a member without a type is not saved as a general driver', async ({ page, openEdit }) => {
  await openEdit(`${office}/driverManageAdd`, { personnelType: null, state: null })
  await expect(page.getByRole('switch')).not.toBeChecked()
  await expectNotice(page, '请先填写类型!', () => button(page, '提交').click())
  await choose(page, '驾驶证类型', '危货车驾驶员')
  await expect(page.getByText('危货证有效期限')).toBeVisible()
})

for (const [path, label, values] of [
  [`${office}/driverAccountManageAdd`, '提交', { status: null, carAffiliation: null }],
  ['/pages/system/socialSources/driver/storeRegise', '点击提交', { cardType: null }],
  ['/pages/system/crm/customer/addCustomer', '保存', { theManagementPlan: null }],
] as const) {
  edit(`${path} saves stored nulls as they came`, async ({ page, openEdit }) => {
    await openEdit(path, values)
    expect(await savedBody(page, () => button(page, label).click())).toMatchObject(values)
  })
}

edit(
  'a contract keeps stored text, and opens the tab of a mistyped number',
  async ({ page, openEdit }) => {
    const stored = { archivedCopies: '2.0', contractMoney: '面议' }
    await openEdit('/pages/system/crm/contractManage/addContract', stored)
    await openTab(page, '危废信息')
    const price = page.getByLabel('处置价格').last()
    await price.clear()
    await price.pressSequentially('1,50')
    await openTab(page, '基本信息')
    const save = () => button(page, '保存').click()
    await save()
    await expect(price).toBeFocused()
    await expect(price).toBeInViewport()
    await price.press('0')
    expect(await savedBody(page, save)).toMatchObject(stored)
  },
)

edit('a haul order keeps a price in words until its weight changes', async ({ page, logIn }) => {
  await logIn('13800000033')
  await changeReplies<HaulOrder>(page, /socialSource\/\d+/, ([order]) => {
    order?.generationOrderVoList?.forEach((line) => (line.wastePrice = '面议'))
    Object.assign(order ?? {}, { phoneId: '0771-1234567' })
  })
  await openAddress(page, '/pages/system/driver/transportRecord?current=1')
  await button(cards(page, '待付款'), '修改').click()
  const weight = top(page).getByLabel('重量')
  const stored = await weight.inputValue()
  const submit = () => button(top(page), '提交订单').click()
  await weight.fill('7.5')
  await expectNotice(page, '价格“面议”不是有效数字', submit)
  await weight.fill(stored)
  const phone = top(page).getByLabel('收款手机号码')
  await phone.fill('138')
  await expect(top(page).getByText('总金额：')).toContainText(/\d/)
  await phone.fill('0771-1234567')
  expect(await savedBody(page, submit)).toMatchObject({
    generationOrderVoList: [{ wastePrice: '面议' }],
  })
})

edit(
  'a battery order without a pricing mode is not given one',
  async ({ page, desk, openEdit }) => {
    await desk.post('driver/ready', { userName: '13800000001' })
    await openEdit('/pages/system/socialSources/driver/batteryRegise', { cellRegisterType: null })
    await expect(button(page, '删除动力电池')).toBeVisible()
    const body = await savedBody(page, () => button(page, '确认并报送国家平台').click())
    expect(body).toHaveProperty('wmsSocialSource.id')
    expect(body).not.toHaveProperty('wmsSocialSource.cellRegisterType')
  },
)
