/** Locators and small actions that fit every page. */
import type { Locator, Page } from '@playwright/test'
import { expect, openAddress } from './fixtures'

/** The page on top; those beneath stay in the document. */
export const top = (page: Page) => page.locator('.page-shell:not(.is-beneath)')

export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true })

export const cards = (page: Page, text = '') =>
  top(page).getByRole('article').filter({ hasText: text })

/** Returns the code in a card's header. */
export const codeOf = async (card: Locator) =>
  /[0-9A-Z]{10,}/.exec(await card.locator('header').innerText())![0]

/** For `page.route`: the app sends a write three times before it gives up on a broken connection. */
export const everyTry = { times: 3 }

export const openTab = (page: Page, name: string) =>
  page.getByRole('tab', { name: new RegExp(`^${name}\\s*\\d*$`) }).click()

/** The button of a picker field. */
export const field = (page: Page, label: string) =>
  page.getByRole('button', { name: new RegExp(`^${label}([ ：]|$)`) }).last()

/** Opens a picker field and chooses one option per level. */
export async function choose(page: Page, label: string, ...options: string[]) {
  await field(page, label).click()
  for (const name of options) await page.getByRole('option', { name }).click()
}

/** Accepts the date that the picker opens on. */
export async function pickToday(page: Page, label: string) {
  await field(page, label).click()
  await button(page, '确定').click()
}

export const acceptDialog = (page: Page) => button(page.getByRole('alertdialog'), '确定').click()

/** Opens a tile of the work tab. */
export async function openTile(page: Page, name: string) {
  await openAddress(page, '/pages/work/index')
  await top(page).getByText(name, { exact: true }).last().click()
}

/** Opens a ledger from the ledger tab; `group` is the position of its folder. */
export async function openLedger(page: Page, name: string, group?: number) {
  await openAddress(page, '/pages/ledger/index')
  if (group !== undefined) await top(page).locator('summary').nth(group).click()
  await button(top(page), name).click()
  await expect(cards(page).first()).toBeVisible()
}

/** Runs `act`, closes the dialog about the saved file and returns the file's name. */
export async function savedName(page: Page, act: () => Promise<unknown>) {
  const [download] = await Promise.all([page.waitForEvent('download'), act()])
  await page.getByRole('alertdialog').getByRole('button', { name: '关闭' }).click()
  return download.suggestedFilename()
}

/** Lets `change` edit the records of every reply from `address`, as another server might send them. */
export const changeReplies = <T>(page: Page, address: RegExp, change: (records: T[]) => unknown) =>
  page.route(address, async (route) => {
    const json = (await (await route.fetch()).json()) as { rows?: T[]; data?: T | T[] }
    change(json.rows ?? (Array.isArray(json.data) ? json.data : [json.data!]))
    await route.fulfill({ json })
  })
