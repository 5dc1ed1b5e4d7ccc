import type { RoleMenuItem } from '@/api/userMenuApi'

const shownAtMost = 12

function workEntries(tabs: readonly RoleMenuItem[]): RoleMenuItem[] {
  const tab =
    tabs.find((entry) => entry.menuKey === 'work') ??
    tabs.find((entry) => entry.menuKey === 'index')
  return tab?.children ?? []
}

/**
 * The work menus of the acting role in one row, groups opened up. Where they don't fit, the last
 * place is left for the tile that leads to all of them.
 */
export function workMenu(tabs: readonly RoleMenuItem[], isOpen = false): RoleMenuItem[] {
  const entries = workEntries(tabs).flatMap((entry) =>
    entry.children?.length ? entry.children : [entry],
  )
  return entries.length > shownAtMost && !isOpen ? entries.slice(0, shownAtMost - 1) : entries
}

/** The tiles that register a collection and so need to know where it goes. */
export const needsWarehouse = (menuKey: string | undefined) =>
  ['collectDC', 'collectFY', 'collectZHWF'].includes(menuKey ?? '')

/** All work menus in their groups; those that stand alone come first, together. */
export function menuGroups(
  tabs: readonly RoleMenuItem[],
): { menuName: string; children: RoleMenuItem[] }[] {
  const entries = workEntries(tabs)
  const alone = entries.filter((entry) => !entry.children?.length)
  const groups = entries.flatMap(({ menuName, children }) =>
    children?.length ? [{ menuName, children }] : [],
  )
  return alone.length ? [{ menuName: '常用菜单', children: alone }, ...groups] : groups
}
