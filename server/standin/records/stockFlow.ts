/*
 * Runs the three papers of a weighed delivery as a state machine: ticket, then payment (inbound
 * only), then receipt. The steps table says which role may move which paper from which states, and
 * both decide and isDue read it through stepsOf, so a rule changed there changes permissions and
 * pending lists alike. When a paper is confirmed, decide builds the next one; when a receipt is
 * rejected, it can reopen earlier ones. The seeds are walked through decide as well, so they obey
 * the same rules as live requests. After a paper changes hands, tellNext works out who has to act.
 */
import type { WasteKind } from '../../../src/api/socialSources/socialSourceOrderApi'
import type { ProcessRecord } from '../../../src/api/stockFlow/poundListApi'
import type { ReturnNode } from '../../../src/api/stockFlow/stockIncomeConfirmApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { move, onReset, refuse, table, today, when } from '../core/engine'
import { keepFile } from '../core/files'
import { type Account, accountOf, accounts } from './accounts'
import { messages, notify, settle } from './messages'
import { orderMoves, orders } from './orders'
import {
  type Delivery,
  deliveryOf,
  outboundOf,
  receiptOf,
  settlementOf,
  type Shipment,
} from './stockPapers'

/**
 * The papers in the order they open; an outbound goes from ticket straight to receipt.
 */
export type PaperKind = 'ticket' | 'payment' | 'receipt'

/**
 * One permitted status change. A role may have several steps to the same status, told apart by
 * fits.
 */
interface Step {
  to: string
  by: readonly string[]
  /**
   * States in which the paper counts as pending for these roles; isDue looks at these alone.
   */
  from: readonly string[]
  /** States in which the step is allowed but not pending. */
  also?: readonly string[]
  text: string
  /**
   * A signed step is refused without a signature.
   */
  isSigned?: boolean
  /**
   * Limits the step to certain deliveries; without it the step holds for all of them.
   */
  fits?: (delivery: Delivery) => boolean
}

const drivers = [Role.batteryCollector, Role.oilCollector]
/**
 * Tickets of type ZZRK are confirmed by the warehouse keeper, the rest by the driver.
 */
const isOwn = ({ ticket }: Delivery) => ticket.inOutType === 'ZZRK'
const isOut = (delivery: Delivery) => delivery.isOut
const isIn = (delivery: Delivery) => !delivery.isOut

/**
 * Builds the approve and reject steps of a receipt's first approver. It is used twice, with isIn
 * for the marketing clerk and isOut for the safety manager, so exactly one of the two roles can
 * act on a given receipt.
 */
const firstApproval = (role: string, fits: Step['fits']): Step[] => [
  { to: 'DQR', by: [role], from: ['SPZ'], also: ['YCH'], text: '已同意', fits },
  { to: 'YBH', by: [role], from: ['SPZ'], text: '已驳回', fits },
]

/**
 * States not listed in from or also are refused. An empty from, as in the keeper's withdrawal of a
 * ticket, makes a step that is allowed but never shown as pending.
 */
const steps: Record<PaperKind, Step[]> = {
  ticket: [
    { to: 'DQR', by: [Role.warehouseKeeper], from: ['WTS', 'YBH', 'YCH'], text: '已推送' },
    { to: 'YCH', by: [Role.warehouseKeeper], from: [], also: ['DQR'], text: '撤回' },
    {
      to: 'YQR',
      by: [Role.warehouseKeeper],
      from: ['DQR'],
      text: '已确认',
      isSigned: true,
      fits: isOwn,
    },
    {
      to: 'YQR',
      by: drivers,
      from: ['DQR'],
      text: '已确认',
      isSigned: true,
      // Complements isOwn in the keeper's step above, so a ticket has one confirming side and not
      // two.
      fits: (one) => !isOwn(one),
    },
    { to: 'YBH', by: drivers, from: ['DQR'], text: '已驳回' },
  ],
  payment: [
    {
      to: 'DQR',
      by: [...drivers, Role.warehouseKeeper],
      from: ['WTS', 'YBH'],
      text: '已推送',
      isSigned: true,
    },
    { to: 'YBH', by: drivers, from: ['WTS'], text: '已驳回' },
    { to: 'YQR', by: [Role.marketingClerk], from: ['DQR'], text: '已同意' },
    { to: 'YBH', by: [Role.marketingClerk], from: ['DQR'], also: ['YBH'], text: '已驳回' },
  ],
  receipt: [
    { to: 'SPZ', by: [Role.warehouseKeeper], from: ['WTS', 'YBH', 'YCH'], text: '已推送' },
    ...firstApproval(Role.marketingClerk, isIn),
    ...firstApproval(Role.safetyManager, isOut),
    { to: 'YQR', by: [Role.finance], from: ['DQR'], text: '已确认' },
    { to: 'YBH', by: [Role.finance], from: ['DQR'], also: ['YQR'], text: '已驳回' },
  ],
}

