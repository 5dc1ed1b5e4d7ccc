/*
 * Runs the real user store and session storage against a fake `fetch` and a spied `relaunch`, so
 * log-in, role switch and log-out are judged by what ends up in memory and in storage. Each test
 * fills `replies` with the server's answers and then calls the store's actions. The store and the
 * storage outlive a test, which is why `beforeEach` drops the records first.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { LoginForm, LoginResult } from '@/api/authApi'
import { openDialogs } from '@/runtime/notices'
import { relaunch } from '@/runtime/pages'
import { getStored } from '@/runtime/storage'
import { getToken } from './authStorage'
import { appStore } from './user'

// Vitest hoists this call above the imports, so the store too gets the spy in place of real
// navigation.
vi.mock('@/runtime/pages', () => ({ relaunch: vi.fn(), topPage: {} }))

const replies: Record<string, unknown> = {}
const info = (roles: string[], user = {}) => ({
  code: 200,
  data: { user: { userName: '138', roles: [{ roleName: '司机' }], ...user }, roles },
})
const session = (more: Partial<LoginResult> = {}): LoginResult => ({
  access_token: 'T1',
  client_id: 'C1',
  ...more,
})
const oil = session({ sonModule: 'FY', jsessionId: 'J1' })

beforeEach(() => {
  vi.stubGlobal('fetch', (url: string) => {
    // The first key contained in the URL wins. A path without a reply rejects as if the device
    // were offline, so a test makes a request fail by leaving its key out.
    const path = Object.keys(replies).find((one) => url.includes(one))
    return path ? Promise.resolve(Response.json(replies[path])) : Promise.reject(new Error('off'))
  })
  // The keys are deleted in place because the `fetch` stub reads this same object.
  for (const path of Object.keys(replies)) delete replies[path]
  appStore.dropUserRecords()
})

test('the oil session stays with its account for both log-in methods', () => {
  appStore.openSession(oil, '13800000002')
  // The second log-in brings no `jsessionId`, so the stored cookies survive only because the phone
  // equals their recorded owner.
  appStore.openSession(session({ sonModule: 'FY' }), '13800000002')
  expect(getStored('userCookies')).toMatchObject({ JSESSIONID: 'J1' })
  appStore.openSession(session(), '13800000001')
  expect(getStored('userCookies')).toBeUndefined()
})

test('a log-in clears the previous user before loading the next', async () => {
  replies['getInfo'] = info(['ywjl'])
  replies['getRouters'] = { code: 200, data: [] }
  appStore.openSession(session(), '1')
  await Promise.all([appStore.GetInfo(), appStore.GetUseRole()])
  expect(appStore.roles).toEqual(['ywjl'])

  replies['applogin'] = { code: 200, data: session({ access_token: 'T2' }) }
  replies['getInfo'] = { code: 500 }
  await appStore.Login({ username: ' 2 ', password: 'p' } as LoginForm)
  // `Login` has already stored T2 when this load fails, so the empty records below come from
  // `openSession` and not from a reply.
  await expect(appStore.GetInfo()).rejects.toBe('500')
  expect(getToken()).toBe('T2')
  expect(appStore.roles).toEqual([])
  expect(getStored('loginUserInfo')).toBeUndefined()
  expect(getStored('roleMenuList')).toBeUndefined()
})

test('a switch with an expired session changes nothing and reports failure', async () => {
  replies['getInfo'] = info(['dc'])
  replies['getWarnInfo'] = { code: 200, data: { isBankCardUpload: 'Y' } }
  appStore.openSession(session(), '1')
  await appStore.GetInfo()
  expect(appStore).toMatchObject({ isBankCard: true, isBankCardUpload: true })

  // `GetInfo` throws before its first setter, so the roles and the stored record stay as they
  // were.
  replies['getInfo'] = replies['getRouters'] = { code: 401 }
  await expect(appStore.GetUseInfoAll()).resolves.toBe(false)
  expect(appStore.roles).toEqual(['dc'])
  expect(getStored('loginUserInfo')).toMatchObject({ roles: ['dc'] })

  // The log-out request fails too, and the user still reaches the log-in page.
  openDialogs[0]!.answer({ confirm: true, cancel: false })
  // `endExpired` closes the session before it relaunches, so the checks below need no waiting.
  await vi.waitFor(() => expect(relaunch).toHaveBeenCalledWith('/pages/login'))
  expect(getToken()).toBe('')
  expect(appStore.roles).toEqual([])
})

test('a manual log-out keeps the session when the server does not respond', async () => {
  appStore.openSession(session(), '1')
  await expect(appStore.LogOut()).rejects.toBeDefined()
  expect(getToken()).toBe('T1')
  // A 401 counts as logged out here: the session closes and no dialog about expiry opens.
  replies['logout'] = { code: 401 }
  await appStore.LogOut()
  expect(getToken()).toBe('')
  expect(openDialogs).toHaveLength(0)
})

test('a response that arrives after log-out is ignored', async () => {
  replies['getInfo'] = info(['ywjl'])
  appStore.openSession(session(), '1')
  // The request notes token T1 synchronously. By the time the reply is checked, the token is ""
  // and the mismatch refuses it.
  const late = appStore.GetInfo()
  appStore.closeSession()
  await expect(late).rejects.toBeDefined()
  expect(appStore.roles).toEqual([])
})

test('a tab takes the entries of its pages, and "我的" is always there', async () => {
  const page = (component: string, ...menuName: string[]) => ({
    component,
    children: menuName.map((name) => ({ menuName: name })),
  })
  replies['getRouters'] = {
    code: 200,
    data: [{ menuKey: 'work', children: [page('/a', 'A1', 'A2'), { component: '/b' }] }],
  }
  // No log-in is needed, since the check only compares the token before and after the request, and
  // "" equals "".
  await appStore.GetUseRole()
  expect(appStore.roleMenuList).toMatchObject([
    { menuKey: 'work', component: '/a', children: [{ menuName: 'A1' }, { menuName: 'A2' }] },
    { menuName: '我的', component: '/pages/mine/index' },
  ])
})
