import type { SocialSourceTerminalQuotation } from '@/api/price/terminalQuotationApi'
import { Role } from '@/utils/roles'
import { textOf } from '@/utils/serverData'

export const priceKinds = [
  { text: '废铅蓄电池', value: 'DC' },
  { text: '废矿物油', value: 'FY' },
]

/** The roles that publish prices. */
export const priceKeepers = [Role.marketingClerk, Role.warehouseKeeper, Role.businessManager]

export const varietyDictionary = (type: string) =>
  type === 'DC' ? 'social_source_battery_type' : 'social_source_oil_type'

export const vouchersOf = (record: { attachment?: string | null } | null | undefined): string[] =>
  textOf(record?.attachment).split(',').filter(Boolean)

export const areConfirmed = (rows: readonly { status?: string | null }[]) =>
  rows.every((row) => row.status === 'YQR')

/** Groups rows by a key, in the order in which each key first occurs. */
export function groupsOf<T>(rows: readonly T[], keyOf: (row: T) => unknown): T[][] {
  const groups = new Map<unknown, T[]>()
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row])
  return [...groups.values()]
}

/** Returns table rows in which a group's name appears once, in `otherName`, spanning its rows. */
export function mergedRows<T extends object>(group: readonly T[], otherName: unknown) {
  const merging = [{ colKey: 'otherName', rowSpan: group.length }]
  return group.map((row, at) =>
    at ? { ...row } : { ...row, otherName, ...(group.length > 1 && { merging }) },
  )
}

export const specificationRows = (
  groups: readonly (readonly SocialSourceTerminalQuotation[] | null)[],
): SocialSourceTerminalQuotation[] =>
  groups.flatMap((group) => mergedRows(group ?? [], group?.[0]?.specificationName))
