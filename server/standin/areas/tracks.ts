/*
 * Answers queries for vehicle positions and GPS tracks, and lets the desk move a running vehicle
 * forward. An order leads to its drive through trackOfOrder and a drive to its points through
 * pointsOf; reportedPoints and detailsOf then shape them for the reply. Every GET route is
 * registered through forOffice or forOwner, which check the caller before the handler runs. The
 * desk route writes to the same tracks that these handlers read.
 */
import type { Api, Handler } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, page, type Values } from '../core/engine'
import { total } from '../core/sums'
import { loadOf, type Order, orders } from '../records/orders'
import { isDelivered, isRunning, ordersOn, trackOfOrder, tracksOf } from '../records/orderTracks'
import { checkOffice } from '../records/staff'
import { durationText, pointsOf, timeOf, toGps, type Track, tracks } from '../records/tracks'
import { accountsOn, collectionVehicles, vehicleOf } from '../records/vehicles'

/** The points of consecutive drives as a GPS unit reports them: WGS-84, odometer in 0.1 km. */
function reportedPoints(drives: Track[], from = -Infinity, to = Infinity) {
  // In kilometres, and the same for each request. If the first drive is 25.3 km long, its readings
  // run from 128400 to 128653, and the second drive begins at 128653.
  let odometer = 12_840
  return drives.flatMap((drive) => {
    const points = pointsOf(drive)
    const start = odometer
    // Advances by the whole drive before the time window is applied, so a point keeps its reading
    // whichever window is requested. The drives must therefore be passed in the order they were
    // driven.
    odometer += points.at(-1)?.distance ?? 0
    return points
      .filter(({ time }) => time >= from && time <= to)
      .map((point) => ({ ...toGps(point), kilometer: Math.round((start + point.distance) * 10) }))
  })
}

/**
 * Subtracts the first point's time from the last one's, so points at 1000, 4000 and 9000 give
 * 8000. A track without points gives 0.
 */
function drivingTime(order: Order): number {
  const points = pointsOf(trackOfOrder(order))
  return (points.at(-1)?.time ?? 0) - (points[0]?.time ?? 0)
}

/**
 * Several lines of an order may carry the same waste. The Set names it once, so lines A, B, A read
 * A、B, while the weight is still the total of all three lines.
 */
const summaryOf = (order: Order) => ({
  id: order.id,
  jointOrderCode: order.generationId,
  generationCode: order.generationCode,
  status: isDelivered(order) ? 'YWC' : 'YSZ',
  tripartiteName: order.tripartiteName,
  hsCompanyName: order.hsCompanyName,
  carNum: order.carNum,
  driver: order.driver,
  driverPhone: order.driverPhone,
  patcher: order.patcher,
  wasteName: [...new Set(order.lines.map((line) => line.wasteName))].join('、'),
  weight: total(order.lines),
  createTime: order.createTime,
})

/**
 * Describes a round trip: start and end both use hsAddress, with the tripartite company as the one
 * stop between them. The stop takes the order's createTime as its time, while the start and end
 * times come from the track.
 */
function detailsOf(order: Order) {
  const { startTime, endTime } = trackOfOrder(order)
  const { wasteName, weight } = summaryOf(order)
  const { tripartiteName: companyName, tripartiteAddress: address, createTime: dateTime } = order
  return {
    orderInfo: { ...summaryOf(order), duration: durationText(drivingTime(order)) },
    start: { address: order.hsAddress, dateTime: startTime },
    waypoints: [{ companyName, address, wasteName, weight, dateTime }],
    end: { companyName: order.hsCompanyName, address: order.hsAddress, dateTime: endTime },
  }
}

const matches = (query: Values, ...texts: string[]) =>
  texts.some((text) => text.includes(String(query['query'] ?? '')))

