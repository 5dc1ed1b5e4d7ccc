import type { RoleMenuItem } from '@/api/userMenuApi'
import { relaunch, usePage } from '@/runtime/pages'
import { parseAddress } from '@/runtime/query'
import { getToken } from '@/store/authStorage'
import { appStore } from '@/store/user'

/**
 * What a tab page hands to its tab bar: `<tabBar v-bind="tabs" />`. It marks its own tab by its path,
 * since the store forgets the tab at a reload and names the scan tab after a scan. A page that is
 * none of the tabs marks none, so that each of them can be tapped. Without menus the home comes
 * first, which loads them or leads to the log-in; only "mine" has something to say to nobody.
 */
export function useTabs(): { list: RoleMenuItem[]; active: number } {
  const { path } = usePage()
  const list = appStore.roleMenuList
  const mayStay = list.length || (path === '/pages/mine/index' && !getToken())
  if (!mayStay) relaunch('/pages/index')
  const active = list.findIndex(
    ({ component }) => !!component && parseAddress(component).path === path,
  )
  return { list, active }
}