const stepsOf = (delivery: Delivery, kind: PaperKind, role: string) =>
  steps[kind].filter((step) => step.by.includes(role) && (step.fits?.(delivery) ?? true))

/** A document is on hold while the previous one is sent back. */
function isOpen(delivery: Delivery, kind: PaperKind): boolean {
  if (kind === 'ticket') return true
  // An outbound has no payment, so its receipt waits for the ticket; an inbound receipt waits for
  // the payment. A missing predecessor gives undefined and keeps the paper closed.
  const before = kind === 'payment' || delivery.isOut ? delivery.ticket : delivery.payment
  return before?.status === 'YQR'
}

/** Whether the document is pending for this role. */
export const isDue = (delivery: Delivery, kind: PaperKind, role: string) =>
  isOpen(delivery, kind) &&
  stepsOf(delivery, kind, role).some((step) => step.from.includes(delivery[kind]?.status ?? ''))

/**
 * The input of decide. The fields typed unknown are checked or converted there, not by the caller.
 */
export interface Decision {
  status: unknown
  remark?: unknown
  signature?: unknown
  /**
   * Read only when a receipt is rejected; see sendBack.
   */
  nodeReturn?: unknown
  /** Applies corrections to the document once the step is allowed. */
  amend?: (delivery: Delivery) => void
}

/** Applies a decision if role and state allow it, records it, and opens the next document. */
export function decide(
  delivery: Delivery,
  kind: PaperKind,
  user: Account,
  { status, remark, signature, nodeReturn, amend }: Decision,
  time = when(),
): void {
  // The checks from here to isOpen come before the first change, so a refused decision leaves the
  // delivery as it was.
  const paper = delivery[kind] ?? refuse('数据不存在')
  // Only the user's first role counts. The status is compared strictly with the steps of that
  // role, so an unknown value finds no step and is refused like a forbidden one.
  const step =
    stepsOf(delivery, kind, user.roles[0] ?? '').find((one) => one.to === status) ??
    refuse('当前角色不能进行该操作！')
  const opinion = String(remark ?? '')
  // A rejection needs a reason; for other steps a missing remark is stored as an empty string.
  if (step.to === 'YBH' && !opinion) refuse('请填写审批意见！')
  if (step.isSigned && !signature) refuse('请完成签名！')
  if (!isOpen(delivery, kind)) refuse('请先完成上一环节的确认！')
  // Here the also states count too: finance can still reject a receipt that is already YQR,
  // although isDue no longer lists it.
  move(paper, 'status', { from: [...step.from, ...(step.also ?? [])], to: step.to })
  // Corrections go in after the move is accepted and before openNext, so the next paper is
  // calculated from the corrected values.
  amend?.(delivery)

  const { nickName } = user
  const record: ProcessRecord = {
    createName: nickName,
    statusName: step.text,
    remark: opinion,
    createTime: time,
  }
  // The history is replaced by a longer copy, oldest record first, and survives when openNext
  // rebuilds a paper.
  paper.processRecordVoList = [...(paper.processRecordVoList ?? []), record]
  // receiptOf sets operationType, so receipts skip this block and carry the opinion in their
  // history alone.
  if (!('operationType' in paper)) {
    paper.remark = opinion
    if (step.isSigned) Object.assign(paper, { signature, ackTime: time })
    if (step.to === 'YBH') paper.rejectTime = time
  }
  // Confirming a receipt also gets here, but openNext does nothing for that kind.
  if (step.to === 'YQR') openNext(delivery, kind, time)
  if (step.to === 'YBH' && kind === 'receipt') sendBack(delivery, nodeReturn as ReturnNode)
}

/**
 * Reopens earlier papers after an inbound receipt is rejected. Node BD returns ticket and payment,
 * any other value the payment alone. With BD the payment stays closed until the ticket is
 * confirmed again, because isOpen looks at the ticket.
 */
function sendBack(delivery: Delivery, node: ReturnNode): void {
  if (delivery.isOut) return
  // The old signature is cleared, since the ticket has to be confirmed anew.
  if (node === 'BD') Object.assign(delivery.ticket, { status: 'YBH', signature: '' })
  if (delivery.payment) delivery.payment.status = 'YBH'
}

/**
 * Builds the paper that follows the confirmed one. It also runs on a second confirmation after a
 * return, so it has to replace figures without losing the history.
 */
