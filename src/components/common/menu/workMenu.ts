import type { RoleMenuItem } from '@/api/account/userMenuApi'

const shownAtMost = 12

function workEntries(tabs: readonly RoleMenuItem[]): RoleMenuItem[] {
  const tab =
    tabs.find((entry) => entry.menuKey === 'work') ??
    tabs.find((entry) => entry.menuKey === 'index')
  return tab?.children ?? []
}

/**
 * Returns the acting role's work menus as a flat list. If they don't fit, the last place is left
 * for the "全部" tile.
 */
export function workMenu(tabs: readonly RoleMenuItem[], isOpen = false): RoleMenuItem[] {
  const entries = workEntries(tabs).flatMap((entry) =>
    entry.children?.length ? entry.children : [entry],
  )
  return entries.length > shownAtMost && !isOpen ? entries.slice(0, shownAtMost - 1) : entries
}

/** Returns true for the tiles that register a collection, which needs today's warehouse. */
export const needsWarehouse = (menuKey: string | null | undefined) =>
  ['collectDC', 'collectFY', 'collectZHWF'].includes(menuKey ?? '')

/** Returns all work menus by group; ungrouped ones come first. */
export function menuGroups(
  tabs: readonly RoleMenuItem[],
): { menuName: string; children: RoleMenuItem[] }[] {
  const entries = workEntries(tabs)
  const alone = entries.filter((entry) => !entry.children?.length)
  const groups = entries.flatMap(({ menuName, children }) =>
    children?.length ? [{ menuName: menuName ?? '', children }] : [],
  )
  return alone.length ? [{ menuName: '常用菜单', children: alone }, ...groups] : groups
}
