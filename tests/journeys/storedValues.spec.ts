import type { Page } from '@playwright/test'
import { expect, openAddress, test } from './fixtures'
import { button, top } from './steps'

const office = '/pages/system/socialSources/adminRole'

/** Replaces these fields wherever the main server sends them, and refuses every write. */
async function serve(page: Page, fields: Record<string, string>) {
  await page.route('**/prod-api/**', async (route) => {
    if (route.request().method() !== 'GET') return route.fulfill({ json: { code: 500, msg: '忙' } })
    const response = await route.fetch().catch(() => undefined)
    const reply: unknown = await response?.json().catch(() => undefined)
    const body = JSON.stringify(reply, (key, value: unknown) => fields[key] ?? value)
    await route.fulfill({ contentType: 'application/json', body })
  })
}

interface Form {
  name: string
  account: string
  address: string
  stored: Record<string, string>
  /** A field that becomes invalid with ",5" appended. */
  label: string
  save: string
}

const forms: Form[] = [
  {
    name: 'vehicle',
    account: '13800000008',
    address: `${office}/carManageAdd?id=7101&viewType=edit`,
    stored: { carLoadCapacity: '8.6000', carNum: '京AD12345' },
    label: '车牌号',
    save: '提交',
  },
  {
    name: 'price sheet',
    account: '13800000052',
    address: '/pages/turnWasteIntoWealth/publishPrice',
    stored: { price: '8.6050' },
    label: '产品价格',
    save: '确认',
  },
  {
    name: 'label',
    account: '13800000004',
    address: '/pages/system/socialSources/warehouseManagement/addSelfLabel?id=ZZRK1&viewType=edit',
    stored: { weight: '12.123456' },
    label: '废物重量',
    save: '提 交',
  },
]

for (const { name, account, address, stored, label, save } of forms) {
  test(`the ${name} form saves untouched and restored values as they came and checks typed ones`, async ({
    page,
    logIn,
  }) => {
    await logIn(account)
    await serve(page, stored)
    await openAddress(page, address)
    const typed = top(page).getByLabel(label).first()
    await expect(typed).not.toHaveValue('')
    for (const input of await top(page).locator('input:visible:enabled').all()) {
      await input.focus()
      await input.blur()
    }
    const before = await typed.inputValue()
    await typed.fill(`${before}5`)
    await typed.fill(before)
    await typed.blur()
    const saved = page.waitForRequest((request) => request.method() !== 'GET')
    await button(top(page), save).click()
    const body = (await saved).postData()
    for (const [key, value] of Object.entries(stored)) expect(body).toContain(`"${key}":"${value}"`)

    await expect(page.getByText('忙', { exact: true })).toBeHidden()
    await typed.press('End')
    await typed.pressSequentially(',5')
    await button(top(page), save).click()
    await expect(typed).toBeFocused()
    await expect(typed).toHaveAttribute('aria-invalid', 'true')
  })
}