function openNext(delivery: Delivery, kind: PaperKind, time: string): void {
  if (kind === 'ticket' && !delivery.isOut) {
    const history = delivery.payment?.processRecordVoList
    // A payment is calculated afresh and starts again at WTS; of the old one only the history is
    // kept.
    delivery.payment = { ...settlementOf(delivery.ticket, time), processRecordVoList: history }
  } else if (kind !== 'receipt') {
    // A receipt that exists already keeps its status while its figures are renewed. One rejected
    // to YBH therefore stays YBH, from which the keeper can push it again; a first receipt starts
    // at WTS.
    const { status = 'WTS', processRecordVoList } = delivery.receipt ?? {}
    delivery.receipt = { ...receiptOf(delivery, time), status, processRecordVoList }
  }
}

const keeper = () => accountOf('13800000004')!
const scrawl = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 60" width="320" height="120"
  fill="none" stroke="#1d2129" stroke-width="3" stroke-linecap="round"><path d="M12 18h32M28 8v42M14 34h28
  M12 50h34M62 14c8 6 4 26-4 34M56 26h26M70 12v36l-6-4M78 16l4 4M96 12l34 2M112 6c2 18-4 34-18 42M100 28
  c14 4 26 12 38 22M128 30c-10 4-18 2-24-2"/></svg>`

/** Advances a delivery's documents by `count` steps, acting as each role in turn. */
function walk(delivery: Delivery, count: number, driver: Account): void {
  // Each entry names paper, target status and the account acting. The account's first role must
  // own that step in the steps table, or decide refuses and the seeding stops.
  const rest: [PaperKind, string, Account][] = delivery.isOut
    ? [
        ['receipt', 'SPZ', keeper()],
        ['receipt', 'DQR', accountOf('13800000016')!],
      ]
    : [
        ['payment', 'DQR', driver],
        ['payment', 'YQR', accountOf('13800000007')!],
        ['receipt', 'SPZ', keeper()],
        ['receipt', 'DQR', accountOf('13800000007')!],
      ]
  // An inbound has seven steps, an outbound five. For an inbound a count of 1 leaves the ticket
  // with the driver, 2 opens the payment, 4 opens the receipt and 7 finishes everything.
  const way: [PaperKind, string, Account][] = [
    ['ticket', 'DQR', keeper()],
    ['ticket', 'YQR', driver],
    ...rest,
    ['receipt', 'YQR', accountOf('13800000005')!],
  ]
  const day = delivery.ticket.createTime.slice(0, 10)
  // One signature file serves the whole walk; decide stores it only for signed steps.
  const signature = keepFile(Buffer.from(scrawl), 'image/svg+xml', '.svg')
  for (const [at, [kind, status, user]] of way.slice(0, count).entries()) {
    // Four steps fall in each hour, twelve minutes apart: step 0 is at 17:10, step 3 at 17:46 and
    // step 4 at 18:10. That is later than the 16:20 at which seeded tickets are created.
    const time = `${day} ${17 + Math.floor(at / 4)}:${10 + (at % 4) * 12}:00`
    decide(delivery, kind, user, { status, signature, remark: '同意' }, time)
  }
}

/**
 * For example, 2026-01-05 with serial 7 gives BD20260105007. The seeds cut the day back out of
 * this form by position.
 */
const numberOf = (day: string, serial: number) =>
  `BD${day.replaceAll('-', '')}${String(serial).padStart(3, '0')}`

/**
 * Makes one driver's seeded deliveries from received orders of his waste kind in the keeper's
 * warehouse. At least one such order has to exist, because seed takes them in rotation.
 */
function seedsOf(driver: Account, kind: WasteKind): Delivery[] {
  const { warehouseId } = keeper()
  const taken = orders.rows.filter(
    (order) => order.kind === kind && order.status === 'YRK' && order.warehouseId === warehouseId,
  )
  // Counts across all three groups below, so successive deliveries use successive orders and start
  // over when the orders run out.
  let at = 0
  const seed = (poundId: string, count: number, type: 'RK' | 'CK' = 'RK') => {
    // Messages supply ticket numbers too, so their businessId must have the form that numberOf
    // produces.
    const day = `${poundId.slice(2, 6)}-${poundId.slice(6, 8)}-${poundId.slice(8, 10)}`
    const order = taken[at++ % taken.length]!
    const delivery = deliveryOf(poundId, order, driver, `${day} 16:20:00`, type)
    walk(delivery, count, driver)
    return delivery
  }
  // Gives each driver a block of ten serials: a userName ending in 08 yields 580 to 586 for
  // inbound and 680 to 683 for outbound.
  const own = Number(driver.userName.slice(-2)) * 10
  // Seeded messages already name tickets, so deliveries with those numbers are made and walked to
  // the matching point: 2 steps open the payment for a JSD message, 1 pushes the ticket for an
  // RKGBD one.
  const named = messages.rows
    .filter((one) => one.userId === driver.id && ['RKGBD', 'JSD'].includes(one.type))
    .map((one) => seed(one.businessId!, one.type === 'JSD' ? 2 : 1))
  // Two tickets stay unsent and the rest stop at successive stages, the first dated yesterday and
  // each next one a day earlier.
  const others = [0, 0, 3, 4, 5, 6, 7].map((count, at) =>
    seed(numberOf(today(-1 - at), 500 + own + at), count),
  )
  const out = [2, 3, 4, 5].map((count, at) =>
    seed(numberOf(today(-1 - at), 600 + own + at), count, 'CK'),
  )
  return [...named, ...others, ...out]
}

