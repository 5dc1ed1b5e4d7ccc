import { getData, getRows, type Params, serverRequest } from '@/api/request'
import type { Id } from '@/utils/serverData'

/** A row of any ledger. Each ledger names the fields that it shows. */
export interface LedgerRow {
  id: Id
  [field: string]: string | number | null | undefined
}

/** Returns the list function of a ledger entity. */
export const ledgerList = (entity: string) => (params: Params) =>
  getRows<LedgerRow>(`/biz/${entity}/list`, params)

export const getWasteProduce = ledgerList('wasteProduce')
export const getWasteInputWarehouse = ledgerList('wasteInputWarehouse')
export const getWasteOutputWarehouse = ledgerList('wasteOutputWarehouse')
export const getWasteSelfDisposal = ledgerList('wasteSelfDisposal')
export const getWasteOutDisposal = ledgerList('wasteOutDisposal')
export const getYearMonthDayLedger = ledgerList('yearMonthDayLedger')

export const getReportInfo = (entity: string, id: Id) =>
  getData<LedgerRow>(`/biz/${entity}/${encodeURIComponent(id)}`)

export const downloadwasteProduceFile = (data: Params) =>
  serverRequest({
    url: '/biz/wasteProduce/export',
    method: 'post',
    kind: 'read',
    data,
    responseType: 'arraybuffer',
  })

/** Returns the export path of these rows. The server expects bare brackets and a trailing "&". */
export const exportPath = (entity: string, rows: readonly { id: Id }[]): string =>
  `/biz/${entity}/export1?${rows.map(({ id }, at) => `ids[${at}]=${encodeURIComponent(id)}&`).join('')}`
