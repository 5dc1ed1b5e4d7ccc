/** A driver's request to withdraw or delay an order: the carrier decides first, then the receiver. */
import type { ReturnOrder } from '../../../src/api/waste/wasteCommonApi'
import { Role } from '../../../src/utils/roles'
import { refuse, type Row, table, type Values } from '../core/engine'
import { total } from '../core/sums'
import { dictionary } from './dictionaries'
import { type Actor, plantRoles, requireRole } from './partners'
import { now } from './producers'
import {
  isOnTheRoad,
  joined,
  leaveTrip,
  refuseUnless,
  requireDriver,
  type TrackingOrder,
} from './transfers'

/**
 * These fields stay absent until the step that writes them: recallRequest, ysAudit or hsAudit.
 */
type Progress = Partial<
  Record<
    | 'alterTransitTime'
    | 'recallTime'
    | 'ysCompanyOpinion'
    | 'ysOperatorName'
    | 'ysAuditTime'
    | 'acceptOperatorName'
    | 'acceptCompanyOpinion'
    | 'acceptAuditTime'
    | 'remark',
    string
  >
>

export interface ReturnRequest extends Row, Progress {
  /**
   * A live reference to the order, not a copy: closing the request or agreeing to it changes the
   * tracking order itself.
   */
  tracking: TrackingOrder
  applyItem: string
  returnReason: string
  driverPhone: string
  returnTime: string
  /** The date that was booked when the request was raised. */
  transitTime: string
  node: number
  /**
   * 0 while the request is open, 1 once it is decided, 2 once the driver has withdrawn it. Every
   * later step demands 0, so a closed request cannot be changed again.
   */
  status: number
  /**
   * 0 undecided, 1 agreed, 2 refused; acceptAuditStatus uses the same values for the receiver's
   * decision.
   */
  ysAuditStatus: number
  acceptAuditStatus: number
}

const returnOrders = table<ReturnRequest>(() => [])

const carrierRoles = [Role.carrierAdmin, Role.dispatcher]
const text = (value: unknown) => String(value ?? '')

/**
 * A driver sees the requests of trips he drives and a salesperson those of his own plans. Everyone
 * else sees a request if their company sends, receives or carries the order.
 */
function maySee(user: Actor, { tracking }: ReturnRequest): boolean {
  const { from, to, plan } = tracking.order
  if (user.roles[0] === Role.transportDriver) return tracking.crew?.driverId === user.id
  if (user.roles[0] === Role.salesperson) return plan?.salesmanId === user.id
  return [from.companyId, to.companyId, tracking.carrierId].includes(user.company.companyId)
}

export const returnOrdersOf = (user: Actor) => returnOrders.rows.filter((row) => maySee(user, row))

/**
 * An id that exists but is hidden from the user gets the same refusal as an unknown one. Ids are
 * compared as text, so a numeric id also matches.
 */
export const returnOrderOf = (user: Actor, id: unknown) =>
  returnOrdersOf(user).find((row) => row.id === String(id)) ?? refuse('数据不存在')

/**
 * Both callers run this before anything is stored, so a bad item or an empty reason leaves the
 * data as it was.
 */
function requested({ applyItem, returnReason }: Values) {
  if (!dictionary('apply_item').some((one) => one.dictValue === text(applyItem))) {
    refuse('请选择申请事项')
  }
  if (!returnReason) refuse('请填写申请原因')
  return { applyItem: text(applyItem), returnReason: text(returnReason) }
}

/** Raises a request on an order of the running trip that is not loaded yet. */
export function raiseRequest(user: Actor, tracking: TrackingOrder, body: Values): ReturnRequest {
  requireDriver(user, [tracking])
  // Only undefined means not loaded; a recorded weight of 0 would already block the request.
  refuseUnless(isOnTheRoad(tracking) && tracking.actualWeight === undefined)
  const request = returnOrders.add({
    tracking,
    ...requested(body),
    driverPhone: text(body['driverPhone'] || user.phonenumber),
    returnTime: now(),
    transitTime: tracking.order.transitTime.slice(0, 10),
    node: 1,
    status: 0,
    ysAuditStatus: 0,
    acceptAuditStatus: 0,
  })
  // Links the order back to its open request; close removes the link again.
  tracking.requestId = request.id
  return request
}

function close(request: ReturnRequest, status: 1 | 2): void {
  request.status = status
  request.tracking.requestId = undefined
}

