/** The receiving end of a transfer: outside batches at a plant, and their weighbridge tickets. */
import { Role } from '../../../src/utils/roles'
import { refuse, round, type Row, table } from '../core/engine'
import { type Actor, plantRoles, requireRole } from './partners'
import {
  addPackage,
  nextCode,
  now,
  type OwnWaste,
  ownWastes,
  type Package,
  packages,
  packed,
  type Packing,
} from './producers'
import type { TrackingOrder } from './transfers'

interface Ticket {
  status: 'DFQ' | 'YFQ' | 'YTY'
  remark: string
  agreedBy?: string
  agreedTime?: string
}

/** An outside ("WLWF") batch at a plant. */
export interface Receipt extends Row {
  companyId: string
  code: string
  /** "DJS" delivered, "YSM" scanned, "DRK" registered, "YQR" confirmed, "YTH" sent back. */
  status: 'DJS' | 'YSM' | 'DRK' | 'YQR' | 'YTH'
  /** The plant's own entry for the waste. */
  waste: OwnWaste
  /** The producer, and the tonnes that left it. */
  companyName: string
  quantity: number
  ysCompanyName: string
  carNumber: string
  driver: string
  deliveredTime: string
  /** The sender's package and its haul; absent on a batch received by hand. */
  source?: Package
  tracking?: TrackingOrder
  /** The plant's package, from the registration on. A send-back takes it out of `packages`. */
  stored?: Package
  diffRemark?: string
  whetherCheckout?: string
  /** Who confirmed the batch or sent it back, and when. */
  decidedBy?: string
  decidedTime?: string
  ticket?: Ticket | undefined
}

/** A plant's salespeople share its work menu, so they may receive as well. */
export const plantStaff = [...plantRoles, Role.plantSalesperson]

export const receipts = table<Receipt>(() => [])

export const receiptsOf = (companyId: string) =>
  receipts.rows.filter((row) => row.companyId === companyId)

export const receiptOfSource = (source: Package) =>
  receipts.rows.find((row) => row.source === source)

export const isToStore = (row: Receipt) => row.status === 'DJS' || row.status === 'YSM'

/** Hands the packages of a finished haul to its receiver. */
export function deliver(tracking: TrackingOrder): void {
  const { from, to, packages: load } = tracking.order
  for (const source of load) {
    receipts.add({
      companyId: to.companyId,
      code: nextCode('WL'),
      status: 'DJS',
      waste: ownWastes.find(
        (one) => one.companyId === to.companyId && one.wasteId === source.wasteId,
      )!,
      companyName: from.companyName,
      quantity: source.out!.weight,
      ysCompanyName: tracking.carrierName,
      carNumber: tracking.crew!.carNumber,
      driver: tracking.crew!.driver,
      deliveredTime: now(),
      source,
      tracking,
    })
  }
}

function requireOwn(user: Actor, rows: Receipt[], isReady: (row: Receipt) => unknown): void {
  requireRole(user, ...plantStaff)
  if (!rows.length) refuse('请先选中数据')
  if (rows.some((row) => row.companyId !== user.company.companyId)) refuse('数据不存在')
  if (!rows.every(isReady)) refuse('选中的记录已被处理，请刷新后重试！')
}

function store(user: Actor, row: Receipt, weight: number, packing: Packing, generateTime: string) {
  const { companyName, code, quantity } = row
  const contents = { code, generateTime, generationWeight: quantity, remark: '', weight }
  return addPackage(
    user,
    row.waste,
    { wasteSource: 'WLWF', cfCompanyName: companyName, ...contents },
    packing,
  )
}

export interface ReceiptLine extends Packing {
  row: Receipt
  checkWeight?: unknown
  diffRemark?: unknown
  whetherCheckout?: unknown
}

/** Weighs delivered batches in: each gets its package with a figure code, and its ticket. */
export function registerReceipts(user: Actor, lines: ReceiptLine[]): void {
  const rows = lines.map(({ row }) => row)
  requireOwn(user, rows, isToStore)
  for (const line of lines) {
    const weight = Number(line.checkWeight)
    if (!(weight > 0)) refuse('入库重量必须大于0')
    if (weight !== line.row.quantity && !line.diffRemark) refuse('请填写偏差说明')
    packed(line.row.companyId, line)
  }
  for (const line of lines) {
    const { row } = line
    row.stored = store(user, row, Number(line.checkWeight), line, row.source!.generateTime)
    row.stored.place = row.status = 'DRK'
    row.diffRemark = String(line.diffRemark ?? '')
    row.whetherCheckout = String(line.whetherCheckout ?? 'N')
    row.ticket = { status: 'DFQ', remark: '' }
  }
}

