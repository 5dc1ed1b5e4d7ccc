/*
 * Holds the collection orders that drivers write at stores, together with the rules by which an
 * order and its lines change status. An order is put together from a header for the driver, the
 * store's fields and priced lines; the seeds take the same route for the header and the lines.
 * Once stored, orders are read through functions that flatten them into rows, rename the lines for
 * the client, add up a vehicle's load or fill in a waste label. Order, ticket and payment numbers
 * share one running counter, which seeding sets back to zero.
 */
import type {
  CollectionOrderLine,
  OrderHeader,
  OrderLine,
  OrderStatus,
  SocialSource,
  StoreBlock,
  WasteKind,
} from '../../../src/api/socialSources/socialSourceOrderApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { earlierOn, move, type Moves, newId, round, table, today, when } from '../core/engine'
import { qrPicture } from '../core/files'
import { total } from '../core/sums'
import { type Account, accountOf } from './accounts'
import { clients } from './clients'
import { emptyDrumsOf } from './drums'
import { stores } from './stores'

/**
 * A line as stored. It has a status of its own, which can differ from that of its order.
 */
export interface Line extends CollectionOrderLine {
  payNo: string
  sourceStatus: OrderStatus
}

/**
 * Stores the lines under `lines` instead of `generationOrderVoList`; `readBack` restores the
 * client's name for them.
 */
export interface Order extends Omit<SocialSource, 'generationOrderVoList'> {
  driverId: string
  kind: WasteKind
  lines: Line[]
  latitude: number | string
  longitude: number | string
  warehouseId: string
  /** The number issued by the national system; later steps are reported under it. */
  countryPlanNo?: string
}

/**
 * Default waste details by kind. `line` copies them in, and values given with the line take
 * precedence.
 */
const wastes: Record<WasteKind, { wasteCode: string; wasteName: string; wasteType: string }> = {
  DC: { wasteCode: '900-052-31', wasteName: '废铅蓄电池', wasteType: 'HW31含铅废物' },
  FY: { wasteCode: '900-214-08', wasteName: '废矿物油', wasteType: 'HW08废矿物油' },
  ZHWF: { wasteCode: '900-047-49', wasteName: '实验室废液', wasteType: 'HW49其他废物' },
}

/**
 * `from` lists the statuses in which a step may start, `to` the one it ends in. Receiving and
 * refusing both start from DHSQR, and no step here leads out of YRK or YTD.
 */
export const orderMoves = {
  confirm: { from: ['', 'DQR'], to: 'DRK' },
  awaitArrival: { from: ['', 'DQR'], to: 'DCGQR' },
  arrive: { from: ['DRK', 'DCGQR'], to: 'DHSQR' },
  receive: { from: ['DHSQR'], to: 'YRK' },
  refuse: { from: ['DHSQR'], to: 'YTD' },
} satisfies Moves

/**
 * One counter serves the prefixes SHD, LD and P, so the first seeded order takes 0001 and 0002 in
 * its header and 0003 for its line. Four digits are a minimum: 10000 is written in full.
 */
let serial = 0
const nextNumber = (prefix: string, day = today()) =>
  `${prefix}${day.replaceAll('-', '')}${String(++serial).padStart(4, '0')}`

/** Where the store confirms an order by scanning its code. */
export const confirmationAddress = (id: string) => `/desk?confirm=${id}`

/**
 * Uses up two numbers per call. The return type leaves out the store fields, lines, kind, id and
 * status, so the compiler makes the caller supply them.
 */
export function header(
  user: Account,
): Omit<Order, keyof StoreFields | 'lines' | 'kind' | 'id' | 'status'> {
  return {
    accountId: newId(),
    generationCode: nextNumber('SHD'),
    generationId: nextNumber('LD'),
    createTime: when(),
    ackQrCode: '',
    totalMoney: 0,
    waiterFrontImgUrl: '',
    waiterQueenImgUrl: '',
    hsCompanyName: '绿源环保科技有限公司',
    hsAddress: '北京市朝阳区金盏工业园区6号',
    hsContacts: '李仓',
    hsContactPhone: '13800000004',
    hsLicenseCode: 'BJ1101050042',
    ysCompanyName: '安顺危险货物运输有限公司',
    ysAddress: '北京市通州区物流园东路18号',
    roadTransportLicenseNumber: '京交运管许可货字110112004567',
    carNum: user.carNum,
    driver: user.nickName,
    driverPhone: user.userName,
    patcher: '马建国',
    driverId: user.id,
    warehouseId: '601',
  }
}

