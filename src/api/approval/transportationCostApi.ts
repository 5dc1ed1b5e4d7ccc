import { assumedPath } from '@/api/assumedEndpoints'
import { decide, getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { MonthlyCost, MonthlyCostDecision } from './approvalRecord'

/** One month's settlement with a transport company, in yuan. */
export type TransportationCostMain = Served<
  MonthlyCost & {
    initiatorName: string
    transportationUnitName: string
    transportationSettlementPrice: number | string
    month: string
  },
  'id'
>

const root = '/biz/transportationCostMain'

export const getTransportationCostMainList = (params: Params) =>
  getRows<TransportationCostMain>(`${root}/list`, params)

export const getTransportationCostDetails = ({ id }: { id: Id }) =>
  getData<TransportationCostMain>(`${root}/${encodeURIComponent(id)}`)

export const postTransportationCost = (body: MonthlyCostDecision) =>
  decide(`${root}/auditBatch`, body)

export const transportationCostPdfPath = (id: Id) => assumedPath('transportationCostPdf', { id })