const decided = (user: Actor) => ({ decidedBy: user.nickName, decidedTime: now() })

/** Confirms registered batches into the store, with their final packing and place. */
export function confirmReceipts(user: Actor, lines: ReceiptLine[]): void {
  const rows = lines.map(({ row }) => row)
  requireOwn(user, rows, (row) => row.status === 'DRK')
  const packings = lines.map((line) => packed(line.row.companyId, line))
  rows.forEach((row, at) => {
    Object.assign(row.stored!, packings[at], { place: 'ZK' })
    Object.assign(row, { status: 'YQR' }, decided(user))
  })
}

export function sendBackReceipts(user: Actor, rows: Receipt[]): void {
  requireOwn(user, rows, (row) => row.status === 'DRK')
  for (const row of rows) {
    packages.remove(row.stored!.id)
    Object.assign(row, { status: 'YTH' }, decided(user))
    if (row.ticket?.status === 'DFQ') row.ticket = undefined
  }
}

type ByHand = Pick<Receipt, 'waste' | 'companyName' | 'ysCompanyName' | 'carNumber' | 'driver'> & {
  weight: number
  generateTime: string
}

/** Receives a batch that no producer registered; it is confirmed at once and has no ticket. */
export function receiveByHand(user: Actor, given: ByHand, packing: Packing): Receipt {
  const { weight, generateTime, ...fields } = given
  requireRole(user, ...plantStaff)
  if (!(weight > 0)) refuse('危废重量必须大于0')
  packed(user.company.companyId, packing)
  const row = receipts.add({
    ...fields,
    companyId: user.company.companyId,
    code: nextCode('WL'),
    status: 'YQR',
    quantity: weight,
    deliveredTime: now(),
    ...decided(user),
  })
  row.stored = store(user, row, weight, packing, generateTime)
  return row
}

export function sendTickets(user: Actor, lines: { row: Receipt; remark?: unknown }[]): void {
  const rows = lines.map(({ row }) => row)
  requireOwn(user, rows, (row) => row.ticket?.status === 'DFQ')
  if (lines.some(({ row, remark }) => row.stored!.weight !== row.quantity && !remark)) {
    refuse('请填写偏差说明')
  }
  for (const { row, remark } of lines) row.ticket = { status: 'YFQ', remark: String(remark ?? '') }
}

export function agreeTickets(user: Actor, rows: Receipt[]): void {
  if (!rows.length) refuse('请选择数据')
  if (rows.some((row) => row.source?.companyId !== user.company.companyId)) refuse('数据不存在')
  if (rows.some((row) => row.ticket?.status !== 'YFQ')) refuse('当前状态不允许该操作！')
  for (const { ticket } of rows) {
    Object.assign(ticket!, { status: 'YTY', agreedBy: user.nickName, agreedTime: now() })
  }
}

/** Returns the ticket of a receipt as the server sends it; `wasteId` serves the lists' filter. */
export const ticketRow = ({ id, ticket, source, stored, tracking, ...row }: Receipt) => ({
  id,
  status: ticket!.status,
  remark: ticket!.remark,
  wasteId: source!.wasteId,
  cfFigureCode: source!.figureCode,
  wasteName: source!.wasteName,
  wasteType: source!.wasteType,
  cfDeliveryWeight: row.quantity,
  hsReceiptWeight: stored!.weight,
  hsCompanyName: tracking!.order.to.companyName,
  trackingCompanyName: row.ysCompanyName,
  deliveryTime: source!.out!.time,
})

/**
 * Returns the tonnes that the weighbridge shows for a car: the oldest batch that it delivered and
 * the plant has not yet stored, less a little that stayed behind in the containers.
 */
export function deliveredLoadOf(carNumber: string): number | undefined {
  const row = receipts.rows.findLast((one) => isToStore(one) && one.carNumber === carNumber)
  return row && round(row.quantity * 0.99)
}