/**
 * `header` excludes exactly these keys from its result, so a field added here must also be filled
 * wherever an order is built.
 */
interface StoreFields {
  tripartiteId: string
  tripartiteName: string
  tripartiteAddress: string
  tripartiteContact: string
  tripartiteContactPhone: string
  licenseNumber: string
  handleBy: string
  latitude: number | string
  longitude: number | string
}

export const storeFields = (block: StoreBlock): StoreFields => ({
  tripartiteId: block.companyId,
  tripartiteName: block.companyName,
  tripartiteAddress: block.address,
  tripartiteContact: block.contact,
  tripartiteContactPhone: block.contactPhone,
  licenseNumber: block.licenseNumber,
  handleBy: block.handleBy,
  latitude: block.latitude,
  longitude: block.longitude,
})

/**
 * The order of the spreads matters: waste defaults first, then the given values, then the drum
 * count, which for FY replaces any given `packQuantity`. A given `payNo` is kept; otherwise a new
 * number is drawn.
 */
export function line(given: CollectionOrderLine, sourceStatus: OrderStatus): Line {
  const { wasteCode, wasteName, wasteType } = wastes[given.ylRegisterType]
  return {
    wasteCode,
    wasteName,
    wasteType,
    wasteAliasName: '',
    ...given,
    ...(given.ylRegisterType === 'FY' && { packQuantity: given.quantity ?? 0 }),
    payNo: given.payNo ?? nextNumber('P'),
    sourceStatus,
  }
}

/**
 * `Number` keeps amounts that arrive as text from being joined as strings, and a missing amount
 * counts as 0. Rounding comes after the sum, so the errors of single lines do not add up.
 */
export const totalOf = (lines: readonly CollectionOrderLine[]) =>
  round(
    lines.reduce((sum, one) => sum + Number(one.totalMoney || 0), 0),
    2,
  )

/**
 * Derives the whole order from `at`, the position in the driver's list, so the same position gives
 * the same status, weight and price on each seeding.
 */
