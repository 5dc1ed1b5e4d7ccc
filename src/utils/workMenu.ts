import type { RoleMenuItem } from '@/api/userMenuApi'

const shownAtMost = 12

/**
 * The work menus of the acting role in one row, groups opened up. Where they don't fit, the last
 * place is left for the tile that leads to all of them.
 */
export function workMenu(tabs: readonly RoleMenuItem[], isOpen = false): RoleMenuItem[] {
  const tab =
    tabs.find((entry) => entry.menuKey === 'work') ??
    tabs.find((entry) => entry.menuKey === 'index')
  const entries = (tab?.children ?? []).flatMap((entry) =>
    entry.children?.length ? entry.children : [entry],
  )
  return entries.length > shownAtMost && !isOpen ? entries.slice(0, shownAtMost - 1) : entries
}

/** The tiles that register a collection and so need to know where it goes. */
export const needsWarehouse = (menuKey: string | undefined) =>
  ['collectDC', 'collectFY', 'collectZHWF'].includes(menuKey ?? '')
