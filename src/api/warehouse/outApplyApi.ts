import {
  create,
  type DataReply,
  getData,
  getRows,
  type Params,
  serverRequest,
  writeByGet,
} from '@/api/request'
import type { Served, ServedRow } from '@/utils/serverData'

type Figure = number | string

interface ReceptionCompany {
  province: string
  city: string
  district: string
  address: string
  contact: string
  contactPhone: string
}

/** Waste of one code that a plan ships. Weights are in tonnes. */
export interface OutCategory {
  id: string
  outMainId: string
  wasteName: string
  wasteCode: string
  weight?: Figure
  earliestTransferDate?: string
  latestTransferDate?: string
  outDate: string
  cfCompanyName: string
  remark?: string
  unit?: string
  isScan?: 'Y' | 'N'
}

export interface OutPlan {
  id: string
  outCode: string
  receiverName: string
  /** Tonnes. */
  weight?: Figure
  outDate: string
  applicationDate: string
  applicantName: string
  receptionCompany?: ReceptionCompany
  outDetails?: OutCategory[]
}

/** A labelled package. Its weight is in KG. */
export interface OutBatch {
  figureCode: string
  wasteName: string
  wasteCode: string
  wasteAliasName: string
  wastePatternText?: string
  wasteType: string
  cfCompanyName: string
  packCapacityText?: string
  packTexture?: string
  storageName: string
  packQuantity?: Figure
  weight: Figure
  isScan?: 'Y' | 'N'
  /** Who scanned it before, and when. */
  scanUserName?: string
  scanTime?: string
  outApplyMainIds?: string
}

export interface OutBatches {
  totalBatch?: number
  scanBatch?: number
  notScanBatch?: number
  wmsSubpackageDetailVoList?: OutBatch[]
  /** Packages that were added to the plan's own. */
  scanList?: OutBatch[]
}

export interface ScannedCode {
  outApplyMainId: string
  figureCode: string
  wasteCode: string
  outApplyDetailId: string
}

export type ServedPlan = ServedRow<OutPlan>
export type ServedCategory = ServedRow<OutCategory>
export type ServedBatch = Served<OutBatch>

const plans = '/biz/outApplyMain'
const planAt = (path: string, id: string) =>
  getData<ServedPlan>(`${plans}/${path}/${encodeURIComponent(id)}`)

export const getOutList = (query: Params) => getRows<ServedPlan>(`${plans}/outList`, query)
export const appGetInfo = (id: string) => planAt('appGetInfo', id)
export const outApplyMainInfo = (id: string) => planAt('getInfo', id)

export const getOutInfo = (query: { id: string }) =>
  getData<ServedCategory[]>(`${plans}/getOutInfo`, query)

export const getOutBatchList = (query: {
  id: string
  wasteCode: string
  outApplyDetailId: string
}) => getData<Served<OutBatches>>(`${plans}/getOutBatchList`, query)

/** Reads a scanned package and adds it to the outbound. */
export const getWasteInfoByFigurecode = (query: ScannedCode) =>
  writeByGet<ServedBatch>(`${plans}/getOutBatchInfo`, { ...query })

/** Reassigns a package from the outbound that it was previously scanned for. */
export const changeOutBatchInfo = (query: ScannedCode) =>
  writeByGet(`${plans}/changeOutBatchInfo`, { ...query })

export const deleteOutBatchInfo = (query: { outApplyMainId: string; figureCode: string }) =>
  writeByGet(`${plans}/deleteOutBatchInfo`, query)

/** The current weighbridge reading in KG. */
export const getAutoWeight = (seq: number) =>
  serverRequest<DataReply<{ weight?: Figure | null }>>({
    url: `/bizpc/app/carDriver/getWeight?plateNum=&seq=${seq}`,
  })

export const sendOutBoundOperation = (order: object) =>
  create('/biz/outOrder/outboundOperation', order)
