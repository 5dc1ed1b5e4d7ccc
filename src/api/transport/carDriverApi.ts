import { getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

interface Papers {
  licenseValidityPeriod: string
  professionalValidityPeriod: string
}

export type Crews = Served<{
  driverList: (Papers & { driver: string; driverPhone: string; userId: Id })[]
  supercargoList: (Papers & { supercargo: string; supercargoPhone: string })[]
}>

/** The plate is `carNumber` in the dictionary and `carNum` in the look-ups by driver. */
export type Car = Served<
  {
    id: Id
    carNumber: string
    carNum: string
    /** Trailer plate. */
    carNumHang: string
    carModel: string
    /** Tonnes. */
    carLoadCapacity: number | string
    annualReviewTime: string
    approvedDriveModel: string
    insuranceValidityPeriod: string
  },
  'id'
>

const root = '/biz/app/carDriver'

export const getCarDriverDict = (query?: Params) => getData<Car[]>(`${root}/getList`, query)

/** The crew of one car; without an id those of all cars, where a person may repeat. */
export const getDriverSupercargoList = (query?: { id: Id }) =>
  getData<Crews | null>(`${root}/getDriverSupercargoList`, query)

export const getInfoListByDriver = (query: { id: Id; driver: string }) =>
  getData<Car & Crews>(`${root}/getInfoListByDriver`, query)

export const getCarInfoListByDriver = (query: { driver: string }) =>
  getData<Car[] | null>(`${root}/getCarInfoListByDriver`, query)

export const getCarDriver = (query?: Params) => getRows<Car>('/biz/carDriver/list', query)

export { getCompany } from '@/api/waste/producerTransitApi'
