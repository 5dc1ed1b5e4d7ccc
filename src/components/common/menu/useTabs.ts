import type { RoleMenuItem } from '@/api/account/userMenuApi'
import { relaunch, usePage } from '@/runtime/pages'
import { parseAddress } from '@/runtime/query'
import { getToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/**
 * Returns the props of a page's tab bar: `<tabBar v-bind="tabs" />`. The active tab is found by the
 * page's path, because the store loses it on a reload and points at the scan tab after a scan.
 * Without menus it redirects to the home, which loads them or opens the log-in; only "mine" can be
 * shown while logged out.
 */
export function useTabs(): { list: RoleMenuItem[]; active: number } {
  const page = usePage()
  const path = page.path === '/pages/system/driver/mine/index' ? '/pages/mine/index' : page.path
  const list = appStore.roleMenuList
  const mayStay = list.length || (path === '/pages/mine/index' && !getToken())
  if (!mayStay) relaunch('/pages/index')
  const active = list.findIndex(
    ({ component }) => !!component && parseAddress(component).path === path,
  )
  return { list, active }
}
