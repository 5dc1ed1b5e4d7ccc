import { getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

/** A booking to carry one producer's (`cf`) waste to one receiving unit (`hs`). */
export type TrackingOrder = Served<
  {
    id: Id
    transportNumber: string
    transitCode: string
    /** The booked date. */
    transitTime: string
    /** "DPC" waiting for a car, "YPC" dispatched. */
    sendCarStatus: string
    sendCarTime: string
    /** "DYS" waiting, "YDCFDW" at the producer, "YSZ" in transit, "YWC" completed. */
    transportStatus: string
    /** 1 on the way to the producer, 2 arrived, 3 loaded. */
    fromStep: number | string
    /** 1 on the way to the receiving unit, 2 arrived. */
    destinationStatus: number | string
    startTime: string
    endTime: string
    companyId: Id
    ysCompanyName: string
    carNumber: string
    driver: string
    driverPhone: string
    fromCompanyId: Id
    cfCompanyName: string
    cfContactUser: string
    cfContactPhone: string
    startAddress: string
    cfLat: number | string
    cfLng: number | string
    acceptCompanyId: Id
    hsCompanyName: string
    hsContactUser: string
    hsContactPhone: string
    endAddress: string
    hsLat: number | string
    hsLng: number | string
    wasteName: string
    typeName: string
    totalQuantity: number | string
    /** Tonnes, as booked. */
    totalWeight: number | string
    /** Tonnes, as loaded. */
    actualWeight: number | string
    /** Kilometres from the transport company to the producer. */
    ysToCfDistance: number | string
  },
  'id'
>

export const getTrackingOrder = (query: Params) =>
  getRows<TrackingOrder>('/biz/app/trackingOrder/list', query)
