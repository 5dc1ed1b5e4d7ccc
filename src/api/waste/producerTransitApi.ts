import {
  create,
  type DataReply,
  getData,
  type ListReply,
  type Params,
  post,
  readByPost,
} from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

/** A stored package with the status of its transfer application. Weights are tonnes. */
export type TransitApplication = Served<
  {
    figureCode: string
    /** "DSQ" may be applied for, "YSQ" is applied for, "YTH" was sent back. */
    applyStatus: string
    wasteId: string
    wasteName: string
    wasteCode: string
    wasteType: string
    weight?: number
    receiptTime: string
    receiveCompanyName?: string
    transitTime?: string
    /** "Y" once it has left the store. */
    know?: string
  },
  'figureCode'
>

export type TransitInfo = Served<{
  figureCode?: string
  transitTime?: string
  wasteName?: string
  wasteType?: string
  wasteCode?: string
  weight?: number
  receiveTime?: string
  sendTansitTime?: string
  receiveCompanyName?: string
  receiveUserName?: string
  receiveUserPhonenumber?: string
  trackingCompanyName?: string
  driver?: string
  driverPhone?: string
  trackCarNumber?: string
  transitCode?: string
}>

/** A receiving unit's licence, with its contracts and their waste codes. */
export interface Licence {
  text: string
  value: string
  address?: string
  children?: {
    value: string
    children?: { value: string; contractWeight?: number }[]
  }[]
}

export interface TransitForm {
  transitListVoList: readonly TransitApplication[]
  address: string
  wasteId: string
  wasteName: string
  wasteCode: string
  cfLicenseNumber: string
  contractList?: Licence | undefined
  contractCode: string
  contractWeight: number
  transferWeight: number
  transitTime: string
}

/** The page is nested in `rows`; `sum` is the weight of the whole stock. */
export interface TransitReply {
  code: number
  rows?: ListReply<TransitApplication> | null
  sum?: number | string | null
}

const transit = '/biz/waste/transitOrder'

export const gettransitOrderList = (query: Params, pageNum: number, pageSize: number) =>
  readByPost(
    `${transit}/applyList?pageNum=${pageNum}&pageSize=${pageSize}`,
    query,
  ) as unknown as Promise<TransitReply>

export const genGetOrgList = (query: { wasteCode: string }) =>
  getData<Licence[]>(`${transit}/genGetOrgList`, query)

export const sendApplyTransit = (form: TransitForm): Promise<DataReply> =>
  create(`${transit}/cfApplyTransit`, form)

export const getTranitInfo = (query: { figureCode: string }) =>
  getData<TransitInfo>(`${transit}/getTranitInfo`, query)

export const editTranit = (form: TransitInfo) => post(`${transit}/editTranit`, form)

export const getCompany = (query?: { companyType: string }) =>
  getData<Served<{ id: Id; companyName: string; address: string }, 'id'>[]>(
    '/biz/app/company/getList',
    query,
  )
