/*
 * Sends a company's transfer application for its own packages and re-exports the lookups that go
 * with it.
 */
import { create } from '@/api/request'
import type { Id } from '@/utils/serverData'
import type { TransitApplication } from './producerTransitApi'

export { getCompany, gettransitOrderList } from './producerTransitApi'
export { getWasteList } from './wasteCommonApi'

interface PlantApplication {
  data: readonly TransitApplication[]
  receiveCompanyId: Id
  /** Where the waste is collected. */
  address: string
  wasteId: ''
  transitTime: string
  /** In tonnes. */
  weight: number
}

/**
 * Packages go under `data` here; the producer's function of the same name sends them as
 * `transitListVoList`.
 */
export const sendApplyTransit = (application: PlantApplication) =>
  create('/biz/waste/transitOrder/applyTransit', application)
