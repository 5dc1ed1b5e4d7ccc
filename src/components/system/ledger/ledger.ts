import type { LedgerRow } from '@/api/ledger/wasteLedgerApi'
import type { ListReply, Params } from '@/api/request'
import { exact } from '@/utils/decimal'
import type { DisplayValue } from '@/utils/format'

export interface Format {
  read: (value: DisplayValue) => DisplayValue
  unit?: string
}

/** A number without trailing zeros; a missing one counts as 0. */
export const quantity: Format = { read: (value) => exact(value).toNumber() }
export const tonnes: Format = { ...quantity, unit: '吨' }

/** Without a format the value is shown as received. Cards add the colon to the label. */
export type Column = readonly [label: string, field: string, format?: Format]

export interface LedgerDetail {
  status: string
  tipsColor: 'green' | 'yellow' | 'red'
  /** A plain text is a section heading. */
  rows: readonly (Column | string)[]
}

export interface Ledger {
  /** Start of the exported file's name. */
  name: string
  /** Path segment of the detail and export endpoints. */
  entity: string
  load: (params: Params) => Promise<ListReply<LedgerRow>>
  /** The row's identifying code, on the card and above the detail. */
  head: Column
  /** Replaces the full-width colon after the head's label. */
  headColon?: string
  lines: readonly Column[]
  /** Shown large at the foot of the card. */
  figures: readonly Column[]
  /** Shown small beside the figures. */
  aside?: Column
  /** Without it the cards have no arrow. */
  detail?: LedgerDetail | ((row: LedgerRow) => LedgerDetail)
}

export const wasteColumns: readonly Column[] = [
  ['废物名称', 'wasteAliasName'],
  ['废物类别', 'typeName'],
  ['废物代码', 'wasteCode'],
]

export const cellOf = (row: LedgerRow, [label, field, format]: Column) => ({
  label: `${label}：`,
  value: format ? format.read(row[field]) : row[field],
  unit: format?.unit,
})

/** Returns a record's lines as the detail pages read them. */
export const detailLines = (rows: LedgerDetail['rows'], record: LedgerRow) =>
  rows.map((column) => {
    if (typeof column === 'string') return { title: column, value: '', type: 'title' }
    const { value, unit } = cellOf(record, column)
    return { title: column[0], value: unit ? `${value}${unit}` : (value ?? '') }
  })
