import type { Id, Served, ServedRow } from '@/utils/serverData'
import { getData, getRows, put, serverRequest, type Params } from './request'
import type { Destination, HaulRow } from './socialSourceHaulApi'
import type { Pickup } from './tripartiteTransferApi'
import { getWasteList as getCatalogue, type ListedWaste } from './wasteListApi'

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

/** What a batch or the catalogue may say of a waste for its label. */
interface LabelFields {
  wasteCode?: string | null
  typeName?: string | null
  pattern?: string | null
  mainComponents?: string | null
  harmfulComponents?: string | null
  emergencyMeasure?: string | null
  /** Joined by commas; an empty text is a waste without hazards. */
  features?: string | null
}

export type LabelledWaste = Pick<ListedWaste, 'id' | 'name' | 'code'> & LabelFields

/** A batch in the store whose label may be printed once more. */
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

/** A driver's request to withdraw a transfer or to put it off. */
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
  /** The position comes under either pair of names. */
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

export { getFigureCodeList } from './traceabilityApi'

export const getTenant = () => getData<CompanyDetails>(`${company}/getCompanyDetails`)

/** The ways in which a waste may be packed. */
export const generationOrder = (query: { wasteId: string }) =>
  getData<{ containerNameLabel: string }[]>('/biz/waste/generationOrder/getVessel', query)

export const labelReprint = (query: Params) =>
  getRows<LabelledBatch>('/biz/waste/generationOrder/labelReprint', query)

export const getHSCompanyList = (query?: Params) =>
  getData<ServedRow<ReceivingCompany>[]>(`${company}/receptionCompany/companyList`, query)

export const getBranchList = (query: { companyId: Id }) =>
  getData<ServedRow<Branch>[]>(`${company}/receptionCompany/getBranchList`, query)

/** The order list as a transport driver gets it. */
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

/** The tonnes on the weighbridge under a plate. */
export const getAutoWeight = (plate: string) =>
  serverRequest<{ code: number; oilcount?: number | string | null }>({
    url: '/autoWeight/weigh/sendWeighByCP',
    params: { chepai: plate },
  })