/** Vehicle positions and GPS tracks, by vehicle and by order. */
export default function trackArea(api: Api, desk: Desk): void {
  const forOffice = (path: string, handler: Handler) =>
    api.get(path, (call) => {
      checkOffice(call.user)
      return handler(call)
    })
  // A transport company may also follow its own vehicles.
  const forOwner = (path: string, handler: Handler) =>
    api.get(path, (call) => {
      const owner = vehicleOf(call.query['carNum'])?.companyId
      // An unknown carNum leaves owner undefined, so the call falls back to the office check. The
      // result of checkOffice is not used, so it has to throw to keep the handler from running.
      if (!call.role.startsWith('ys_') || owner !== call.user.company.companyId)
        checkOffice(call.user)
      return handler(call)
    })

  forOffice('/biz/carTracksRecord/getCarRealTimeLocation1', () =>
    collectionVehicles().map((vehicle) => {
      const { carNum } = vehicle
      const drive = tracksOf(carNum).at(-1)
      // Takes the last point of the last drive, which relies on both lists being in time order. A
      // vehicle without drives is still listed, but without coordinates.
      const position = drive && pointsOf(drive).at(-1)
      const onBoard = ordersOn(carNum).find((order) => !isDelivered(order))
      return {
        log: position?.longitude,
        lat: position?.latitude,
        carType: vehicle.approvedDriveModel,
        carNumber: carNum,
        driverName: accountsOn(vehicle)[0]?.nickName,
        companyName: vehicle.companyName,
        wasteName: onBoard && summaryOf(onBoard).wasteName,
        weight: onBoard && loadOf(carNum),
        unitName: onBoard?.tripartiteName,
      }
    }),
  )

  forOwner('/biz/carTracksRecord/getCarTrack', ({ query }) =>
    reportedPoints(
      tracksOf(query['carNum']),
      timeOf(String(query['startTime'])),
      timeOf(String(query['endTime'])),
    ),
  )

  forOffice('/biz/carTracksRecord/getHistoricalRoute', ({ query }) =>
    reportedPoints([trackOfOrder(orders.get(query['id']))]),
  )

  forOffice('/biz/socialSource/getCarNewTrajectory', ({ query }) => {
    const rows = collectionVehicles()
      .filter((one) => matches(query, one.carNum, ...accountsOn(one).map((user) => user.nickName)))
      .map(({ carNum }) => ({ carNum, status: isRunning(carNum) ? 'YSZ' : 'KXZ' }))
    const carRun = rows.filter((row) => row.status === 'YSZ').length
    // Counted before the status filter, so the figures do not change with the status chosen. With
    // 5 matching vehicles, 2 of them running, the counts are 5, 2 and 3 even when the page lists
    // just those 2.
    const counts = { carTotal: rows.length, carRun, carIdle: rows.length - carRun }
    return page(filter(rows, query, { status: 'is' }), query, counts)
  })

  forOwner('/biz/socialSource/getCarNewTrajectoryDetail', ({ query }) => {
    const found = filter(ordersOn(query['carNum']), query, {
      startTime: ['createTime', 'from'],
      endTime: ['createTime', 'to'],
    }).sort((a, b) => a.createTime.localeCompare(b.createTime))
    // Sums the driving time of all the orders found, before paging, so the figure is the same on
    // each page.
    const dateTime = durationText(found.reduce((sum, order) => sum + drivingTime(order), 0))
    return page(found.map(detailsOf), query, { dateTime })
  })

  forOffice('/biz/socialSource/getOderTrajectory', ({ query }) => {
    // The filter makes a new array, so sorting does not reorder the stored rows. The summaries are
    // built before the status filter below because summaryOf computes the status.
    const rows = orders.rows
      .filter((order) => matches(query, order.carNum, order.driver))
      .sort((a, b) => b.createTime.localeCompare(a.createTime))
      .map(summaryOf)
    return page(
      filter(rows, query, {
        status: 'is',
        beginTime: ['createTime', 'from'],
        endTime: ['createTime', 'to'],
      }),
      query,
    )
  })

  forOffice('/biz/socialSource/getTrajectoryDetails', ({ query }) =>
    detailsOf(orders.get(query['id'])),
  )

  // Advances a running vehicle without waiting for the clock.
  desk.post('tracks/advance', ({ carNum, minutes }) => {
    for (const track of tracks.rows.filter((one) => one.carNum === carNum && !one.endTime)) {
      // The lead is in milliseconds and adds up over calls: 5 minutes requested twice gives
      // 600000.
      track.lead = (track.lead ?? 0) + Number(minutes) * 60_000
    }
  })
}
