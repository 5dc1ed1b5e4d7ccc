import type { Id } from '@/utils/serverData'
import { getRows, post, type Params } from './request'

export { getTrackingCompany } from './transitOrderApi'

export interface DriverCar {
  receiveCompanyId: Id
  trackCarNumber: string
  supercargo: string
  supercargoPhone: string
  trackDriverName: string
  ysContactPhone: string
  /** The id of the car, not of a person. */
  trackDriverId: Id
  /** The driver's user id. */
  driverId: Id
}

export const dispatchVehicles = (body: { detailIds: Id[]; driverCar: DriverCar }) =>
  post('/biz/app/trackingOrder/dispatchVehicles', body)

export const getReceptionCompany = (query?: Params) =>
  getRows('/biz/company/receptionCompany/list', query)
