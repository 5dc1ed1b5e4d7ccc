/*
 * Serves a transport company's bookings: listing them, giving them a vehicle and crew, and
 * recording the trips of the drivers. Each route turns its call into bookings, by id, by tracking
 * number or through ordersOf, and passes them to the transfer records, which hold the state and
 * make the changes. The list and the ledger both start from ordersOf, so a caller has the same
 * scope in each.
 */
import { Role } from '../../../src/utils/roles'
import type { Api, Call } from '../core/api'
import { filter, listOf, page, refuse, type Values } from '../core/engine'
import { serveLedger } from '../core/ledger'
import { requireRole } from '../records/partners'
import { trackingRow } from '../records/transferRows'
import {
  addToTrip,
  affirmLoading,
  arrivePoint,
  assignCar,
  type Crew,
  endTrip,
  loadingLines,
  requireDriver,
  startTrip,
  trackingByNumber,
  trackingOrders,
  tripOf,
} from '../records/transfers'
import { crewOf, vehiclesOfCompany } from '../records/vehicles'

const byIds = ({ body }: Call) => listOf(body['detailIds']).map((id) => trackingOrders.get(id))

const byNumbers = ({ body }: Call) =>
  listOf(body).map(
    (line) => trackingByNumber((line as Values)['trackingNumber']) ?? refuse('数据不存在'),
  )

/** Drivers see their own orders, except those held by a request; the office sees all. */
function ordersOf({ user }: Call) {
  requireRole(user, Role.carrierAdmin, Role.dispatcher, Role.transportDriver)
  // The first role alone decides the view. A booking without a crew compares undefined with the
  // user's id, so a driver does not see it until it is assigned.
  return trackingOrders.rows.filter((row) =>
    user.roles[0] === Role.transportDriver
      ? row.crew?.driverId === user.id && !row.requestId
      : row.carrierId === user.company.companyId,
  )
}

function crewIn({ body, user }: Call): Crew {
  const given = (body['driverCar'] ?? {}) as Values
  // The field trackDriverId is compared with the vehicle's id. The search covers the caller's own
  // company, so another company's vehicle is refused like one that does not exist.
  const car =
    vehiclesOfCompany(user.company.companyId).find(
      ({ id }) => id === String(given['trackDriverId']),
    ) ?? refuse('请选择运输车辆')
  if (car.isInRepair) refuse('该车辆维护中，不能派车')
  const { drivers, escorts } = crewOf(car)
  const driver = drivers.find(({ userId }) => userId === String(given['driverId']))
  // The driver is matched by user id but the escort by phone number, which must arrive as a
  // string. Both must be in the crew of the chosen vehicle.
  const escort = escorts.find(({ driverPhone }) => driverPhone === given['supercargoPhone'])
  if (!driver || !escort) refuse('所选人员不属于该车辆')
  return {
    carNumber: car.carNum,
    driverId: driver.userId,
    driver: driver.driver,
    driverPhone: driver.driverPhone,
    supercargo: escort.driver,
    supercargoPhone: escort.driverPhone,
  }
}

/** The transport company's bookings, their dispatch and the drivers' trips. */
export default function trackingOrderArea(api: Api): void {
  const root = '/biz/app/trackingOrder'

  api.get(`${root}/list`, (call) => {
    const { query } = call
    const { figureCode, wasteId, isAsc } = query
    // An order stays when at least one of its packages passes the package filters; a length of 0
    // drops it.
    const orders = ordersOf(call).filter(
      ({ order }) =>
        filter(order.packages, { figureCode, wasteId }, { figureCode: 'has', wasteId: 'is' })
          .length,
    )
    const rows = filter(orders.map(trackingRow), query, {
      sendCarStatus: 'is',
      transportStatus: 'is',
      acceptCompanyId: 'is',
      carNumber: 'is',
      transitTime: 'is',
      transportNumber: 'has',
      transitCode: 'has',
      wasteName: 'has',
      areaName: 'has',
      driver: 'has',
      driverName: ['driver', 'has'],
      cfCompany: ['cfCompanyName', 'has'],
      hsCompany: ['hsCompanyName', 'has'],
      'params[beginTime]': ['transitTime', 'from'],
      'params[endTime]': ['transitTime', 'to'],
    })
    // Sorts the latest transitTime first, and 'asc' then reverses that: times 1, 2, 3 come out as
    // 3, 2, 1 for 'desc' and as 1, 2, 3 for 'asc'. Without isAsc the rows are not sorted here.
    if (isAsc) rows.sort((a, b) => b.transitTime.localeCompare(a.transitTime))
    return page(isAsc === 'asc' ? rows.reverse() : rows, query)
  })
  api.post(`${root}/dispatchVehicles`, (call) => assignCar(call.user, byIds(call), crewIn(call)))

  api.get(`${root}/getInTransitList`, ({ user }) => tripOf(user).map(trackingRow))
  api.post(`${root}/startOrEndTask`, (call) => {
    // A type such as 'pause' finds no function and is refused before the ids are looked up.
    const act = { start: startTrip, end: endTrip }[String(call.body['type'])] ?? refuse('参数错误')
    act(call.user, byIds(call))
  })
  api.post(`${root}/addTask`, (call) => addToTrip(call.user, byIds(call)))
  api.post(`${root}/arrivePoint`, (call) => {
    const { fromStep, destinationStatus } = call.body
    arrivePoint(call.user, byIds(call), Number(fromStep), Number(destinationStatus))
  })
  api.post(`${root}/getAffirmList`, (call) => {
    const rows = byNumbers(call)
    // byNumbers searches without regard to the caller, so this check has to run before the loading
    // lines are returned.
    requireDriver(call.user, rows)
    return loadingLines(rows)
  })
  api.post(`${root}/driverAffirm`, (call) => affirmLoading(call.user, byNumbers(call)))

  serveLedger(api, 'wasteTransportLedger', {
    // Rows need a startTime because the ledger uses it as its time field. The office also loses
    // the bookings held by a request here, which ordersOf would still give it.
    rows: (call: Call) =>
      ordersOf(call)
        .filter((row) => row.startTime && !row.requestId)
        .map(trackingRow),
    time: 'startTime',
    columns: {
      transitCode: '运输单号',
      totalQuantity: '危废数量',
      totalWeight: '危废重量（吨）',
      cfContactUser: '联系人',
      cfContactPhone: '联系电话',
      ysCompanyName: '运输单位',
      carNumber: '运输车辆',
      driver: '运输人员',
      actualWeight: '实际重量（吨）',
      startAddress: '运输起点',
      endAddress: '运输终点',
      transitTime: '发起运输时间',
      startTime: '出车时间',
      endTime: '结束时间',
    },
  })
}
