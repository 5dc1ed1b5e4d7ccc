import {
  create,
  type DataReply,
  getData,
  getRows,
  type Params,
  put,
  serverRequest,
  writeByGet,
} from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export { getBranchList, getHSCompanyList as getReceptionCompany } from '@/api/waste/wasteCommonApi'

type Figure = number | string

interface PickupPlace {
  province: string
  city: string
  district: string
  address: string
  contact: string
  contactPhone: string
  /** Joined by commas. */
  sceneImgUrl?: string
  licenseNumber: string
  businessImgUrl: string
}

interface Load {
  /** Tonnes. */
  weight: Figure
  /** Yuan per tonne. */
  wastePrice: Figure
  totalMoney: Figure
  /** A label of the dictionary "transport_pack_type"; older records may hold the value. */
  packType: string
  packTypeRemark: string
  packQuantity: Figure
  remark: string
  payStatus: Id
}

export interface NewPickup extends PickupPlace {
  name: string
  latitude: Figure
  longitude: Figure
  generationOrder: Load & { wasteSource: 'WLWF'; wasteId: Id; wasteAliasName: string }
}

/** One load collected from one producer. */
export interface Pickup extends PickupPlace, Load {
  id: Id
  /** The load's id, by which a haul is started. */
  generationId: Id
  genCode: string
  genCompanyName: string
  wasteType: string
  wasteCode: string
  wasteName: string
  receiptStatus: string
  trackCompanyName: string
  trackCarNumber: string
  driver: string
  driverPhone: string
  hsCompanyName: string
  /** The collection unit's business address, despite its name. */
  trackingCompanyName: string
  createTime: string
}

export interface HaulStart {
  companyId: Id
  branchId: Id
  longitude: Figure
  latitude: Figure
  address: string
  generationIds: Id[]
}

/** A vehicle's trip from the producers to a collection unit. */
export interface Haul {
  ysCode: string
  /** "YS" while it runs. */
  status: string
  carNum: string
  driver: string
  startTime: string
  endTime: string
  /** The duration as text. */
  dateStr: string
  /** Kilometres: of this haul in the details, of its whole day in a list row. */
  totalDistance: Figure
  hsCompanyName: string
  childList: { cfCompanyName: string; cfDateTime: string; hsLat: Figure; hsLng: Figure }[]
  tracksList: { latitude: Figure; longitude: Figure }[]
}

export type HaulListRow = Served<Haul & { date: string; num: Figure; distance: Figure }>

const path = '/biz/tripartiteCompany1'

export const getCarNumber = () =>
  getData<Served<{ carNum: string; driver: string }>[]>(`${path}/getCarNumber`)

/** Declares that the vehicle has departed. */
export const getTripartiteCompany = (query: { trackCarNumber: string }) =>
  writeByGet(`${path}/depart`, query, 'always')

export const postCarTracks = (point: { plateNum: string; longitude: number; latitude: number }) =>
  serverRequest({ url: '/biz/carTracks', method: 'post', kind: 'always', data: point })

export const postTripartiteCompany = (pickup: NewPickup) => create(path, pickup)

/** Starts a haul; `data` is its `ysCode`. */
export const postAffirmUnit = (start: HaulStart) =>
  serverRequest<DataReply<string | null>>({
    url: `${path}/affirmUnit`,
    method: 'put',
    kind: 'create',
    data: start,
  })

export const postEndHaul = (ysCodes: [string]) => put(`${path}/endHaul`, ysCodes)

export const getCarTracksRecord = (query: Params) =>
  getRows<HaulListRow>('/biz/carTracksRecord/list', query)

export const getCarTracksRecordDetais = (query: { ysCode: string }) =>
  getData<Served<Haul>>('/biz/carTracksRecord/getInfoByCode', query)
