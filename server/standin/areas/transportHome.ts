/*
 * Works out the figures on a transport company's home: vehicles, people, tonnes, open tasks and
 * alarms. They are derived from the records on each call, and nothing is stored here. All but the
 * alarms draw on haulsOf, which checks the role and limits the hauls to the caller's company.
 */
import { Role } from '../../../src/utils/roles'
import type { Api, Call } from '../core/api'
import { shares, total, within } from '../core/sums'
import { alarmsOf } from '../records/alarms'
import { requireRole } from '../records/partners'
import { staff } from '../records/staff'
import { isOnTheRoad, type TrackingOrder, trackingOrders } from '../records/transfers'
import { vehiclesOfCompany } from '../records/vehicles'

/** The alarms of the transport company's home, by the type of their messages. */
const transportAlarms = {
  delayedUnassignedCar: 'CQWPC',
  adventPersonID: 'RYZJLQ',
  delayedPersonID: 'RYZJCQ',
  adventCarID: 'CLZJLQ',
  delayedCarID: 'CLZJCQ',
  maintenanceCar: 'CLWH',
  otherWarn: 'QTYC',
}

function haulsOf({ user }: Call) {
  requireRole(user, Role.carrierAdmin, Role.dispatcher, Role.transportDriver)
  // Drivers get the hauls of the whole company here, not just their own.
  return trackingOrders.rows.filter((row) => row.carrierId === user.company.companyId)
}

/**
 * Testing for undefined counts a recorded weight of 0 as loaded. loads relies on this when it
 * reads out!.weight, so the packages of a loaded haul must have their out record.
 */
const isLoaded = (row: TrackingOrder) => row.actualWeight !== undefined

/** Tonnes by waste: as weighed out once loaded, as booked before. */
const loads = (rows: TrackingOrder[]) =>
  rows.flatMap((haul) =>
    haul.order.packages.map(({ wasteName, weight, out }) => ({
      wasteName,
      weight: isLoaded(haul) ? out!.weight : weight,
      day: haul.endTime?.slice(0, 10) ?? '',
    })),
  )

/** The figures on a transport company's home. */
export default function transportHomeArea(api: Api): void {
  const crewsOnTheRoad = (call: Call) =>
    haulsOf(call)
      .filter(isOnTheRoad)
      .map((row) => row.crew!)

  api.get('/biz/app/homePage/getCarStatistics', (call) => {
    const cars = vehiclesOfCompany(call.user.company.companyId)
    // One vehicle may carry several hauls; three hauls on two vehicles count as 2.
    const inProgressCar = new Set(crewsOnTheRoad(call).map((crew) => crew.carNumber)).size
    const maintenanceCar = cars.filter((car) => car.isInRepair).length
    // With 10 vehicles, 3 on the road and 2 in repair, 5 are idle. This holds as long as no
    // vehicle is in both groups.
    const idleCar = cars.length - inProgressCar - maintenanceCar
    return { totalCar: cars.length, inProgressCar, idleCar, maintenanceCar }
  })
  api.get('/biz/app/homePage/getTransportPersonStatistics', (call) => {
    const people = staff.rows.filter((one) => one.companyId === call.user.company.companyId)
    const phones = crewsOnTheRoad(call).flatMap((crew) => [crew.driverPhone, crew.supercargoPhone])
    // Crews are matched to staff by phone number. Counting people instead of phones means that
    // someone on two hauls counts once.
    const inProgressPerson = people.filter((one) => phones.includes(one.driverPhone)).length
    return {
      totalPerson: people.length,
      inProgressPerson,
      idlePerson: people.length - inProgressPerson,
    }
  })

  api.get('/biz/app/homePage/getTransportVolume', (call) => {
    const hauls = haulsOf(call)
    // The requested type narrows the finished loads alone; the running and waiting totals ignore
    // it.
    const done = within(loads(hauls.filter((row) => row.endTime)), call.query['type'])
    const running = loads(hauls.filter(isOnTheRoad))
    return {
      totalComplete: total(done),
      totalDuring: total(running),
      totalToBeTransported: total(loads(hauls.filter((row) => !row.endTime && !isOnTheRoad(row)))),
      dataList: shares([...done, ...running]),
    }
  })
  api.get('/biz/app/homePage/getTransportAgencyMatters', (call) => {
    const open = haulsOf(call).filter((row) => !row.endTime)
    // A haul moves through these tasks in turn: without a crew it counts under dispatchCarTask,
    // with a crew but no actual weight under confirmExFactory, and once weighed under
    // confirmToFactory until it has an endTime.
    return {
      confirmExFactory: open.filter((row) => row.crew && !isLoaded(row)).length,
      confirmToFactory: open.filter(isLoaded).length,
      dispatchCarTask: open.filter((row) => !row.crew).length,
    }
  })
  api.get('/biz/app/homePage/getTransportAbnormalAlarm', ({ user }) =>
    Object.fromEntries(
      Object.entries(transportAlarms).flatMap(([name, type]) => {
        const rows = alarmsOf(user, type)
        // Each alarm gives two keys, such as maintenanceCar for the count and maintenanceCarList
        // for the rows. Both come from one call of alarmsOf, so they agree.
        return [
          [name, rows.length],
          [`${name}List`, rows],
        ]
      }),
    ),
  )
}
