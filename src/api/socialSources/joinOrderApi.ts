import { post } from '@/api/request'

/** Records on the main server that an order step was completed in the national system. */
export const updateJoinOrder = (body: {
  id: string
  countryPlanNo: string
  nationalStatus: string
}) => post<{ redirectAppUrl?: string | null }>('/biz/socialSource/updateJoin', body)
