/*
 * Builds the waste hauls that transport drivers register and lists them per driver. An order is
 * put together from checked parts: `haulDestination` resolves the receiving unit and branch,
 * `haulLine` joins waste data, amounts and the driver's own data, and `moneyOf` sums the lines.
 * The seeds go through the same functions and so have to meet the same checks. Payment and receipt
 * are separate states of an order, and `receiptMoves` fixes the sequence of the receipt: load,
 * deliver, store.
 */
import type { Destination, HaulLine, HaulOrder } from '../../../src/api/driver/socialSourceHaulApi'
import {
  filter,
  move,
  type Moves,
  newId,
  refuse,
  round,
  table,
  today,
  type Values,
  when,
} from '../core/engine'
import { type Account, accountOf } from './accounts'
import { categoryOf, wasteCodes } from './labels'
import { producers, receivers } from './partners'
import { documentPicture } from './staff'

/** The receipt states that haul orders and pickups share. */
export const receiptMoves = {
  load: { from: ['YDJ', 'YL'], to: 'YS' },
  deliver: { from: ['YS'], to: 'DRK' },
  store: { from: ['DRK'], to: 'YQR' },
} satisfies Moves

/**
 * Takes whatever record has a `receiptStatus`, so pickups can use it too. The move leads from
 * "DRK" to "YQR".
 */
export const storeDelivery = (record: { receiptStatus: string }) =>
  move(record, 'receiptStatus', receiptMoves.store)

/** A transport driver's registration. It goes to a plant, so the collecting company never sees it. */
export interface StoredHaulOrder extends Omit<HaulOrder, 'generationOrderVoList'> {
  id: string
  /**
   * Account id of the driver, by which `haulOrdersOf` selects.
   */
  driverId: string
  ylRegisterType: string
  payNo: string
  /** 0 unpaid, 1 paying, 2 paid, 3 failed. */
  payStatus: number
  payTime?: string
  /** The payee's number, and how often the transfer's state was polled. */
  transfer?: { phoneId: string; queries: number }
  receiptStatus: string
  createTime: string
  /**
   * Payment is per order, so a line has no state of its own; `haulRowsOf` gives it the order's.
   */
  lines: Omit<HaulLine, 'payStatus'>[]
}

/** The ids that the look-up by code gives. */
const lookedUp: Record<string, string> = { 8001: '900-052-31', 8002: '900-214-08' }

/**
 * Accepts the id of an entry in `wasteCodes` or one from `lookedUp`, so that 8001 finds the entry
 * with code "900-052-31". An id that fits neither is refused.
 */
export function wasteFields(wasteId: unknown) {
  const id = String(wasteId)
  const waste =
    wasteCodes.find((one) => one.id === id || one.code === lookedUp[id]) ?? refuse('废物不存在')
  return {
    wasteType: categoryOf(waste.category)?.typeName ?? '',
    wasteCode: waste.code,
    wasteName: waste.aliasName ?? '',
  }
}

export function haulDestination(companyId: unknown, branchId: unknown): Destination {
  const unit =
    receivers.find((one) => one.companyId === String(companyId)) ?? refuse('请选择收集单位')
  const branch = unit.branches.find((one) => one.id === String(branchId))
  // The branch is optional, and without an id its fields are "". An id that the chosen unit does
  // not have is refused, not silently dropped.
  if (branchId && !branch) refuse('收集网点不属于该收集单位')
  return {
    hsCompanyId: unit.companyId,
    hsCompanyName: unit.companyName,
    hsLongitude: unit.lng,
    hsLatitude: unit.lat,
    hsAddress: unit.address,
    pointId: branch?.id ?? '',
    pointName: branch?.name ?? '',
    pointLongitude: branch?.longitude ?? '',
    pointLatitude: branch?.latitude ?? '',
    pointAddress: branch?.address ?? '',
  }
}

export function amountsOf(given: { weight?: unknown; wastePrice?: unknown; totalMoney?: unknown }) {
  const [weight, wastePrice] = [Number(given.weight), Number(given.wastePrice)]
  const totalMoney = Number(given.totalMoney)
  // The negated comparison also refuses input that is not a number, as NaN fails every comparison;
  // `weight <= 0` would let it through. The next check works the same way.
  if (!(weight > 0)) refuse('重量必须大于0')
  // Rounding to two decimals shifts a total by up to 0.005, which this margin allows: 1.115 * 1.5
  // = 1.6725 passes with 1.67 but not with 1.68.
  if (!(Math.abs(weight * wastePrice - totalMoney) < 0.006)) refuse('金额与重量、单价不符')
  return { weight, wastePrice, totalMoney }
}

