import { getRows, type Params } from './request'

export interface TransportCompany {
  id: string
  name: string
  contact: string
  mobile: string
  address: string
}

export const getTrackingCompany = (query?: Params) =>
  getRows<TransportCompany>('/biz/company/trackingCompany/list', query)
