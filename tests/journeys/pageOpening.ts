import { accounts } from '../../server/standin/records/accounts'
import { menuTree } from '../../server/standin/records/menus'
import type { RoleMenuItem } from '../../src/api/account/userMenuApi'
import { entryPagePath, type RoutePath } from '../../src/routes'
import { encodeQuery } from '../../src/runtime/query'
import { type PageOpening, pageQueries } from './pageQueries'

/** The account for a page that is in no menu: the first matching folder wins. */
const holders: [folder: string, phone: string][] = [
  ['/pages/system/socialSources/driver/oil', '13800000002'],
  ['/pages/system/socialSources/driver', '13800000001'],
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
  ['/components/system/driver', '13800000033'],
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

const pagesOf = (entries?: readonly RoleMenuItem[] | null): string[] =>
  (entries ?? []).flatMap((entry) => [entry.component ?? '', ...pagesOf(entry.children)])
const menus = accounts.rows.map((one) => ({ phone: one.userName, pages: pagesOf(menuTree(one)) }))

function openingOf(path: RoutePath): PageOpening {
  const entry = pageQueries[path] ?? {}
  return Array.isArray(entry) ? { list: entry[0], query: entry[1] } : entry
}

/** Returns the account that opens the page, or "" for a page before the log-in. */
export function holderOf(path: RoutePath): string {
  const { holder } = openingOf(path)
  if (holder !== undefined) return holder
  if (beforeLogin.includes(path)) return nobody
  const folder = holders.find(([start]) => path.startsWith(start))!
  const isTabPage = menus.every((menu) => menu.pages.includes(path))
  const menu = menus.find((one) => one.pages.includes(path))
  return isTabPage || !menu ? folder[1] : menu.phone
}

/** Returns the page's address with its query, and the records it expects in local storage. */
export async function resolveOpening(path: RoutePath, origin: string, token: string) {
  const { list, query, storage } = openingOf(path)
  let row: Record<string, string> = {}
  if (list) {
    const headers = { Authorization: `Bearer ${token}` }
    const reply = (await (await fetch(`${origin}/prod-api${list}`, { headers })).json()) as {
      msg: string
      rows?: (typeof row)[]
      data?: typeof row | (typeof row)[]
    }
    const [first] = [reply.rows ?? reply.data].flat()
    if (!first) throw new Error(`${list} has no row for ${path}: ${reply.msg}`)
    row = first
  }
  return {
    address: query ? `${path}?${encodeQuery({ ...query(row) })}` : path,
    storage: { ...storage?.(row) },
  }
}