/** The driver withdraws an undecided request, or the carrier takes its approval back. */
export function recallRequest(user: Actor, request: ReturnRequest, remark: unknown): void {
  const isDriver = user.roles[0] === Role.transportDriver
  if (isDriver) requireDriver(user, [request.tracking])
  else requireRole(user, ...carrierRoles)
  // The driver can act only before the carrier has decided, the carrier only after it has agreed
  // and while the receiver has not decided.
  refuseUnless(request.status === 0 && request.ysAuditStatus === (isDriver ? 0 : 1))
  Object.assign(request, { ysAuditStatus: 0, recallTime: now(), remark: text(remark) })
  // After a carrier's recall the request stays open with ysAuditStatus 0, so ysAudit can decide it
  // afresh.
  if (!isDriver) return
  request.node = 1
  close(request, 2)
}

function decisionOf(value: unknown): number {
  // Accepts numbers and numeric text: "1" becomes 1, while a missing value or 0 is refused.
  return [1, 2].includes(Number(value)) ? Number(value) : refuse('请选择审批结果')
}

/** The carrier's decision; `body` is the request as the page posts it. */
export function ysAudit(user: Actor, request: ReturnRequest, body: Values): void {
  requireRole(user, ...carrierRoles)
  refuseUnless(request.status === 0 && request.ysAuditStatus === 0)
  const ysAuditStatus = decisionOf(body['ysAuditStatus'])
  // The posted fields override the stored ones before the check, so the carrier can correct the
  // item or reason, and whatever the page leaves out keeps its value.
  Object.assign(request, requested({ ...request, ...body }), {
    ysAuditStatus,
    node: ysAuditStatus === 1 ? 3 : 4,
    ysCompanyOpinion: text(body['ysCompanyOpinion']),
    ysOperatorName: user.nickName,
    ysAuditTime: now(),
  })
  // A refusal ends the request here; an approval leaves it open for hsAudit.
  if (ysAuditStatus === 2) close(request, 1)
}

/** The receiver's decision. Agreeing rebooks the order and takes it out of its trip. */
export function hsAudit(user: Actor, request: ReturnRequest, body: Values): void {
  const { tracking } = request
  const { to, plan } = tracking.order
  // The salesperson of the order's plan may decide without a plant role. Others need such a role
  // and must also belong to the receiving company.
  if (plan?.salesmanId !== user.id) {
    requireRole(user, ...plantRoles)
    if (to.companyId !== user.company.companyId) refuse('当前操作没有权限', 403)
  }
  refuseUnless(request.status === 0 && request.ysAuditStatus === 1)
  const acceptAuditStatus = decisionOf(body['acceptAuditStatus'])
  const alterTransitTime = text(body['alterTransitTime'])
  if (!body['acceptCompanyOpinion']) refuse('请填写审批意见')
  if (acceptAuditStatus === 1) {
    // Dates are compared as year-first text, which sorts like the dates themselves. If today is
    // 2026-12-01, that day is refused and 2026-12-02 passes; an empty date sorts first and is
    // refused too. The check must stay ahead of the two changes below.
    if (alterTransitTime <= now().slice(0, 10)) refuse('请选择今天以后的转运日期')
    tracking.order.transitTime = alterTransitTime
    leaveTrip(tracking)
  }
  Object.assign(request, {
    acceptAuditStatus,
    alterTransitTime,
    node: 4,
    acceptCompanyOpinion: text(body['acceptCompanyOpinion']),
    acceptOperatorName: user.nickName,
    acceptAuditTime: now(),
  })
  close(request, 1)
}

/** Returns a request as the server sends it. */
export function returnOrderRow({ tracking, ...request }: ReturnRequest): ReturnOrder {
  const { order } = tracking
  // The request is spread last, so its own fields win: acceptOperatorName shows the receiver's
  // contact at first and the name of the person who decided after hsAudit. The tracking object is
  // taken out beforehand and is not sent whole.
  return {
    code: tracking.transportNumber,
    driver: tracking.crew!.driver,
    fromCompanyName: order.from.companyName,
    fromOperatorName: order.contact,
    fromContactPhone: order.contactPhone,
    acceptCompanyName: order.to.companyName,
    acceptOperatorName: order.to.contact,
    acceptContactPhone: order.to.contactPhone,
    hsContactUser: order.to.contact,
    wasteName: joined(order, 'wasteName'),
    wasteType: joined(order, 'wasteType'),
    storageWeight: total(order.packages),
    fromAuditStatus: 0,
    ...request,
  }
}
