import {
  create,
  getData,
  getRows,
  type ListReply,
  type Params,
  put,
  serverRequest,
} from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export interface VisitPlanForm {
  clientId: string
  clientName: string
  visitDate: string
  visitForm: string
  visitPurpose: string
  remark: string
}

export interface VisitAuthor {
  userId: string
  nickName: string
}

export interface VisitResultForm {
  visitPlanId: string
  finishTime: string
  visitResult: string
}

export type VisitPlanResult = Served<VisitResultForm & VisitAuthor & { id: Id }, 'id'>

export type VisitPlan = Served<
  VisitPlanForm &
    VisitAuthor & {
      id: Id
      /** 0 not visited, 1 visited. */
      status: Id
      salesmanName: string
      visitPlanResult: VisitPlanResult[]
    },
  'id'
>

export interface VisitPlanReply extends ListReply<VisitPlan> {
  notVisitedTotal?: number | null
  visitedTotal?: number | null
}

export const getVisitPlanList = (params: Params) =>
  serverRequest<VisitPlanReply>({ url: '/crmApp/visitPlan/list', params })

export const getVisitPlanDetails = (query: { id: string }) =>
  getData<VisitPlan>(`/crmApp/visitPlan/${encodeURIComponent(query.id)}`, query)

export const postVisitPlan = (plan: VisitPlanForm & VisitAuthor) =>
  create('/crmApp/visitPlan', plan)

export const putVisitPlan = (plan: VisitPlanForm & VisitAuthor & { id: string }) =>
  put('/crmApp/visitPlan', plan)

export const getVisitPlanResultList = (params: Params) =>
  getRows<VisitPlanResult>('/crmApp/visitPlanResult/list', params)

export const postVisitPlanResult = (result: VisitResultForm & VisitAuthor) =>
  create('/crmApp/visitPlanResult', result)
