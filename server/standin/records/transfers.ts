/**
 * A transfer: stored packages are applied for (a transit order), the plant dispatches the order to
 * a carrier (a tracking order), a crew fetches it, and the receiver takes it in (`receipts.ts`).
 * Each step checks everything before it changes anything, and refuses like a real server.
 */
import { Role } from '../../../src/utils/roles'
import { refuse, type Row, table } from '../core/engine'
import { total } from '../core/sums'
import { settle } from './messages'
import {
  type Actor,
  carriers,
  contactOf,
  hasAccounts,
  mayTake,
  outsideCarrierId,
  plantRoles,
  type Receiver,
  receiverOf,
  requireRole,
  type Site,
  siteOf,
} from './partners'
import { nextCode, now, type Package } from './producers'
import { deliver } from './receipts'

/** What a salesperson's transfer plan adds to an order. */
export interface TransferPlan {
  salesmanId: string
  isCar: string
  planPicture: string
  /** Final disposal destination by package id. */
  directions: Record<string, string>
  /** The bound temporary-worker request. */
  approvalId?: string
  affirmRemark?: string
}

export interface TransitOrder extends Row {
  transitCode: string
  transferStatus: 'DSP' | 'DZY' | 'YZY' | 'YTH'
  from: Site
  to: Receiver
  packages: Package[]
  /** Pick-up address and contact. */
  address: string
  contact: string
  contactPhone: string
  applicant: string
  applyTime: string
  /** The booked day; a plan also gives the time. */
  transitTime: string
  remark: string
  plan?: TransferPlan
  /** Set by the dispatch. */
  transportNumber?: string
  sendBackTime?: string
}

export interface Crew {
  carNumber: string
  /** The driver's account id; "" for an outside carrier. */
  driverId: string
  driver: string
  driverPhone: string
  supercargo: string
  supercargoPhone: string
}

export interface TrackingOrder extends Row {
  transportNumber: string
  order: TransitOrder
  carrierId: string
  carrierName: string
  createTime: string
  remark: string
  /** Present once a car is assigned. */
  crew?: Crew & { sendCarTime: string; dispatcher: string }
  transportStatus: 'DYS' | 'YDCFDW' | 'YSZ' | 'YWC'
  fromStep: number
  destinationStatus: number
  startTime?: string | undefined
  arriveTime?: string | undefined
  toDestinationTime?: string
  endTime?: string
  /** The weighed-out tonnes, set when the loading is confirmed. */
  actualWeight?: number
  /** The open withdraw or delay request that holds the order out of its trip. */
  requestId?: string | undefined
}

export const transitOrders = table<TransitOrder>(() => [])
export const trackingOrders = table<TrackingOrder>(() => [])

export const orderByCode = (code: unknown) =>
  code ? transitOrders.rows.find((row) => row.transitCode === code) : undefined

export const trackingByNumber = (number: unknown) =>
  number ? trackingOrders.rows.find((row) => row.transportNumber === number) : undefined

export const trackingOf = (row: Package) =>
  trackingByNumber(orderByCode(row.transitCode)?.transportNumber)

/** Returns the distinct values of a field of the order's packages, joined by "、". */
export const joined = (
  { packages }: TransitOrder,
  field: 'wasteName' | 'wasteType' | 'wasteCode',
) => [...new Set(packages.map((row) => row[field]))].join('、')

export function refuseUnless(isAllowed: unknown): asserts isAllowed {
  if (!isAllowed) refuse('当前状态不允许该操作！')
}

function requireSome(rows: readonly unknown[]): void {
  if (!rows.length) refuse('请选择数据')
}

export const mayApply = (row: Package) => row.place === 'ZK' && row.applyStatus !== 'YSQ'

type Application = Partial<Pick<TransitOrder, 'contact' | 'contactPhone' | 'remark' | 'plan'>> & {
  to: Receiver | undefined
  transitTime: unknown
  address: unknown
}

