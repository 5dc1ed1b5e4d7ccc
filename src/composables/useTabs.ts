import type { RoleMenuItem } from '@/api/userMenuApi'
import { usePage } from '@/runtime/pages'
import { parseAddress } from '@/runtime/query'
import { appStore } from '@/store/user'

/**
 * What a tab page hands to its tab bar: `<tabBar v-bind="tabs" />`. The page marks its own tab, also
 * after a reload and after a scan, which leaves the scan tab marked in the store.
 */
export function useTabs(): { list: RoleMenuItem[]; active: number } {
  const { path } = usePage()
  const list = appStore.roleMenuList
  const isOwn = ({ component }: RoleMenuItem) =>
    !!component && parseAddress(component).path === path
  const marked = list[appStore.tabBarActive]
  const own = marked && isOwn(marked) ? appStore.tabBarActive : list.findIndex(isOwn)
  return { list, active: own < 0 ? appStore.tabBarActive : own }
}
