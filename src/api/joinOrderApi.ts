import { post } from './request'

/** Records on the main server that the national system has taken a step of an order. */
export const updateJoinOrder = (body: {
  id: string
  countryPlanNo: string
  nationalStatus: string
}) => post<{ redirectAppUrl?: string | null }>('/biz/socialSource/updateJoin', body)