/** Applies for packages of one company. A salesperson's plan waits for confirmation first. */
export function apply(user: Actor, packages: Package[], application: Application): TransitOrder {
  const { to, plan } = application
  const transitTime = String(application.transitTime ?? '')
  requireSome(packages)
  if (!to) refuse('请选择危废去向')
  if (transitTime < now().slice(0, 10)) refuse('请选择今天以后的拉运日期')
  if (!application.address) refuse('请填写收运地点')
  if (!packages.every(mayApply)) refuse('所选危废已申请转运，请刷新后重试！')
  const from = siteOf(packages[0]!.companyId)
  if (to.companyId === from.companyId || !mayTake(to, packages)) refuse('该单位不能接收所选危废')

  const transitCode = nextCode('YY')
  for (const row of packages) Object.assign(row, { applyStatus: 'YSQ', transitCode })
  return transitOrders.add({
    transitCode,
    transferStatus: plan ? 'DSP' : 'DZY',
    from,
    to,
    packages,
    address: String(application.address),
    contact: application.contact ?? from.contact,
    contactPhone: application.contactPhone ?? from.contactPhone,
    applicant: user.nickName,
    applyTime: now(),
    transitTime,
    remark: application.remark ?? '',
    ...(plan && { plan }),
  })
}

export function affirmPlan(
  user: Actor,
  order: TransitOrder,
  more: Pick<TransferPlan, 'approvalId' | 'affirmRemark'> = {},
): void {
  requireRole(user, Role.salesperson)
  refuseUnless(order.transferStatus === 'DSP' && order.plan?.salesmanId === user.id)
  Object.assign(order.plan, more)
  order.transferStatus = 'DZY'
}

/** A plant manages the orders addressed to it and those that it applied for itself. */
export const isManagedBy = ({ company }: Actor, { from, to }: TransitOrder) =>
  to.companyId === company.companyId || from.companyId === company.companyId

function requireWaiting(user: Actor, orders: TransitOrder[]): void {
  requireRole(user, ...plantRoles)
  requireSome(orders)
  if (!orders.every((order) => isManagedBy(user, order))) refuse('数据不存在')
  refuseUnless(orders.every((order) => order.transferStatus === 'DZY'))
}

export function sendBack(user: Actor, orders: TransitOrder[]): void {
  requireWaiting(user, orders)
  for (const order of orders) {
    Object.assign(order, { transferStatus: 'YTH', sendBackTime: now() })
    for (const row of order.packages) {
      row.applyStatus = 'YTH'
      delete row.transitCode
    }
  }
}

export interface Dispatch {
  carrierId: unknown
  receiverId: unknown
  remark?: string
  /** Required for the outside carrier, whose car is assigned at once. */
  outside?: Omit<Crew, 'driverId'> & { carrierName: string }
}

export function dispatch(user: Actor, orders: TransitOrder[], given: Dispatch): TrackingOrder[] {
  requireWaiting(user, orders)
  const carrier =
    carriers.find(({ id }) => id === String(given.carrierId)) ?? refuse('请选择运输单位')
  const to = receiverOf(given.receiverId) ?? refuse('请选择收运终点')
  const outside = carrier.id === outsideCarrierId ? given.outside : undefined
  if (carrier.id === outsideCarrierId && !(outside && Object.values(outside).every(Boolean))) {
    refuse('请填写运输单位、车辆和人员信息')
  }
  if (
    orders.some(({ from, packages }) => from.companyId === to.companyId || !mayTake(to, packages))
  ) {
    refuse('该单位不能接收所选危废')
  }

  return orders.map((order) => {
    const transportNumber = nextCode('YD')
    Object.assign(order, { transferStatus: 'YZY', to, transportNumber })
    return trackingOrders.add({
      transportNumber,
      order,
      carrierId: carrier.id,
      carrierName: outside?.carrierName ?? carrier.name,
      createTime: now(),
      remark: given.remark ?? '',
      ...(outside && {
        crew: { ...outside, driverId: '', sendCarTime: now(), dispatcher: user.nickName },
      }),
      transportStatus: 'DYS',
      fromStep: 0,
      destinationStatus: 0,
    })
  })
}

