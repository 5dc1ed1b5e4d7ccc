import { create, getData, type Params, put, writeByGet } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export { getBranchList, getHSCompanyList as getReceptionCompany } from '@/api/waste/wasteCommonApi'
export {
  getCarTracksRecord,
  getCarTracksRecordDetais,
  postCarTracks,
} from './tripartiteTransferApi'

type Figure = number | string

/** The producer where the waste is collected. */
export interface ProducerBlock {
  carNumber: string
  companyName: string
  latitude: Figure
  longitude: Figure
  province: string
  city: string
  district: string
  address: string
  contact: string
  contactPhone: string
  /** The payee's mobile number. */
  phoneId: string
  licenseNumber: string
  businessImgUrl: string
}

/** A collection unit (`hs…`) and one of its branches (`point…`). */
export interface Destination {
  hsCompanyId: Id
  hsCompanyName: string
  hsLongitude: Figure
  hsLatitude: Figure
  hsAddress: string
  pointId: Id
  pointName: string
  pointLongitude: Figure
  pointLatitude: Figure
  pointAddress: string
}

export interface ServicePhotos {
  waiterFrontImgUrl: string
  waiterQueenImgUrl: string
}

export interface RegistrationLine {
  ylRegisterType: 'DC' | 'ZHWF'
  wasteSource: 'WLWF'
  wasteId: Id
  wasteAliasName?: string
  cellType?: string
  quantity?: Figure
  /** Tonnes. */
  weight: Figure
  /** Yuan per tonne. */
  wastePrice: Figure
  totalMoney: Figure
  payStatus: 0
}

export interface Registration {
  sysAccount: ProducerBlock
  wmsSocialSource: Destination & ServicePhotos
  generationOrders: RegistrationLine[]
}

export interface HaulLine {
  wasteId: Id
  wasteType: string
  wasteCode: string
  wasteName: string
  cellType: string
  /** The number of batteries: written as `quantity`, read back as `packQuantity`. */
  quantity: Figure
  packQuantity: Figure
  weight: Figure
  wastePrice: Figure
  totalMoney: Figure
  /** 0 unpaid, 1 paying, 2 paid, 3 failed. */
  payStatus: Id
  trackCompanyName: string
  carNumber: string
  driver: string
  driverPhone: string
}

/** A registration as the server returns it. */
export interface HaulOrder extends Destination, ServicePhotos {
  id: Id
  tripartiteName: string
  tripartiteLatitude: Figure
  tripartitelongitude: Figure
  tripartiteAddress: string
  tripartiteContact: string
  tripartiteContactPhone: string
  phoneId: string
  licenseNumber: string
  businessImgUrl: string
  totalMoney: Figure
  generationOrderVoList: HaulLine[]
}

/** One line of a registration in the list; the lines of an order share `id` and `payNo`. */
export type HaulRow = Served<
  Destination &
    HaulLine & {
      id: Id
      payNo: string
      payTime: string
      receiptStatus: string
      ylRegisterType: string
      tripartiteName: string
    }
>

const path = '/biz/socialSource'

export const getCarNumber = () => getData<Served<{ carNum: string }>[]>(`${path}/getCarNumber`)

export const postTripartiteCompany = (registration: Registration) =>
  create<Served<{ totalMoney: Figure; phoneId: string; payNo: string }>>(path, registration)

export const getTripartiteCompany = (query: Params) => writeByGet(`${path}/depart`, query)

export const postAffirmUnit = (body: object) => put(`${path}/affirmUnit`, body)

export { putTripartiteCompanyEndHaul as postEndHaul } from '@/api/waste/wasteCommonApi'
