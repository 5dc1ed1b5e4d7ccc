import { existsSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { encodeQuery } from '../../src/runtime/query'
import { entryPagePath, routeTable, type RoutePath } from '../../src/routes'
import type { RoleMenuItem } from '../../src/api/userMenuApi'
import { accounts } from '../../server/standin/records/accounts'
import { menuTree } from '../../server/standin/records/menus'
import { expect, test } from './fixtures'
import { pageQueries } from './pageQueries'

/** Who opens a page that is in nobody's menu: the first folder that fits. */
const holders: [folder: string, phone: string][] = [
  ['/pages/system/socialSources/driver/oil', '13800000002'],
  ['/pages/system/socialSources/driver', '13800000001'],
  ['/pages/system/socialSources/common/startInspect', '13800000001'],
  ['/pages/system/socialSources/warehouseManagement', '13800000004'],
  ['/pages/system/socialSources/salesperson', '13800000006'],
  ['/pages/system/socialSources/common/startInspect', '13800000001'],
  ['/pages/system/socialSources', '13800000008'],
  ['/pages/system/crm', '13800000006'],
  ['/pages/system/waste/', '13800000021'],
  ['/components/system/waste/', '13800000021'],
  ['/pages/system/recovery', '13800000041'],
  ['/pages/system/wasteBatteries', '13800000041'],
  ['/pages/system/transport', '13800000031'],
  ['/pages/system/driver', '13800000033'],
  ['/pages/turnWasteIntoWealth/addWarehousing', '13800000051'],
  ['/pages/turnWasteIntoWealth', '13800000052'],
  ['/', '13800000001'],
]

const nobody = ''
const beforeLogin: RoutePath[] = [
  entryPagePath,
  '/pages/login',
  '/pages/login1',
  '/pages/register',
  '/pages/systemIndex',
  '/pages/turnWasteIntoWealth/register',
]

const pagesOf = (entries: readonly RoleMenuItem[] = []): (string | undefined)[] =>
  entries.flatMap((entry) => [entry.component, ...pagesOf(entry.children)])
const menus = accounts.rows.map((one) => ({ phone: one.userName, pages: pagesOf(menuTree(one)) }))

function holderOf(path: RoutePath): string {
  if (beforeLogin.includes(path)) return nobody
  const folder = holders.find(([start]) => path.startsWith(start))!
  const isTabPage = menus.every((menu) => menu.pages.includes(path))
  const menu = menus.find((one) => one.pages.includes(path))
  return isTabPage || !menu ? folder[1] : menu.phone
}

const built = routeTable.map((route) => route.path).filter((path) => existsSync(`src${path}.vue`))
/** Few enough for one browser that all take about as long. */
const groups = [...new Set(built.map(holderOf))].flatMap((phone) => {
  const paths = built.filter((path) => holderOf(path) === phone)
  return Array.from({ length: Math.ceil(paths.length / 12) }, (_, at) => ({
    phone,
    paths: paths.slice(at * 12, at * 12 + 12),
  }))
})

/** Waits until the page's code stands and nothing has been asked of a server for a moment. */
async function settle(page: Page): Promise<void> {
  await page.locator('.page-shell:not(.is-beneath) > :first-child:not(:has(.page-late))').waitFor()
  let quiet = 0
  let open = 0
  const began = () => void (open++, (quiet = 0))
  const ended = () => void open--
  page.on('request', began)
  page.on('requestfinished', ended)
  page.on('requestfailed', ended)
  for (let tries = 0; tries < 60 && quiet < 3; tries++) {
    await page.waitForTimeout(40)
    quiet = open > 0 ? 0 : quiet + 1
  }
  page.off('request', began)
  page.off('requestfinished', ended)
  page.off('requestfailed', ended)
}

/** What a person would notice at once. */
const faultsOf = (page: Page) =>
  page.evaluate(() => {
    const shell = document.querySelector('.page-shell:not(.is-beneath)')!
    const wide = [shell, ...shell.querySelectorAll('.frame-body')].some(
      (one) => one.scrollWidth > one.clientWidth + 1,
    )
    const missing = [...shell.querySelectorAll('img')]
      .filter((picture) => picture.complete && !picture.naturalWidth)
      .map((picture) => `no picture: ${picture.src}`)
    return [...(wide ? ['scrolls sideways'] : []), ...missing]
  })

test.use({ expectedErrors: [''] })

for (const { phone, paths } of groups) {
  test(`pages of ${phone || 'nobody'} stand, from ${paths[0]}`, async ({ page, desk, origin }) => {
    test.setTimeout(20000 + paths.length * 4000)
    const errors: string[] = []
    page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
    page.on('pageerror', (error) => errors.push(error.message))

    let token = ''
    if (phone) {
      await page.goto(`/desk?login=${phone}&open=/pages/index`)
      await page.waitForURL(/#\/pages\/index/)
      token = (await desk.post<{ access_token: string }>('session', { userName: phone }))
        .access_token
    }
    const addressOf = async (path: RoutePath) => {
      const [list, query] = pageQueries[path] ?? []
      if (!list || !query) return path
      const headers = { Authorization: `Bearer ${token}` }
      const reply = (await (await fetch(`${origin}/prod-api${list}`, { headers })).json()) as {
        rows: Record<string, string>[]
      }
      return `${path}?${encodeQuery({ ...query(reply.rows[0]!) })}`
    }
    const found: Record<string, string[]> = {}
    for (const path of paths) {
      errors.length = 0
      // A new document each time: nothing of the page before can be taken for a fault of this one.
      await page.goto(`/?${paths.indexOf(path)}#${await addressOf(path)}`)
      await settle(page)
      const faults = [...errors, ...(await faultsOf(page))]
      if (faults.length) found[path] = faults
    }
    expect(found).toEqual({})
  })
}