export function assignCar(user: Actor, rows: TrackingOrder[], crew: Crew): void {
  requireRole(user, Role.carrierAdmin, Role.dispatcher)
  requireSome(rows)
  if (rows.some((row) => row.carrierId !== user.company.companyId)) refuse('数据不存在')
  if (rows.some((row) => row.crew)) refuse('所选订单已派车，请刷新后重试！')
  for (const row of rows) {
    row.crew = { ...crew, sendCarTime: now(), dispatcher: user.nickName }
    settle(row.transportNumber)
  }
}

/** A package may be scanned out once a car has been assigned to fetch it. */
export const isDueOut = (row: Package) => !row.out && !!trackingOf(row)?.crew

export interface OutLine {
  row: Package
  checkWeight: unknown
  remark?: unknown
}

/** Books packages out: to their transfer, or with `manual` to a disposer named by hand. */
export function bookOut(
  user: Actor,
  lines: OutLine[],
  manual?: NonNullable<Package['out']>['manual'],
): void {
  if (!lines.length) refuse('请选择出库数据')
  for (const { row, checkWeight, remark } of lines) {
    if (row.companyId !== user.company.companyId) refuse('数据不存在')
    refuseUnless(manual ? mayApply(row) : isDueOut(row))
    if (!(Number(checkWeight) > 0)) refuse('出库重量必须大于0')
    if (Number(checkWeight) !== row.weight && !remark) refuse('请填写出入库重量偏差说明！')
  }
  for (const { row, checkWeight, remark } of lines) {
    row.place = 'YCK'
    row.out = {
      deliveryCode: nextCode('CK'),
      weight: Number(checkWeight),
      remark: String(remark ?? ''),
      time: now(),
      operator: user.nickName,
      ...(manual && { manual }),
    }
  }
}

/** Books out what is left of an order at its stored weight, as its producer. */
export function bookOutAll({ packages, from }: TransitOrder): void {
  const lines = packages.filter((row) => !row.out).map((row) => ({ row, checkWeight: row.weight }))
  if (lines.length) bookOut(contactOf(from.companyId), lines)
}

/** Returns the "待入库 / 待转运 / 待出库 / 已出库 / 已转运" code of a stored package. */
export function stockStatusOf(row: Package): 'DRK' | 'DZY' | 'DCK' | 'YCK' | 'YZY' {
  if (row.place === 'DRK') return 'DRK'
  if (!row.out) return isDueOut(row) ? 'DCK' : 'DZY'
  return trackingOf(row)?.endTime ? 'YZY' : 'YCK'
}

export const isOnTheRoad = (row: TrackingOrder) => !!row.startTime && !row.endTime && !row.requestId

/** Returns the driver's running trip, in the order in which it was booked. */
export const tripOf = (driver: Pick<Actor, 'id'>) =>
  trackingOrders.rows
    .filter((row) => isOnTheRoad(row) && row.crew?.driverId === driver.id)
    .reverse()

export function requireDriver(user: Actor, rows: TrackingOrder[]): void {
  requireRole(user, Role.transportDriver)
  requireSome(rows)
  if (rows.some((row) => row.crew?.driverId !== user.id)) refuse('数据不存在')
}

/** Puts an order back among the driver's open tasks. */
export function leaveTrip(row: TrackingOrder): void {
  Object.assign(row, { transportStatus: 'DYS', fromStep: 0, destinationStatus: 0 })
  row.startTime = row.arriveTime = undefined
}

/** Orders held by a request cannot return to a trip that is over. */
function dropHeldOrders(user: Actor): void {
  for (const row of trackingOrders.rows) {
    if (row.requestId && row.crew?.driverId === user.id) leaveTrip(row)
  }
}

function joinTrip(user: Actor, rows: TrackingOrder[], trip: TrackingOrder[]): void {
  requireDriver(user, rows)
  if (rows.some((row) => row.requestId)) refuse('所选订单的撤单/延期申请正在审核中')
  refuseUnless(rows.every((row) => !row.startTime))
  if (new Set([...trip, ...rows].map((row) => row.order.to)).size > 1) {
    refuse('只能选择同一收集单位的订单')
  }
  for (const row of rows) Object.assign(row, { transportStatus: 'YSZ', startTime: now() })
}

