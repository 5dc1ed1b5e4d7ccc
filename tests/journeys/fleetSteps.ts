import type { Locator, Page } from '@playwright/test'
import { expect } from './fixtures'
import { button } from './steps'

export const manager = '13800000008'
const photo = 'public/static/images/common/nodata.png'

export const card = (page: Page, hasText: string) =>
  page.getByRole('listitem').getByRole('article').filter({ hasText })
export const field = (page: Page, name: string) => page.getByRole('textbox', { name })
export const agree = (page: Page) => button(page.getByRole('alertdialog'), /^确[定认]$/).click()

export async function pick(page: Page, label: string, option: string) {
  await page.getByRole('button', { name: label }).first().click()
  await page.getByRole('option', { name: option }).click()
}

async function pickToday(page: Page, trigger: Locator) {
  await trigger.click()
  await button(page.getByRole('dialog'), '确定').click()
  await expect(page.getByRole('dialog')).toBeHidden()
}

export async function upload(page: Page, ...labels: string[]) {
  for (const label of labels) {
    const choosing = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: label }).click()
    await button(page, '从相册选择').click()
    await (await choosing).setFiles(photo)
    await expect(button(page, `查看${label}`)).toBeVisible()
  }
}

export async function fillVehicle(page: Page, plate: string) {
  await field(page, '车牌号').fill(plate)
  await field(page, '载重').fill('4.25')
  await pickToday(page, page.getByRole('button', { name: '年审日期' }))
  await pickToday(page, page.getByRole('button', { name: '开始日期' }))
  await pickToday(page, page.getByRole('button', { name: '结束日期' }))
}

export async function signAndSubmit(page: Page) {
  const canvas = page.locator('.signature canvas')
  await canvas.scrollIntoViewIfNeeded()
  const pad = (await canvas.boundingBox())!
  await page.mouse.move(pad.x + 40, pad.y + 30)
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 70, { steps: 8 })
  await page.mouse.up()
  await button(page, '确定').click()
  await button(page.getByRole('dialog', { name: '提交审核' }), '确认').click()
}

export async function logInByPassword(page: Page, phone: string, password: string) {
  await page.evaluate(() => localStorage.clear())
  await page.goto('about:blank')
  await page.goto('/#/pages/login')
  await page.getByLabel('账号', { exact: true }).fill(phone)
  await page.getByLabel('密码', { exact: true }).fill(password)
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  await page.locator('.login-button').click()
}
