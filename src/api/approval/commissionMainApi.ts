import { decide, getData, getRows, type Params, withQuery } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { MonthlyCost, MonthlyCostDecision } from './approvalRecord'

/** A month's sales-commission table. Amounts are in yuan. */
export type CommissionMain = Served<
  MonthlyCost & {
    preparer: string
    invoiceAmount: number | string
    commissionPaymentAmount: number | string
    commissionMonth: string
  },
  'id'
>

const root = '/crmApp/commissionMain'

export const getCommissionMainList = (params: Params) =>
  getRows<CommissionMain>(`${root}/list`, params)

export const getCommissionMainDetails = ({ id }: { id: Id }) =>
  getData<CommissionMain>(`${root}/${encodeURIComponent(id)}`)

export const postCommissionMain = (body: MonthlyCostDecision) => decide(`${root}/auditBatch`, body)

export const commissionPdfPath = (id: Id) => withQuery(`${root}/downloadPdf`, { id })