function seedOrder(driver: Account, kind: WasteKind, at: number): Order {
  // The statuses repeat after seven orders: position 9 takes index 2, YRK. Being above 8 and odd,
  // it also goes to warehouse 602, while position 16, also YRK, goes to 603.
  const states: OrderStatus[] = ['DCGQR', 'DCGQR', 'YRK', 'DQR', 'YRK', 'YTD', 'DHSQR']
  const status = states[at % states.length]!
  // Steps of three spread the orders over the fitting stores; with four of them the picks run 0,
  // 3, 2, 1. If none fits, `|| 1` avoids a remainder by zero, `store` is undefined and the
  // client's details are used instead.
  const fits = stores.rows.filter((one) => one.accountType.includes(kind))
  const client = clients.rows[at % clients.rows.length]!
  const store = fits[(at * 3) % (fits.length || 1)]
  // Oil is counted in drums of 0.18 tonnes, `at + 1` of them, the same number as `quantity` below.
  const weight = kind === 'FY' ? round(0.18 * (at + 1)) : round(0.25 + at * 0.13)
  // Yuan per drum or kilogram, a little under what the warehouse pays; mixed waste is a lump sum.
  const price = kind === 'FY' ? 510 : kind === 'DC' ? 8.8 : 800
  // Battery weight is in tonnes but priced by the kilogram, hence the factor 1000: 0.25 tonnes at
  // 8.8 yuan make 2200. Three drums of oil make 1530.
  const totalMoney = round(
    kind === 'DC' ? weight * 1000 * price : kind === 'FY' ? (at + 1) * price : price,
    2,
  )
  const createTime = earlierOn(-Math.floor(at / 2), at)
  // Drawn before the object is built because the confirmation code has to contain it.
  const id = newId()
  // The header comes first so that the seed's own time, code, total and warehouse replace its
  // defaults.
  return {
    ...header(driver),
    id,
    kind,
    status,
    ...(at > 8 && status === 'YRK' && { warehouseId: at % 2 ? '602' : '603' }),
    createTime,
    ackQrCode: qrPicture(confirmationAddress(id)),
    totalMoney,
    ...(kind === 'DC' && { cellRegisterType: 'APZ' as const }),
    ...(status !== 'DQR' && { cfAckTime: createTime }),
    ...(['DHSQR', 'YRK', 'YTD'].includes(status) && {
      applyDeliverTime: when(-Math.floor(at / 2)),
    }),
    ...(status === 'YRK' && { receiptTime: when(1 - Math.floor(at / 2)) }),
    ...(status === 'YTD' && { refuseTime: when(-1), refuseReason: '重量与登记不符' }),
    tripartiteId: store?.id ?? client.id,
    tripartiteName: store?.companyName ?? client.clientName,
    tripartiteAddress: store?.businessAddress ?? client.address,
    tripartiteContact: store?.nickName ?? client.pointOfContact,
    tripartiteContactPhone: store?.phonenumber ?? client.tel,
    licenseNumber: store?.licenseNumber ?? client.socialCreditCode,
    handleBy: store?.nickName ?? client.operator,
    latitude: store?.latitude ?? client.lat,
    longitude: store?.longitude ?? client.lng,
    lines: [
      line(
        {
          ylRegisterType: kind,
          wasteSource: 'WLWF',
          wasteId: kind === 'DC' ? '8001' : kind === 'FY' ? '8002' : '9003',
          payStatus: 0,
          weight,
          wastePrice: price,
          totalMoney,
          ...(kind === 'DC' && {
            cellType: '动力电池',
            cellVarietyType: 'GJ',
            gJweight: weight * 1000,
          }),
          ...(kind === 'FY' && { quantity: at + 1 }),
          ...(kind === 'ZHWF' && { subtype: 'sys' }),
        },
        status,
      ),
    ],
  }
}

export const orders = table<Order>(() => {
  serial = 0
  // The positions start again at 0 for each driver, so the last one, with three orders, only
  // reaches DCGQR and YRK. The phone numbers must belong to existing accounts.
  const seeds: [string, WasteKind, number][] = [
    ['13800000001', 'DC', 24],
    ['13800000002', 'FY', 12],
    ['13800000003', 'ZHWF', 9],
    ['13800000091', 'DC', 3],
  ]
  return seeds.flatMap(([phone, kind, count]) =>
    Array.from({ length: count }, (_, at) => seedOrder(accountOf(phone)!, kind, at)),
  )
})

/** The warehouse that each driver is bound to today. */
const bindings = table<{ id: string; warehouseId: string }>(() => [])

export function bindWarehouse(driverId: string, warehouseId: string): void {
  // Overwrites the driver's row if there is one, which keeps a single binding per driver for
  // `bindingOf` to find.
  const bound = bindings.find(driverId)
  if (bound) bound.warehouseId = warehouseId
  else bindings.add({ id: driverId, warehouseId })
}

export const bindingOf = (driverId: string) => bindings.find(driverId)?.warehouseId ?? ''

/**
 * A role added here limits its accounts to their own orders in `ordersOf`.
 */
export const collectors = [Role.batteryCollector, Role.oilCollector, Role.mixedCollector]

/** Collectors see their own orders; the office sees all. */
export const ordersOf = (user: Account) =>
  isOneOf(user.roles[0], collectors)
    ? orders.rows.filter((row) => row.driverId === user.id)
    : orders.rows

/**
 * Gives one row per line. `id` is that of the order, so the rows of an order with several lines
 * share it and `payNo` tells them apart.
 */
