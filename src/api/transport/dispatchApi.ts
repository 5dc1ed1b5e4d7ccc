import { post } from '@/api/request'
import type { Id } from '@/utils/serverData'

export { getReceptionCompany, getTrackingCompany } from '@/api/waste/transitOrderApi'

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