/**
 * Restarts with the data on a reset, so live numbers count from 001 again.
 */
let serial = 0
onReset(() => (serial = 0))
/** Returns today's next ticket number. */
export const newTicketNumber = () => numberOf(today(), ++serial)

export const deliveries = table<Delivery>(() =>
  accounts.rows
    .flatMap((one) => {
      // The driver's role in upper case is also the waste kind by which seedsOf picks the orders.
      const role = one.roles[0] ?? ''
      return isOneOf(role, drivers) ? seedsOf(one, role.toUpperCase() as WasteKind) : []
    })
    .sort((a, b) => b.ticket.createTime.localeCompare(a.ticket.createTime)),
)

const withRole = (role: string) => accounts.rows.filter((one) => one.roles[0] === role)

/** Notifies the next approver of a pending document. */
export function tellNext(delivery: Delivery): void {
  // Comes before the early return, so a delivery whose papers are all confirmed is settled without
  // a new notice.
  settle(delivery.id)
  const names = { ticket: '磅单', payment: '结算单', receipt: delivery.isOut ? '出库单' : '入库单' }
  const types = {
    ticket: delivery.isOut ? 'CKGBD' : 'RKGBD',
    payment: 'JSD',
    receipt: delivery.isOut ? 'CKD' : 'RKD',
  }
  // The first existing paper that is not confirmed is the one to act on, so after a return to the
  // ticket its signers are told, not those of the payment.
  const kind = (['ticket', 'payment', 'receipt'] as const).find(
    (one) => delivery[one] && delivery[one].status !== 'YQR',
  )
  if (!kind) return
  // A role alone is too wide: isDue picks the roles, then mayRead narrows drivers to the one who
  // delivered and keepers to the warehouse concerned.
  const next = [
    Role.batteryCollector,
    Role.oilCollector,
    Role.warehouseKeeper,
    Role.marketingClerk,
    Role.safetyManager,
    Role.finance,
  ]
    .filter((role) => isDue(delivery, kind, role))
    .flatMap(withRole)
    .filter((user) => mayRead(user, delivery))
  for (const user of next) {
    const text = `${names[kind]} ${delivery.id} 等待您处理。`
    notify(user, 'DB', types[kind], `${names[kind]}待处理`, text, delivery.id)
  }
}

/** Drivers see their own deliveries, keepers those of their warehouse, and approvers all. */
export function mayRead(user: Account, delivery: Delivery): boolean {
  // Roles that match none of the branches below may read nothing.
  const role = user.roles[0] ?? ''
  if (isOneOf(role, [...drivers, Role.mixedCollector])) return delivery.driverId === user.id
  if (role === Role.warehouseKeeper) return delivery.warehouseId === user.warehouseId
  return isOneOf(role, [Role.marketingClerk, Role.safetyManager, Role.finance, Role.admin])
}

/** Receives and weighs a delivery at the warehouse, or sends it back. */
export function receiveOrder(id: unknown, reason?: string): void {
  const order = orders.get(id)
  // An empty reason counts as a receipt, not as a refusal.
  const step = reason ? orderMoves.refuse : orderMoves.receive
  // The lines take the same step as their order, so that sourceStatus and status stay in
  // agreement.
  for (const one of order.lines) move(one, 'sourceStatus', step)
  move(order, 'status', step)
  if (reason) {
    Object.assign(order, { refuseTime: when(), refuseReason: reason })
    return
  }
  order.receiptTime = when()
  const driver = accounts.get(order.driverId)
  // Orders of this kind end with the receipt and get no papers.
  if (order.kind === 'ZHWF') return
  const delivery = deliveryOf(newTicketNumber(), order, driver, when())
  tellNext(deliveries.add({ ...delivery, orderId: order.id }))
}

/** Opens the confirmed ticket of an outbound and its 出库单, which the keeper pushes next. */
export function openOutboundPapers(keeper: Account, shipment: Shipment): void {
  // Ticket and receipt share one timestamp. The ticket comes from outboundOf already confirmed, so
  // openNext is called directly instead of through decide.
  const time = when()
  const delivery = deliveries.add(outboundOf(newTicketNumber(), shipment, keeper, time))
  openNext(delivery, 'ticket', time)
  tellNext(delivery)
}
