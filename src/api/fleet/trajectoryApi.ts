import { getData, getRows, type ListReply, type Params, serverRequest } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

type Figure = number | string

/** A GPS point in WGS-84; `kilometer` is the odometer in units of 0.1 km. */
export type CarTrackPoint = Served<{ longitude: Figure; latitude: Figure; kilometer: Figure }>

export type CarRealTimeLocation = Served<{
  /** Longitude. */
  log: Figure
  lat: Figure
  carType: string
  carNumber: string
  driverName: string
  companyName: string
  wasteName: string
  /** Tonnes. */
  weight: Figure
  /** The store where the waste was bought. */
  unitName: string
}>

/** `status`: "YSZ" running, "KXZ" idle. */
export type CarTrajectory = Served<{ carNum: string; status: string }>

export type CarCounts = Served<{ carTotal: Figure; carRun: Figure; carIdle: Figure }>

export type OrderTrajectory = Served<{
  id: Id
  jointOrderCode: string
  generationCode: string
  /** "YSZ" running, "YWC" completed. */
  status: string
  tripartiteName: string
  hsCompanyName: string
  carNum: string
  driver: string
  driverPhone: string
  patcher: string
  wasteName: string
  /** Tonnes. */
  weight: Figure
  createTime: string
  duration: string
}>

export type TrajectoryStop = Served<{
  companyName: string
  address: string
  wasteName: string
  weight: Figure
  dateTime: string
}>

export type TrajectoryDetails = Served<{
  orderInfo: OrderTrajectory
  start: TrajectoryStop
  waypoints: TrajectoryStop[]
  /** Has no `dateTime` while the journey lasts. */
  end: TrajectoryStop
}>

export const getCarRealTimeList = (params?: Params) =>
  getData<CarRealTimeLocation[]>('/biz/carTracksRecord/getCarRealTimeLocation1', params)

export const getCarRoute = (params: { carNum: string; startTime: string; endTime: string }) =>
  getData<CarTrackPoint[]>('/biz/carTracksRecord/getCarTrack', params)

export const getCarTrajectory = (params: Params) =>
  serverRequest<ListReply<CarTrajectory> & CarCounts>({
    url: '/biz/socialSource/getCarNewTrajectory',
    params,
  })

/** The reply's `dateTime` is the total duration as text. */
export const getCarTrajectoryDetails = (params: Params) =>
  serverRequest<ListReply<TrajectoryDetails> & { dateTime?: string | null }>({
    url: '/biz/socialSource/getCarNewTrajectoryDetail',
    params,
  })

export const getOderTrajectory = (params: Params) =>
  getRows<OrderTrajectory>('/biz/socialSource/getOderTrajectory', params)

export const getOrderRoute = (params: { id: Id }) =>
  getData<CarTrackPoint[]>('/biz/carTracksRecord/getHistoricalRoute', params)

export const getOrderTrajectoryDetails = (params: { id: Id }) =>
  getData<TrajectoryDetails>('/biz/socialSource/getTrajectoryDetails', params)
