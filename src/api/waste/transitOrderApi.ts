import { create, getRows, type Params, post, put, readByPost } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export interface TransitOrderFields {
  id: Id
  transitCode: string
  /** "DSP" waits for the salesperson, "DZY" for the dispatcher; "YZY" dispatched, "YTH" sent back. */
  transferStatus: string
  companyName: string
  operatorName: string
  phonenumber: string
  cfContacts: string
  cfContactPhone: string
  applyTime: string
  transitTime: string
  transportNumber: string
  carNumber: string
  /** "Y" for a carrier outside the platform. */
  otherCompany: string
  /** "" nothing to confirm yet, "DQR" the loading waits for the plant, anything else confirmed. */
  driverAffirmState: string
  weight: number | string
  wasteName: string
  wasteList: {
    figureCode: string
    wasteName: string
    wasteType: string
    wasteCode: string
    /** The dispatcher's screens show `wasteWeight`, the salesperson's `weight`. */
    wasteWeight: number | string
    weight: number | string
    packTypeName: string
  }[]
}

/** A pick-up booking. Weights are tonnes. */
export type TransitOrder = Served<TransitOrderFields, 'transitCode'>

export type TransitAffirmItem = Served<{
  trackingNumber: string
  wasteName: string
  weight: number | string
  operatorCompanyName: string
  operatoName: string
  operatoPhonenumber: string
  receiveCompanyName: string
  receiveName: string
  receivePhonenumber: string
  transitTime: string
}>

export interface OutsideCarrier {
  trackingCompanyName: string
  carNumber: string
  driver: string
  driverPhone: string
  supercargo: string
  supercargoPhone: string
}

export interface DispatchBody extends Partial<OutsideCarrier> {
  data: readonly TransitOrder[]
  trackCompanyId: Id
  recieveCompanyId: Id
  /** The receiving unit's name, not its address. */
  recieveCompanyAddress: string
  remark: string
}

export type ReceptionCompany = Served<{ id: Id; name: string; address: string }, 'id'>

export interface TransportCompany {
  id: string
  name: string
  contact: string
  mobile: string
  address: string
}

export const getTrackingCompany = (query?: Params) =>
  getRows<TransportCompany>('/biz/company/trackingCompany/list', query)

export const getReceptionCompany = (query: Params) =>
  getRows<ReceptionCompany>('/biz/company/receptionCompany/list', query)

const root = '/biz/waste/transitOrder'

export const getTransitOrderList = (query: Params) =>
  getRows<TransitOrder>(`${root}/getList`, query)

export const postTransitOrder = (body: DispatchBody) => create(`${root}/dispatch`, body)

export const transitOrderHsSendBackApply = (orders: readonly TransitOrder[]) =>
  put(`${root}/hsSendBackApply`, orders)

export const getAffirmList = (hauls: { trackingNumber: string }[]) =>
  readByPost<TransitAffirmItem[]>(`${root}/getAffirmList`, hauls)

export const driverAffirm = (items: readonly TransitAffirmItem[]) =>
  post(`${root}/driverAffirm`, items)
