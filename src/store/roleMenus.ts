import type { RoleMenuItem } from '@/api/account/userMenuApi'

const mineEntry: RoleMenuItem = {
  menuName: '我的',
  icon: '/static/images/tabbar/mine.png',
  iconAfter: '/static/images/tabbar/mine_true.png',
  component: '/pages/mine/index',
}

/** Removes the tab page that the server's tree puts between a tab and its entries. */
function flattenMenu(entry: RoleMenuItem): RoleMenuItem {
  const pages = entry.children ?? []
  return {
    ...entry,
    ...(pages.length && { component: pages[0]?.component || entry.component || '' }),
    children: pages.flatMap((page) => page.children ?? []),
  }
}

/** Returns a role's tabs with their entries; "我的" is always included. */
export function tabsOf(tree: readonly RoleMenuItem[]): RoleMenuItem[] {
  const tabs = tree.map(flattenMenu)
  return tabs.some((entry) => entry.menuKey === 'mine') ? tabs : [...tabs, mineEntry]
}
