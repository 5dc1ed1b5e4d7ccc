/*
 * Wraps the requests for shipping stored packages out. Scanned labels go to `sweep`, the scanned
 * packages are read back through `loadSweep`, and the rows are then sent to `verify`. A manual
 * handover has its own list and is sent to `manualVerify` together with the recipient.
 */
import { create, getData, getRows, type ListReply, type Params, post } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** A stored package that is being shipped out. Weights are tonnes. */
export type DeliveryOrder = Served<
  {
    id: string
    figureCode: string
    wasteName: string
    wasteType: string
    wasteCode: string
    receiveCompanyName: string
    trackingNumber: string
    carNumber: string
    /** Weight at storage. */
    weight?: number | string
    /** Weight at warehouse-out. */
    checkWeight?: number | string | null
    remark?: string | null
    deliveryTime?: string
    /** 2 for a manual handover to a disposer. */
    deliveryType?: number
    manualCompanyName?: string
    manualName?: string
    manualTel?: string
  },
  'id'
>

const deliveries = '/biz/waste/deliveryOrder'

/**
 * Two labels are sent as two objects, each with its own `figureCode`, not as plain strings. The
 * reply splits them into `okList` and `failList`; either list, or the whole result, may be null.
 */
export const deliveryOrderSweep = (codes: { figureCode: string }[]) =>
  create<{ okList?: DeliveryOrder[] | null; failList?: unknown[] | null } | null>(
    `${deliveries}/sweep`,
    codes,
  )

/** The scanned packages are returned in `data`. */
export const getDeliveryOrderLoadSweepList = (query: Params) =>
  getData<DeliveryOrder[]>(`${deliveries}/loadSweep`, query) as Promise<
    Omit<ListReply, 'rows'> & { data?: DeliveryOrder[] }
  >

/**
 * Unlike the scanned list, this one is typed with its packages in `rows`.
 */
export const getDeliveryOrderLanualList = (query: Params) =>
  getRows<DeliveryOrder>(`${deliveries}/manual`, query)

export const getDeliveryInfo = (query: Params) =>
  getRows<DeliveryOrder>(`${deliveries}/getDeliveryInfo`, query)

export const getDeliveryOrderSweepDeletePitch = (body: { id: string }) =>
  post(`${deliveries}/sweepDeletePitch`, body)

/**
 * Sends the packages as a bare array, whereas `postDeliveryOrder` wraps them in
 * `transitListVoList`.
 */
export const saveDeliveryOrder = (rows: readonly DeliveryOrder[]) =>
  create(`${deliveries}/verify`, rows)

export const getManualDeliveryList = (query: Params) =>
  getRows<DeliveryOrder>(`${deliveries}/getManualDeliveryList`, query)

/**
 * The recipient is given once, beside the packages, and so covers the whole list.
 */
export const postDeliveryOrder = (body: {
  manualCompanyName: string
  manualName: string
  manualTel: string
  transitListVoList: readonly DeliveryOrder[]
}) => create(`${deliveries}/manualVerify`, body)

export const getDeliveryTransitCode = (query?: Params) =>
  getData(`${deliveries}/getTransitCode`, query)

export const getDriverVerifyList = (query?: Params) =>
  getData(`${deliveries}/getDriverVerifyList`, query)

/**
 * The compiler accepts any body here, so the caller alone is responsible for its shape.
 */
export const saveBothwayVerify = (body: unknown) => create(`${deliveries}/bothwayVerify`, body)
