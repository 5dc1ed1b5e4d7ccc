/*
 * Flattens transfer records into the field names that clients receive, and searches transit
 * orders. The two row builders change nothing: they read an order and its haul as they stand at
 * the call, so a row must be built again after a step. A tracking row starts from the haul and
 * reaches its order through it, while a transit row starts from the order and looks the haul up by
 * transport number.
 */
import { filter, round, type Values } from '../core/engine'
import { total } from '../core/sums'
import { carriers } from './partners'
import {
  awaitsLoading,
  isOutside,
  joined,
  trackingByNumber,
  type TrackingOrder,
  type TransitOrder,
} from './transfers'

/**
 * Treats the earth as flat around `a`, counting 111.2 km to a degree, which suits short hauls.
 * Swapping the points can shift the result slightly, since only the latitude of `a` scales the
 * east-west part.
 */
function kilometres(a: { lat: number; lng: number }, b: { lat: number; lng: number }): number {
  // Degrees of longitude shrink towards the poles: at latitude 60 the cosine is 0.5, so one degree
  // apart counts as 0.5, or 55.6 km.
  const east = (a.lng - b.lng) * Math.cos((a.lat * Math.PI) / 180)
  return round(Math.hypot(a.lat - b.lat, east) * 111.2, 1)
}

/** Returns a tracking order as the server sends it. */
export function trackingRow(row: TrackingOrder) {
  const { order, crew } = row
  const { from, to } = order
  // May find no carrier, or one without a latitude; `ysToCfDistance` is then null.
  const depot = carriers.find(({ id }) => id === row.carrierId)
  return {
    id: row.id,
    transportNumber: row.transportNumber,
    transitCode: order.transitCode,
    transitTime: order.transitTime.slice(0, 10),
    sendCarStatus: crew ? 'YPC' : 'DPC',
    sendCarTime: crew?.sendCarTime ?? null,
    // An order under an open request must not keep the driver from starting another trip.
    transportStatus: row.requestId ? 'DYS' : row.transportStatus,
    fromStep: row.startTime ? row.fromStep : null,
    destinationStatus: row.destinationStatus,
    startTime: row.startTime ?? null,
    endTime: row.endTime ?? null,
    companyId: row.carrierId,
    ysCompanyName: row.carrierName,
    carNumber: crew?.carNumber ?? null,
    driver: crew?.driver ?? null,
    driverPhone: crew?.driverPhone ?? null,
    supercargo: crew?.supercargo ?? null,
    fromCompanyId: from.companyId,
    cfCompanyName: from.companyName,
    cfContactUser: order.contact,
    cfContactPhone: order.contactPhone,
    areaName: from.city,
    startAddress: order.address,
    cfLat: String(from.lat),
    cfLng: String(from.lng),
    acceptCompanyId: to.companyId,
    hsCompanyName: to.companyName,
    hsContactUser: to.contact,
    hsContactPhone: to.contactPhone,
    endAddress: to.address,
    hsLat: String(to.lat),
    hsLng: String(to.lng),
    wasteName: joined(order, 'wasteName'),
    typeName: joined(order, 'wasteType'),
    totalQuantity: order.packages.length,
    totalWeight: total(order.packages),
    actualWeight: row.actualWeight ?? null,
    ysToCfDistance: depot?.lat ? kilometres(depot, from) : null,
    remark: row.remark,
  }
}

/** "" until there is a loading to confirm, "DQR" while it waits, "YQR" afterwards. */
function affirmStateOf(haul: TrackingOrder | undefined): string {
  // Compares with undefined so that a recorded weight of 0 would still count as confirmed.
  if (haul?.actualWeight !== undefined) return 'YQR'
  return haul && awaitsLoading(haul) ? 'DQR' : ''
}

/** Returns a transit order as the server sends it to the dispatcher and the salesperson. */
export function transitRow(order: TransitOrder) {
  // Undefined before the dispatch, which yields no car, "N" for `otherCompany` and an empty
  // confirmation state.
  const haul = trackingByNumber(order.transportNumber)
  return {
    id: order.id,
    transitCode: order.transitCode,
    transferStatus: order.transferStatus,
    companyName: order.from.companyName,
    operatorName: order.contact,
    phonenumber: order.contactPhone,
    cfContacts: order.contact,
    cfContactPhone: order.contactPhone,
    applyTime: order.applyTime,
    transitTime: order.transitTime,
    transportNumber: order.transportNumber ?? null,
    carNumber: haul?.crew?.carNumber ?? null,
    otherCompany: haul && isOutside(haul) ? 'Y' : 'N',
    driverAffirmState: affirmStateOf(haul),
    weight: total(order.packages),
    wasteName: joined(order, 'wasteName'),
    wasteList: order.packages.map(({ figureCode, wasteName, wasteType, wasteCode, ...row }) => ({
      figureCode,
      wasteName,
      wasteType,
      wasteCode,
      weight: row.weight,
      wasteWeight: row.weight,
      packTypeName: row.packType,
    })),
  }
}

/** Filters orders by state, booking number, city, booked day and search text (`code`). */
export function searchOrders(orders: TransitOrder[], query: Values): TransitOrder[] {
  // Lifts the nested values to the top level for the filter and keeps the original under `order`,
  // so callers get back the stored objects and not these copies. The line breaks keep a search
  // text from matching across two neighbouring values.
  const rows = orders.map((order) => ({
    ...order,
    order,
    city: order.from.city,
    words: [order.transitCode, order.from.companyName, joined(order, 'wasteName')].join('\n'),
  }))
  return filter(rows, query, {
    transferStatus: 'is',
    transitCode: 'is',
    address: ['city', 'has'],
    startDeliveryTime: ['transitTime', 'from'],
    endDeliveryTime: ['transitTime', 'to'],
    code: ['words', 'has'],
  }).map((row) => row.order)
}
