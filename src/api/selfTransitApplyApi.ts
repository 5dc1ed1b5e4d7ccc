import type { Id, Served } from '@/utils/serverData'
import type { TransitApplication } from './producerTransitApi'
import { getData, post, type Params } from './request'

export { gettransitOrderList } from './producerTransitApi'
export { getWasteList } from './wasteCommonApi'

export type Disposer = Served<{ id: Id; companyName: string; address: string }, 'id'>

export interface PlantApplication {
  data: readonly TransitApplication[]
  receiveCompanyId: Id
  /** Where the waste is collected. */
  address: string
  wasteId: ''
  transitTime: string
  /** In tonnes. */
  weight: number
}

export const getCompany = (query: Params) => getData<Disposer[]>('/biz/app/company/getList', query)

export const sendApplyTransit = (application: PlantApplication) =>
  post('/biz/waste/transitOrder/applyTransit', application)
