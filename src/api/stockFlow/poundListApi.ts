import { decide, getData, getRows, type Params, post } from '@/api/request'
import type { WasteKind } from '@/api/socialSources/socialSourceOrderApi'
import type { Served } from '@/utils/serverData'

/** "WTS" not pushed, "DQR" pushed, "YQR" confirmed, "YBH" rejected, "YCH" withdrawn. */
export type TicketStatus = 'WTS' | 'DQR' | 'YQR' | 'YBH' | 'YCH'

/** One step in a document's approval. */
export interface ProcessRecord {
  createName: string
  statusName: string
  remark?: string
  createTime: string
}

/** Typed weights and amounts are sent as strings. */
type Figure = number | string

export interface PoundVariety {
  specs: string
  netWeight?: Figure
  grossWeight?: Figure
  tareWeight?: Figure
  /** Yuan per kilogram. */
  unitPrice?: Figure
  amount?: Figure
  /** Per cent; oil only. */
  moistureContent?: Figure
  totalWeight?: Figure
}

/** A weigh ticket; weights are in KG. Its number is the key of the whole stock flow. */
export interface PoundTicket {
  poundId: string
  title: string
  status: TicketStatus
  /** "ZZRK" for the warehouse's own intake. */
  inOutType: string
  ylRegisterType: WasteKind
  submitter?: string
  submitDate?: string
  companyName: string
  receiveName: string
  supplierName: string
  /** The driver again. A driver who is also the supplier delivers on their own account. */
  userName: string
  palteNum: string
  driverName: string
  cardId: string
  phoneId: string
  weighMan: string
  createTime: string
  wasteName: string
  grossWeight: Figure
  tareWeight: Figure
  netWeight: Figure
  totalWeight: Figure
  childList?: PoundVariety[]
  processRecordVoList?: ProcessRecord[]
  signature?: string
  ackTime?: string
  rejectTime?: string
  remark?: string
}

export type ServedTicket = Served<PoundTicket, 'poundId'>

export interface TicketDecision {
  poundId: string[]
  status: TicketStatus
  signature: string
  remark: string
}

export const getPoundList = (params: Params) => getRows<ServedTicket>('/biz/poundList/list', params)

export const getInfoByPoundId = (poundId: string) =>
  getData<ServedTicket>(`/biz/poundList/${encodeURIComponent(poundId)}`)

export const addPoundList = (decision: TicketDecision) =>
  decide('/bizpc/poundList/approve', decision)

export const updatePoundList = (ticket: ServedTicket) => post('/bizpc/poundList/updateData', ticket)

export const uploadVoucher = (body: { poundId: string[]; voucher: string }) =>
  post('/biz/poundList/uploadVoucher', body)