export function startTrip(user: Actor, rows: TrackingOrder[]): void {
  if (tripOf(user).length) refuse('当前有运输中的任务，请先完成')
  joinTrip(user, rows, [])
  dropHeldOrders(user)
}

export function addToTrip(user: Actor, rows: TrackingOrder[]): void {
  const trip = tripOf(user)
  if (!trip.length) refuse('当前没有运输中的任务')
  joinTrip(user, rows, trip)
}

/** Records a step of the trip. Repeating a step changes nothing, and none goes backwards. */
export function arrivePoint(
  user: Actor,
  rows: TrackingOrder[],
  fromStep: number,
  destinationStatus: number,
): void {
  requireDriver(user, rows)
  refuseUnless([1, 2, 3].includes(fromStep) && [0, 1, 2].includes(destinationStatus))
  for (const row of rows) {
    refuseUnless(destinationStatus === 2 ? row.endTime : isOnTheRoad(row))
    if (fromStep === 3 && row.actualWeight === undefined) refuse('请先确认装货')
    refuseUnless(!destinationStatus || row.fromStep === 3)
  }
  for (const row of rows) {
    if (fromStep > row.fromStep) {
      row.fromStep = fromStep
      row.transportStatus = fromStep === 2 ? 'YDCFDW' : 'YSZ'
    }
    if (row.fromStep === 2 && !row.arriveTime) {
      row.arriveTime = now()
      // A producer without accounts cannot scan the waste out.
      if (!hasAccounts(row.order.from.companyId)) bookOutAll(row.order)
    }
    if (destinationStatus) row.toDestinationTime ??= now()
    row.destinationStatus = Math.max(row.destinationStatus, destinationStatus)
  }
}

export const isOutside = (row: TrackingOrder) => row.carrierId === outsideCarrierId

/** The loading can be confirmed once the car is there and every package is booked out. */
export const awaitsLoading = (row: TrackingOrder) =>
  row.actualWeight === undefined &&
  (isOutside(row) || (isOnTheRoad(row) && row.fromStep === 2)) &&
  row.order.packages.every((one) => one.out)

/** Returns the loading lines of a stop; none until all of its unconfirmed orders are ready. */
export function loadingLines(rows: TrackingOrder[]) {
  const open = rows.filter((row) => row.actualWeight === undefined)
  if (!open.every(awaitsLoading)) return []
  return open.map(({ transportNumber, order }) => ({
    trackingNumber: transportNumber,
    wasteName: joined(order, 'wasteName'),
    weight: total(order.packages.map((one) => one.out!)),
    transitTime: order.transitTime.slice(0, 10),
    operatorCompanyName: order.from.companyName,
    operatoName: order.contact,
    operatoPhonenumber: order.contactPhone,
    receiveCompanyName: order.to.companyName,
    receiveName: order.to.contact,
    receivePhonenumber: order.to.contactPhone,
  }))
}

function finish(row: TrackingOrder): void {
  Object.assign(row, { transportStatus: 'YWC', endTime: now() })
  deliver(row)
}

/** The driver confirms the loading; for an outside carrier the plant does, which ends the haul. */
export function affirmLoading(user: Actor, rows: TrackingOrder[]): void {
  if (rows.length && rows.every(isOutside)) {
    requireRole(user, ...plantRoles)
    if (!rows.every((row) => isManagedBy(user, row.order))) refuse('数据不存在')
  } else requireDriver(user, rows)
  refuseUnless(rows.every(awaitsLoading))
  for (const row of rows) {
    row.actualWeight = total(row.order.packages.map((one) => one.out!))
    if (!isOutside(row)) continue
    Object.assign(row, { startTime: now(), fromStep: 3, destinationStatus: 2 })
    finish(row)
  }
}

/** Ends the whole trip; its packages then wait at the receiver. */
export function endTrip(user: Actor, rows: TrackingOrder[]): void {
  requireDriver(user, rows)
  const trip = tripOf(user)
  refuseUnless(rows.every((row) => trip.includes(row)))
  if (trip.some((row) => !rows.includes(row) || row.fromStep < 3)) refuse('还有未装货的订单')
  trip.forEach(finish)
  dropHeldOrders(user)
}