export const rowsOf = (
  order: Order,
): (OrderLine & { nickName: string; receiptTimeStr: string })[] =>
  order.lines.map((one) => ({
    id: order.id,
    payNo: one.payNo,
    ylRegisterType: one.ylRegisterType,
    generationCode: order.generationCode,
    generationId: order.generationId,
    sourceStatus: one.sourceStatus,
    tripartiteName: order.tripartiteName,
    hsCompanyName: order.hsCompanyName,
    companyName: order.tripartiteName,
    tripartiteAddress: order.tripartiteAddress,
    latitude: order.latitude,
    longitude: order.longitude,
    wasteName: one.wasteName ?? '',
    wasteCode: one.wasteCode ?? '',
    wasteType: one.wasteType ?? '',
    weight: one.weight,
    totalMoney: one.totalMoney,
    crateTime: order.receiptTime ?? order.createTime,
    nickName: '孙晓明',
    receiptTimeStr: (order.receiptTime ?? order.createTime).slice(0, 10),
  }))

/**
 * A shallow copy: the returned list is the stored array itself, and stored extras such as
 * `driverId` stay on the object though the type hides them.
 */
export const readBack = ({ lines, ...order }: Order): SocialSource => ({
  ...order,
  generationOrderVoList: lines,
})

export function confirmOrder(id: unknown): void {
  const order = orders.get(id)
  // Comes first so that, if it throws, neither the confirmation time nor the store's drums have
  // been touched.
  move(order, 'status', orderMoves.confirm)
  order.cfAckTime = when()
  if (order.kind === 'FY') emptyDrumsOf(order.tripartiteId)
  for (const one of order.lines) move(one, 'sourceStatus', orderMoves.awaitArrival)
}

/**
 * DQR is left out because the store has not confirmed yet; YRK and YTD because the load is no
 * longer under way.
 */
const onTheRoad: readonly OrderStatus[] = ['DRK', 'DCGQR', 'DHSQR']

/** Tonnes that a vehicle has collected and not yet delivered. */
export function loadOf(carNum: string): number {
  const loaded = orders.rows.filter(
    (order) => order.carNum === carNum && onTheRoad.includes(order.status),
  )
  return total(loaded.flatMap(({ lines }) => lines))
}

/**
 * The photo fields are filled even when nothing was given, but `cellRegisterType` is left out
 * then, so spreading the result over an order keeps its old value.
 */
export const photosOf = (given?: Partial<OrderHeader>) => ({
  waiterFrontImgUrl: given?.waiterFrontImgUrl ?? '',
  waiterQueenImgUrl: given?.waiterQueenImgUrl ?? '',
  ...(given?.cellRegisterType && { cellRegisterType: given.cellRegisterType }),
})

/** A label's 37 characters: credit code, waste code, day, serial. */
export function figureCode(licence: string, wasteCode: string, day: string, at: number): string {
  // 18 + 8 + 8 + 3 characters. The licence is padded or cut to 18, but the other parts are not
  // cut, so the length holds only for an eight-digit waste code and a serial up to 999.
  return (
    licence.padEnd(18, '0').slice(0, 18) +
    wasteCode.replaceAll('-', '') +
    day.replaceAll('-', '') +
    String(at).padStart(3, '0')
  )
}

export function labelOf(order: Order, one: Line) {
  // Computed once, so that the printed code and the one inside the QR picture agree.
  const code = figureCode(
    order.licenseNumber,
    one.wasteCode ?? '',
    order.createTime.slice(0, 10),
    1,
  )
  return {
    wasteName: one.wasteName,
    typeName: one.wasteType,
    wasteCode: one.wasteCode,
    pattern: one.ylRegisterType === 'DC' ? '固态' : '液态',
    mainComponents: one.ylRegisterType === 'DC' ? '铅、硫酸' : '矿物油',
    harmfulComponents: one.ylRegisterType === 'DC' ? '铅、硫酸' : '多环芳烃',
    emergencyMeasure: '泄漏时用沙土吸附并收集',
    qrCode: qrPicture(code),
    features: one.ylRegisterType === 'DC' ? '腐蚀性,毒性' : '毒性,易燃',
    figureCode: code,
    companyName: order.tripartiteName,
    contacts: order.tripartiteContact,
    contactPhone: order.tripartiteContactPhone,
    generateTime: order.createTime.slice(0, 10),
    weight: one.weight,
    remark: '',
  }
}
