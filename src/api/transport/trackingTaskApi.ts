import { create, getData, type Params, post, put, readByPost } from '@/api/request'
import type { TransitAffirmItem } from '@/api/waste/transitOrderApi'
import type { ReturnOrder } from '@/api/waste/wasteCommonApi'
import type { Id } from '@/utils/serverData'
import { getTrackingOrder, type TrackingOrder } from './trackingOrderListApi'

/** The load of one booking. It is sent back unchanged to confirm it. */
export type LoadingLine = TransitAffirmItem

export interface TripStep {
  destinationStatus: number
  fromStep: number
  detailIds: Id[]
}

type WithdrawRequest = TrackingOrder & { code: string; applyItem: string; returnReason: string }

const root = '/biz/app/trackingOrder'

export const getAddOrderList = getTrackingOrder

/** The calling driver's running trip; empty when there is none. */
export const getInTransitList = () => getData<TrackingOrder[] | null>(`${root}/getInTransitList`)

export const getFromStep = (query: Params) => getData(`${root}/getFromStep`, query)

export const startOrEndTask = (body: { type: 'start' | 'end'; detailIds: Id[] }) =>
  post(`${root}/startOrEndTask`, body)

export const addTask = (body: { type: 'start'; detailIds: Id[] }) => post(`${root}/addTask`, body)

export const arrivePointTask = (step: TripStep) => post(`${root}/arrivePoint`, step)

export const getAffirmList = (orders: Pick<LoadingLine, 'trackingNumber'>[]) =>
  readByPost<LoadingLine[] | null>(`${root}/getAffirmList`, orders)

export const driverAffirm = (lines: LoadingLine[]) => post(`${root}/driverAffirm`, lines)

export const withdrawOrder = (request: WithdrawRequest) =>
  create('/biz/returnOrder/withdrawOrder', request)

export const withdrawApply = (request: ReturnOrder) =>
  put('/biz/returnOrder/withdrawApply', request)