/**
 * Copies company, driver and phone from the account, so the line keeps them as they were at
 * registration. An empty `wasteName` falls back to the listed one, and `packQuantity` repeats
 * `quantity`.
 */
export function haulLine(given: Partial<HaulLine>, user: Account, carNumber: string) {
  const waste = wasteFields(given.wasteId)
  return {
    ...waste,
    ...amountsOf(given),
    wasteId: String(given.wasteId),
    wasteName: given.wasteName || waste.wasteName,
    cellType: given.cellType ?? '',
    quantity: given.quantity ?? '',
    packQuantity: given.quantity ?? '',
    trackCompanyName: user.company.companyName,
    carNumber,
    driver: user.nickName,
    driverPhone: user.userName,
  }
}

/**
 * The sum is rounded to remove the binary fractions that adding decimals leaves: 0.1 + 0.2 comes
 * out as 0.3.
 */
export const moneyOf = (lines: StoredHaulOrder['lines']) =>
  round(
    lines.reduce((sum, line) => sum + Number(line.totalMoney), 0),
    2,
  )

/** A code of the day with a serial number, such as "P202612261042". */
export const dayCode = (prefix: string, day = today()) =>
  prefix + day.replaceAll('-', '') + newId().slice(-4)

/**
 * The states of the first seven orders; `seedOrder` makes the later ones paid and received.
 */
const states: [payStatus: number, receiptStatus: string][] = [
  [2, 'YS'],
  [0, 'YDJ'],
  [2, 'YS'],
  [2, 'YQR'],
  [3, 'YDJ'],
  [2, 'DRK'],
  [1, 'YDJ'],
]

function seedOrder(at: number): StoredHaulOrder {
  const user = accountOf('13800000033')!
  const [payStatus, receiptStatus] = states[at] ?? [2, 'YQR']
  const producer = producers[at % 4]!
  const unit = receivers[at % receivers.length]!
  // Odd positions are batteries, even ones other waste. Position 2 has a weight of 0.7 at a price
  // of 900, a total of 630.
  const isBattery = at % 2 === 1
  const weight = round(0.4 + at * 0.15)
  const waste = isBattery
    ? { wasteId: '8001', cellType: '电动车', quantity: 40 + at }
    : { wasteId: '774' }
  const wastePrice = isBattery ? 8800 : 900
  // The total is computed from the rounded weight, because `haulLine` checks one against the other
  // and would refuse a mismatch.
  const line = { ...waste, weight, wastePrice, totalMoney: round(weight * wastePrice, 2) }
  const lines = [haulLine(line, user, user.carNum)]
  // Takes the unit's first branch, or none if it has no branches. Each order is a day older than
  // the one before, and the position ends the payment number: 3 gives "9003".
  return {
    ...haulDestination(unit.companyId, unit.branches[0]?.id),
    id: String(7401 + at),
    driverId: user.id,
    ylRegisterType: isBattery ? 'DC' : 'ZHWF',
    payNo: `P${today(-at - 1).replaceAll('-', '')}9${String(at).padStart(3, '0')}`,
    payStatus,
    ...(payStatus === 2 && { payTime: when(-at - 1) }),
    receiptStatus,
    createTime: when(-at - 1),
    tripartiteName: producer.companyName,
    tripartiteLatitude: producer.lat,
    tripartitelongitude: producer.lng,
    tripartiteAddress: producer.address,
    tripartiteContact: producer.contact,
    tripartiteContactPhone: producer.contactPhone,
    phoneId: producer.contactPhone,
    licenseNumber: producer.licenseNumber,
    businessImgUrl: at % 2 ? '' : documentPicture('营业执照'),
    waiterFrontImgUrl: documentPicture('服务前'),
    waiterQueenImgUrl: documentPicture('服务后'),
    totalMoney: moneyOf(lines),
    lines,
  }
}

export const haulOrders = table(() => Array.from({ length: 12 }, (_, at) => seedOrder(at)))

export const haulOrdersOf = (user: Account) =>
  haulOrders.rows.filter((order) => order.driverId === user.id)

/** One row per line. */
export function haulRowsOf(user: Account, query: Values) {
  const found = filter(haulOrdersOf(user), query, { payStatus: 'is', receiptStatus: 'is' })
  // The line is spread last, so `totalMoney` in a row is that of the line and not of the order.
  // `transfer` is blanked, which keeps the payee's number out of the rows.
  return found.flatMap(({ lines, ...order }) =>
    lines.map((line) => ({ ...order, ...line, transfer: undefined })),
  )
}
