import type { WorkerRequestFields } from '@/api/approval/temporaryWorkerApi'
import { create, getData, getRows, type Params, post } from '@/api/request'
import type { TransitOrderFields } from '@/api/waste/transitOrderApi'
import type { Id, Served } from '@/utils/serverData'

export type ClientCompany = Served<
  {
    companyId: Id
    companyName: string
    address: string
    contact: string
    contactPhone: string
    licenseNumber: string
  },
  'companyId'
>

export type ClientStockBatch = Served<{
  /** Number of the warehouse-in order; it identifies the batch. */
  receiptId: Id
  figureCode: string
  wasteName: string
  patternName: string
  packCapacityName: string
  packTextureName: string
  packVesselName: string
  /** In tonnes. */
  weight: number | string
}>

export interface TransferPlanApplication {
  companyId: Id
  companyName: string
  companyAddress: string
  contact: string
  phone: string
  licenseNumber: string
  transitTime: string
  /** "Y" when the lorry may be shared with other loads. */
  isCar: string
  /** Picture URLs, joined by commas. */
  planPicture: string
  remark: string
  workDate: string
  wasteList: (ClientStockBatch & { direction: string })[]
}

/** An approved request for temporary workers. */
export type WorkerRequest = Served<WorkerRequestFields & { createTime: string }>

/** `id` and `remark` are the order's; the other request fields may repeat those of `approvalVo`. */
export type TransitDetails = Served<
  TransitOrderFields &
    WorkerRequestFields & { planPicture: string; approvalVo: WorkerRequestFields }
>

const root = '/biz/waste/transitOrder'

export const salesmanGetClientList = () => getRows<ClientCompany>(`${root}/salesmanGetClientList`)

export const companyIdGetWasteList = (query: { companyId: Id; licenseNumber: string }) =>
  getRows<ClientStockBatch>(`${root}/companyIdGetWasteList`, query)

export const salesmanSponsorApply = (plan: Partial<TransferPlanApplication>) =>
  create(`${root}/salesmanSponsorApply`, plan)

export const salesmanApplyList = (query: Params) =>
  getRows<TransitDetails>(`${root}/salesmanApplyList`, query)

export const getTranitInfo = (query: { code: string }) =>
  getData<TransitDetails>(`${root}/salesmanApplyListInfo`, query)

export const salesmanAffirm = (order: TransitDetails & { affirmRemark: string }) =>
  post(`${root}/salesmanAffirm`, order)

export const getTemporaryWorkList = (query: { reason: string }) =>
  getRows<WorkerRequest>('/biz/temporaryWorkerApproval/approveList', query)
