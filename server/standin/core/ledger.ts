import type { Api, Call } from './api'
import { filter, page, refuse, type Row } from './engine'
import { spreadsheet } from './spreadsheet'

/** Returns the ids that an export names as `ids[0]`, `ids[1]` … */
export const exportedIds = ({ query }: Call): string[] =>
  Object.keys(query).flatMap((name) => (/^ids\[\d+]$/.test(name) ? String(query[name]) : []))

export const exportedRows = <T extends Row>(rows: readonly T[], call: Call): T[] =>
  exportedIds(call).flatMap((id) => rows.find((row) => row.id === id) ?? [])

interface LedgerSource<T, Time, Column extends string> {
  /** All rows that the caller may see, in any order. */
  rows: (call: Call) => T[]
  /** The field used for the date range and for sorting. */
  time: Time
  /** The workbook's column titles by field. */
  columns: Record<Column, string>
}

/** Defines a ledger's list (newest first), one row by id, and its export. */
export function serveLedger<
  Time extends string,
  Column extends string,
  T extends Row & Record<Time | Column, unknown>,
>(api: Api, entity: string, { rows, time, columns }: LedgerSource<T, Time, Column>): void {
  api.get(`/biz/${entity}/list`, (call) => {
    const listed = filter(rows(call), call.query, {
      beginTime: [time, 'from'],
      endTime: [time, 'to'],
      type: 'is',
    })
    listed.sort((a, b) => String(b[time]).localeCompare(String(a[time])))
    return page(listed, call.query)
  })
  api.get(`/biz/${entity}/export1`, (call) =>
    spreadsheet<Record<Column, unknown>>(exportedRows(rows(call), call), columns),
  )
  api.get(
    `/biz/${entity}/:id`,
    (call) => rows(call).find((row) => row.id === call.params['id']) ?? refuse('数据不存在'),
  )
}
