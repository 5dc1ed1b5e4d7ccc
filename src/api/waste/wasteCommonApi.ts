import type { Destination, HaulRow } from '@/api/driver/socialSourceHaulApi'
import type { Pickup } from '@/api/driver/tripartiteTransferApi'
import { getWasteList as getCatalogue, type ListedWaste } from '@/api/knowledge/wasteListApi'
import { getData, getRows, type Params, put, serverRequest } from '@/api/request'
import type { Id, Served, ServedRow } from '@/utils/serverData'

/** A waste that the company has entered for itself. */
export interface CompanyWasteFields {
  id: string
  wasteId: string
  name: string
  wasteCode: string
  typeName: string
  features: string
  mainComponents: string
  harmfulComponents: string
}

export type CompanyWaste = Served<CompanyWasteFields, 'id'>

/** A waste of the whole catalogue; hazards are joined by commas. */
export interface CatalogueWaste {
  id: string
  name: string
  wasteCode: string
  typeName: string
  pattern: string
  features: string
  mainComponents: string
  harmfulComponents: string
  emergencyMeasure: string
}

/** The label fields that a batch or a catalogue entry may provide. */
interface LabelFields {
  wasteCode?: string | null
  typeName?: string | null
  pattern?: string | null
  mainComponents?: string | null
  harmfulComponents?: string | null
  emergencyMeasure?: string | null
  /** Joined by commas; an empty string means no hazards. */
  features?: string | null
}

export type LabelledWaste = Pick<ListedWaste, 'id' | 'name' | 'code'> & LabelFields

/** A stored batch whose label can be reprinted. */
export interface LabelledBatch extends LabelFields {
  figureCode: string
  companyName: string
  wasteId: string
  wasteName?: string
  wasteCode?: string
  /** In tonnes. */
  weight: number | string
  receiveTime: string
  generateTime: string
  qrCode: string
  remark: string
}

export type CompanyDetails = Served<{
  companyName: string
  contactUserName: string
  contactPhone: string
}>

/** A driver's request to withdraw or postpone a transfer. */
export interface ReturnOrder {
  id: string
  /** Number of the transport. */
  code: string
  applyItem: string
  returnReason: string
  driver: string
  driverPhone: string
  returnTime: string
  fromCompanyName: string
  fromOperatorName: string
  fromContactPhone: string
  acceptCompanyName: string
  acceptOperatorName: string
  acceptContactPhone: string
  hsContactUser: string
  wasteName: string
  wasteType: string
  storageWeight?: number
  transitTime: string
  alterTransitTime?: string
  /** 1 and 2 wait for the transport company, 3 for the receiving unit, 4 is closed. */
  node: number
  /** 0 under way, 1 completed, 2 withdrawn. */
  status: number
  recallTime?: string
  ysAuditStatus: number
  ysCompanyOpinion?: string
  ysOperatorName?: string
  ysAuditTime?: string
  acceptAuditStatus: number
  acceptCompanyOpinion?: string
  acceptAuditTime?: string
  fromAuditStatus: number
  remark?: string
}

export interface ReceivingCompany {
  id: string
  companyName: string
  address: string
  /** The server uses either pair of names for the position. */
  lng: number
  lat: number
  longitude: number
  latitude: number
}

export interface Branch {
  id: string
  name: string
  address: string
  longitude: number
  latitude: number
}

const company = '/biz/company'
const tripartite = '/biz/tripartiteCompany1'
const requests = '/biz/returnOrder'

export const getWasteList = (query?: Params) =>
  getData<CompanyWaste[]>('/biz/app/waste/getList', query)

export const getAllWasteList = (query?: Params) => getCatalogue<LabelledWaste>(query)

export { getFigureCodeList } from '@/api/knowledge/traceabilityApi'

export const getTenant = () => getData<CompanyDetails>(`${company}/getCompanyDetails`)

/** Gets the packing types allowed for a waste. */
export const generationOrder = (query: { wasteId: string }) =>
  getData<{ containerNameLabel: string }[]>('/biz/waste/generationOrder/getVessel', query)

export const labelReprint = (query: Params) =>
  getRows<LabelledBatch>('/biz/waste/generationOrder/labelReprint', query)

export const getHSCompanyList = (query?: Params) =>
  getData<ServedRow<ReceivingCompany>[]>(`${company}/receptionCompany/companyList`, query)

export const getBranchList = (query: { companyId: Id }) =>
  getData<ServedRow<Branch>[]>(`${company}/receptionCompany/getBranchList`, query)

/** Gets the order list for a transport driver. */
export const getTripartiteCompanyList = (query: Params) =>
  getRows<HaulRow>('/biz/socialSource/list', query)

export const putTripartiteCompanyEndHaul = (haul: Destination & { payNos: string[] }) =>
  put('/biz/socialSource/endHaul', haul)

export const getTripartiteList = (query: Params) =>
  getRows<ServedRow<Pickup>>(`${tripartite}/tripartiteList`, query)

export const getTripartiteInfo = (query: { id: string }) =>
  getData<ServedRow<Pickup>>(`${tripartite}/getTripartiteInfo`, query)

export const alterUnit = (record: ServedRow<Pickup>) => put(`${tripartite}/alterUnit`, record)

export const getReturnOrderList = (query: Params) => getRows<ReturnOrder>(`${requests}/list`, query)

export const getReturnOrderInfoById = (id: string | number) =>
  getData<ReturnOrder>(`${requests}/${encodeURIComponent(id)}`)

export const ysAudit = (request: ReturnOrder) => put(`${requests}/ysAudit`, request)

export const hsAudit = (request: ReturnOrder) => put(`${requests}/hsAudit`, request)

export const cfAudit = (request: ReturnOrder) => put(`${requests}/cfAudit`, request)

/** Gets the weighbridge reading for a plate, in tonnes. */
export const getAutoWeight = (plate: string) =>
  serverRequest<{ code: number; oilcount?: number | string | null }>({
    url: '/autoWeight/weigh/sendWeighByCP',
    params: { chepai: plate },
  })
