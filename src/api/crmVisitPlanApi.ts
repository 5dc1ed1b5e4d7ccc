import { getData, getRows, post, put, serverRequest, type ListReply, type Params } from './request'

export interface VisitPlanForm {
  clientId: string
  clientName: string
  visitDate: string
  visitForm: string
  visitPurpose: string
  remark: string
}

/** Who writes a plan or a result. */
export interface VisitAuthor {
  userId: string
  nickName: string
}

export interface VisitResultForm {
  visitPlanId: string
  finishTime: string
  visitResult: string
}

export interface VisitPlanResult extends VisitResultForm, VisitAuthor {
  id: string
}

export interface VisitPlan extends VisitPlanForm, VisitAuthor {
  id: string
  /** 1 once the visit was made. */
  status: 0 | 1 | '0' | '1'
  salesmanName?: string
  visitPlanResult?: VisitPlanResult[]
}

export interface VisitPlanReply extends ListReply<VisitPlan> {
  notVisitedTotal?: number
  visitedTotal?: number
}

export const getVisitPlanList = (params: Params) =>
  serverRequest<VisitPlanReply>({ url: '/crmApp/visitPlan/list', params })

export const getVisitPlanDetails = (query: { id: string }) =>
  getData<VisitPlan>(`/crmApp/visitPlan/${encodeURIComponent(query.id)}`, query)

export const postVisitPlan = (plan: VisitPlanForm & VisitAuthor) => post('/crmApp/visitPlan', plan)

export const putVisitPlan = (plan: VisitPlanForm & VisitAuthor & { id: string }) =>
  put('/crmApp/visitPlan', plan)

export const getVisitPlanResultList = (params: Params) =>
  getRows<VisitPlanResult>('/crmApp/visitPlanResult/list', params)

export const postVisitPlanResult = (result: VisitResultForm & VisitAuthor) =>
  post('/crmApp/visitPlanResult', result)
