/** Seeds the transfers by running the real steps, and simulates absent parties for the desk. */
import { earlierOn, onReset, refuse, round, today, when } from '../core/engine'
import { accountOf, accounts, companies } from './accounts'
import { contactOf, hasAccounts, outsideCarrierId, receiverOf, siteOf } from './partners'
import { backdate, type Package, packages, packagesOf } from './producers'
import * as plant from './receipts'
import { hsAudit, raiseRequest, recallRequest, ysAudit } from './returnOrders'
import * as transfer from './transfers'
import { crewOf, vehicles } from './vehicles'

const { trackingByNumber, transitOrders, trackingOrders } = transfer
type Order = transfer.TransitOrder

/**
 * Functions and not constants, so the account is looked up at each use and not when the module
 * loads.
 */
const salesman = () => accountOf('13800000006')!
const dispatcher = () => accountOf('13800000032')!

/** Returns a car of the transport company with its first driver and escort. */
function crewOfCar(id: string): transfer.Crew {
  // The vehicle needs at least one driver and one escort; the first of each is taken.
  const car = vehicles.get(id)
  const { drivers, escorts } = crewOf(car)
  return {
    carNumber: car.carNum,
    driverId: drivers[0]!.userId,
    driver: drivers[0]!.driver,
    driverPhone: drivers[0]!.driverPhone,
    supercargo: escorts[0]!.driver,
    supercargoPhone: escorts[0]!.driverPhone,
  }
}

const outsideCrew = {
  carrierName: '冀通危险品运输有限公司',
  carNumber: '冀F6K218',
  driver: '崔建民',
  driverPhone: '13900003318',
  supercargo: '侯亮',
  supercargoPhone: '13900003319',
}

/**
 * Variations for a run of the stages. Each step picks out the parts that concern it.
 */
export interface Play {
  /** Id of the vehicle, or "outside" for a carrier outside the platform. */
  car?: string
  /** What the receiver weighs, where it differs from the weight that left. */
  weigh?: (row: plant.Receipt) => number
  /**
   * Explains a weight difference, and serves as the remark on the tickets.
   */
  remark?: string
}

/**
 * Works only after the dispatch, which gives the order the transport number used for the search.
 */
const haulOf = (order: Order) => trackingByNumber(order.transportNumber)!
/**
 * Needs an assigned crew with a driver account. The outside crew has no driverId, so steps that
 * may meet an outside carrier check for it first.
 */
const driverOf = (order: Order) => accounts.get(haulOf(order).crew!.driverId)
const receiverUser = (order: Order) => contactOf(order.to.companyId)
/**
 * Compares orders by identity, so callers must pass the row from the table and not a copy.
 */
const receiptsIn = (order: Order, isReady: (row: plant.Receipt) => unknown) =>
  plant.receipts.rows.filter((row) => row.tracking?.order === order && isReady(row))

/**
 * Acts as the driver assigned to the haul, for this haul alone.
 */
function drive(order: Order, fromStep: number, destinationStatus = 0): void {
  transfer.arrivePoint(driverOf(order), [haulOf(order)], fromStep, destinationStatus)
}

/**
 * Chooses a shelf for a received package: liquids go to W2, everything else to W1, and the last
 * digit of the code picks the area. A solid with a code ending in 7 goes to W1B. The code must end
 * in a digit.
 */
function shelved(row: plant.Receipt) {
  const warehouseId = row.waste.pattern === '液态' ? 'W2' : 'W1'
  const areaId = warehouseId + 'AB'[Number(row.code.at(-1)) % 2]!
  const packVessel = warehouseId === 'W2' ? '2' : '4'
  return { row, packTexture: '2', packVessel, packCapacity: '2', warehouseId, areaId }
}

/** The stages of a transfer in their order. Each step does nothing if it has been taken already. */
const steps = {
  // Nothing to do, since applying for the transfer already brings the order to this stage.
  planned: () => undefined,
  // Only an order at DSP still needs the salesman's confirmation; others pass straight through.
  waiting: (order) => {
    if (order.transferStatus === 'DSP') transfer.affirmPlan(salesman(), order)
  },
  dispatched: (order, { car }) => {
    // A transport number shows that the order has been dispatched already.
    if (order.transportNumber) return
    transfer.dispatch(receiverUser(order), [order], {
      carrierId: car === 'outside' ? outsideCarrierId : companies.transport.companyId,
      receiverId: order.to.companyId,
      outside: outsideCrew,
    })
  },
  // Without a car in the play, vehicle 7201 is used.
  assigned: (order, { car = '7201' }) => {
    if (!haulOf(order).crew) transfer.assignCar(dispatcher(), [haulOf(order)], crewOfCar(car))
  },
  started: (order) => {
    const haul = haulOf(order)
    // An outside carrier has no driver here who could start a trip.
    if (transfer.isOutside(haul) || haul.startTime) return
    const driver = driverOf(order)
    // A driver has one trip at a time, so a haul joins the running one if there is any.
    const join = transfer.tripOf(driver).length ? transfer.addToTrip : transfer.startTrip
    join(driver, [haul])
  },
  arrived: (order) => {
    if (transfer.isOnTheRoad(haulOf(order))) drive(order, 2)
  },
  out: (order) => transfer.bookOutAll(order),
  // Confirming the load and driving on are tested separately, so a run that stopped between them
  // can be completed. An outside haul is confirmed by the receiver's contact, because its driver
  // has no account.
  loaded: (order) => {
    const haul = haulOf(order)
    if (transfer.awaitsLoading(haul)) {
      const user = transfer.isOutside(haul) ? receiverUser(order) : driverOf(order)
      transfer.affirmLoading(user, [haul])
    }
    if (transfer.isOnTheRoad(haul)) drive(order, 3)
  },
  // The trip is ended between the two arrival reports, and endTrip gets all hauls of the driver's
  // trip, not just this one.
  delivered: (order) => {
    if (haulOf(order).endTime) return
    drive(order, 3, 1)
    transfer.endTrip(driverOf(order), transfer.tripOf(driverOf(order)))
    drive(order, 3, 2)
  },
  registered: (order, { weigh, remark }) => {
    const lines = receiptsIn(order, plant.isToStore).map((row) => {
      // Without a weigh function, or if it returns nothing, the weight that left is taken as the
      // weight that arrived.
      const checkWeight = weigh?.(row) ?? row.quantity
      // A remark is set only if the weights differ: 1.20 sent and 1.19 weighed gets the given
      // remark or the default one.
      const diffRemark = checkWeight === row.quantity ? '' : remark || '桶壁残留'
      return { ...shelved(row), checkWeight, diffRemark }
    })
    // Once every receipt is past this state the list is empty and the call is skipped, which makes
    // the step repeatable; the next three steps work the same way.
    if (lines.length) plant.registerReceipts(receiverUser(order), lines)
  },
  confirmed: (order) => {
    const lines = receiptsIn(order, (row) => row.status === 'DRK').map(shelved)
    if (lines.length) plant.confirmReceipts(receiverUser(order), lines)
  },
  // The remark from the play comes first, then the one noted at weighing.
  ticketSent: (order, { remark }) => {
    const rows = receiptsIn(order, (row) => row.ticket?.status === 'DFQ')
    const lines = rows.map((row) => ({ row, remark: remark || row.diffRemark }))
    if (lines.length) plant.sendTickets(receiverUser(order), lines)
  },
  agreed: (order) => {
    const rows = receiptsIn(order, (row) => row.ticket?.status === 'YFQ')
    // The producer agrees here, while the steps before this one belong to the receiver.
    if (rows.length) plant.agreeTickets(contactOf(order.from.companyId), rows)
  },
} satisfies Record<string, (order: Order, play: Play) => void>

type Stage = keyof typeof steps
/**
 * The key order of steps is the order of the transfer, so a new stage has to be inserted at its
 * proper place there.
 */
const stages = Object.keys(steps) as Stage[]

/**
 * Returns the stage together with all before it. The name may come from outside, so an unknown one
 * is refused.
 */
function stagesUpTo(stage: unknown): Stage[] {
  const at = stages.indexOf(stage as Stage)
  return at < 0 ? refuse('没有这一步') : stages.slice(0, at + 1)
}

/** Takes an order forward to a stage, acting as each party in turn. */
export function advance(order: Order, stage: unknown, play: Play = {}): void {
  // Runs from the first stage each time; steps already taken find nothing to do, so an order can
  // be advanced from wherever it stands.
  for (const name of stagesUpTo(stage)) steps[name](order, play)
}

/** An outside carrier reaches a producer without accounts half a minute after the dispatch. */
export function catchUpOutsideHauls(): void {
  for (const haul of trackingOrders.rows) {
    // The second argument of when is in hours, so 30 / 3600 is thirty seconds. The times are
    // compared as text.
    const isDue = transfer.isOutside(haul) && haul.createTime < when(0, -30 / 3600)
    // Producers with accounts are left out, since they can book the packages out themselves.
    if (isDue && !hasAccounts(haul.order.from.companyId)) transfer.bookOutAll(haul.order)
  }
}

interface Seed extends Play {
  /** The booked day, counted from today. */
  day?: number
  /**
   * True if the salesman applies with a plan, false if the producer's contact applies.
   */
  isPlan?: boolean
  receiverId?: string
}

/**
 * The default destination: 401 passes waste on to 402, and 402 to 403. Waste of 203 and codes
 * ending in 17 go to 401, all other waste to 402.
 */
function receiverFor({ companyId, wasteCode }: Pick<Package, 'companyId' | 'wasteCode'>) {
  if (companyId === '401') return receiverOf('402')
  if (companyId === '402') return receiverOf('403')
  return receiverOf(companyId === '203' || wasteCode.endsWith('17') ? '401' : '402')
}

/** Applies for packages two days before the booked day and advances the transfer to a stage. */
function seed(rows: Package[], stage: Stage, more: Seed = {}): Order {
  const { day = 0, isPlan, receiverId, ...play } = more
  // The first package stands for the whole load, so all rows must come from one company and share
  // a destination.
  const first = rows[0]!
  const user = isPlan ? salesman() : contactOf(first.companyId)
  const to = receiverOf(receiverId) ?? receiverFor(first)
  // Future bookings count as today for the history: day -2 is applied for four days ago, day 3 two
  // days ago.
  const past = Math.min(day, 0)
  const plan = {
    salesmanId: user.id,
    isCar: 'N',
    planPicture: '/static/images/demo/gate.svg',
    directions: Object.fromEntries(rows.map(({ id }) => [id, to!.companyName])),
  }
  backdate(when(past - 2), () =>
    transfer.apply(user, rows, {
      to,
      transitTime: today(day) + (isPlan ? ' 09:30:00' : ''),
      address: `${siteOf(first.companyId).address}危废间门口`,
      ...(isPlan && { plan, remark: '厂区限高4米，请从南门进入。' }),
    }),
  )
  // Relies on apply placing the new order first in the table, so it has to be read before anything
  // else is added.
  const order = transitOrders.rows[0]!
  // Stages up to assigned are dated a day before the rest. The hours shrink by a sixth per stage,
  // from 13/6 for planned to 1/6 for agreed, so later stages get later times.
  stagesUpTo(stage).forEach((name, at) => {
    const time = earlierOn(
      at <= stages.indexOf('assigned') ? past - 1 : past,
      (stages.length - at) / 6,
    )
    backdate(time, () => steps[name](order, play))
  })
  return order
}

/**
 * Whole days between two dates. Both are parsed as plain dates, hence as UTC midnight, so a clock
 * change cannot shift the result.
 */
const ageOf = (day: string) =>
  Math.round((Date.parse(today()) - Date.parse(day.slice(0, 10))) / 86400000)

/**
 * Simulates a small loss on the way, so that the weight differs and a remark is needed.
 */
const lighter = (row: plant.Receipt) => round(row.quantity - 0.01)

/** Own waste is fetched after a month in store; the tickets of the last days are still open. */
function seedPast(): void {
  // One load per generation time, producer and receiver, because an order can have only one of
  // each party.
  const loads = new Map<string, Package[]>()
  // filter returns a new array, so reversing it leaves the table's order alone.
  for (const row of packages.rows.filter((one) => ageOf(one.generateTime) > 30).reverse()) {
    const key = [row.generateTime, row.companyId, receiverFor(row)!.companyId].join()
    loads.set(key, [...(loads.get(key) ?? []), row])
  }
  Array.from(loads.values()).forEach((rows, at) => {
    // An age of 40 days gives day -9 and an agreed ticket; 34 gives day -3 with the ticket sent
    // but not agreed; 31 to 33 give today.
    const age = ageOf(rows[0]!.generateTime)
    seed(rows, age > 35 ? 'agreed' : 'ticketSent', {
      // Both producers with an account have a load that leaves today.
      day: age > 33 ? 31 - age : 0,
      car: ['205', '206'].includes(rows[0]!.companyId) ? 'outside' : `720${1 + (at % 3)}`,
      ...(at % 4 === 0 && { weigh: lighter }),
    })
  })
}

/** A plant passes outside waste on after a month: mostly by hand, some as a transfer. */
function seedOnward(companyId: string): void {
  // Only packages still at the plant count, so those that have already left are not passed on
  // twice.
  const old = packagesOf(companyId).filter((row) => !row.out && ageOf(row.createTime) > 30)
  old.reverse().forEach((row, at) => {
    // A package that is 40 days old leaves on day -10, thirty days after it came in.
    const day = 30 - ageOf(row.createTime)
    // At 401 the first of every six packages becomes a complete transfer; the others are booked
    // out by hand below, at their full weight.
    if (companyId === '401' && at % 6 === 0) return void seed([row], 'agreed', { day })
    backdate(when(day), () =>
      transfer.bookOut(contactOf(companyId), [{ row, checkWeight: row.weight }], {
        manualCompanyName: '冀东再生资源利用有限公司',
        manualName: '庞志国',
        manualTel: '13900004410',
      }),
    )
  })
}

/** Seeds an order at every stage, from the oldest packages that are still in store. */
function seedPresent(): void {
  const next = (companyId: string, count: number, stage: Stage, more?: Seed) => {
    // Searched anew on each call, because every seeded order takes packages out of this state. The
    // order of the calls below therefore decides which packages each one gets.
    const free = packagesOf(companyId).filter(
      (row) => row.applyStatus === 'DSQ' && row.place === 'ZK' && row.wasteSource === 'ZCWF',
    )
    // The blank code gives the company's usual receiver; packages that would go elsewhere are left
    // out, so a load never mixes destinations.
    const to = receiverFor({ companyId, wasteCode: '' })
    // Takes from the end of the list. There must be at least one match, since seed reads the first
    // row.
    return seed(free.filter((row) => receiverFor(row) === to).slice(-count), stage, more)
  }

  // At both plants: returned, stored with the ticket unsent, to confirm, and to store.
  for (const producer of ['203', '204']) {
    // Delivered two days ago and sent back a day later; Boolean accepts every receipt of the
    // order.
    const returned = next(producer, 1, 'registered', { day: -2 })
    backdate(when(-1), () =>
      plant.sendBackReceipts(receiverUser(returned), receiptsIn(returned, Boolean)),
    )
    next(producer, 1, 'confirmed', { day: -1, weigh: lighter })
    next(producer, 2, 'registered', { car: '7203' })
    next(producer, 3, 'delivered')
  }

  // Starts the haul, files the driver's request and then takes the haul off the trip, so it does
  // not stay among those being driven.
  const raise = (order: Order, applyItem: string, returnReason: string) => {
    steps.started(order)
    const request = raiseRequest(driverOf(order), haulOf(order), { applyItem, returnReason })
    transfer.leaveTrip(haulOf(order))
    return request
  }
  const agree = { ysAuditStatus: 1, ysCompanyOpinion: '情况属实' }
  // The given options are spread last, so a car named in a call replaces 7203.
  const held = (companyId: string, more?: Seed) =>
    next(companyId, 1, 'assigned', { car: '7203', ...more })
  // Each call takes a different package, as the one before has already claimed its own. All six
  // are assigned before any request is raised.
  const [own, ownToo] = [held('201', { car: '7201' }), held('201', { isPlan: true })]
  const [delayed, rejected] = [held('201', { car: '7201' }), held('203', { car: '7201' })]
  const [recalled, atRecycler] = [held('202', { car: '7201' }), held('203')]
  backdate(when(-1), () => {
    // Passes both audits, first the transport company's and then the receiver's, which moves the
    // transport to tomorrow.
    const granted = raise(delayed, '2', '厂区停电，无法装车。')
    ysAudit(dispatcher(), granted, agree)
    hsAudit(receiverUser(delayed), granted, {
      acceptAuditStatus: 1,
      acceptCompanyOpinion: '同意改期',
      alterTransitTime: today(1),
    })
    // Turned down at the first audit, so the receiver is not asked.
    ysAudit(dispatcher(), raise(rejected, '1', '车厢已满。'), {
      ysAuditStatus: 2,
      ysCompanyOpinion: '请按计划拉运',
    })
    recallRequest(driverOf(recalled), raise(recalled, '1', '联系不上产废单位。'), '已联系上')
  })
  // These stay open: two have passed the first audit only, and the last has not been audited.
  backdate(earlierOn(0, 2), () => {
    ysAudit(dispatcher(), raise(atRecycler, '2', '大雾，高速封闭。'), agree)
    ysAudit(dispatcher(), raise(ownToo, '2', '车辆年检，申请延后两天。'), agree)
    raise(own, '1', '道路封闭，无法按时到达。')
  })

  // Open tasks of 孔令军; those of 203 and 204 need no scan-out.
  next('201', 1, 'assigned')
  // 204 is listed twice to get two separate orders.
  for (const producer of ['203', '204', '204']) next(producer, 1, 'assigned')
  // Overrides the default, which for 203 would be 401.
  next('203', 1, 'assigned', { receiverId: '402' })

  // The running trip of 吴长江.
  next('204', 1, 'loaded', { car: '7202' })
  // The same car as the line before, whose trip is still running, so this haul joins it instead of
  // starting another.
  next('202', 1, 'started', { car: '7202' })

  const overdue = next('203', 1, 'dispatched', { day: -2 })
  // Both numbers must change together, because haulOf finds the haul by the order's number. The
  // left side is evaluated first, so the haul is still looked up under the old number.
  haulOf(overdue).transportNumber = overdue.transportNumber = 'YD20261220003'
  next('203', 2, 'dispatched')
  next('204', 1, 'dispatched')
  next('204', 1, 'dispatched', { day: 1 })

  next('205', 1, 'out', { car: 'outside' })
  next('202', 1, 'dispatched', { car: 'outside', day: 1 })

  // Company, number of packages and booked day of orders that await dispatch.
  for (const [companyId, count, day] of [
    ['203', 1, 1],
    ['203', 2, 2],
    ['204', 2, 1],
    ['205', 1, 3],
    ['206', 1, 4],
    ['202', 1, 2],
  ] as const) {
    next(companyId, count, 'waiting', { day })
  }
  next('201', 2, 'planned', { day: 3, isPlan: true })
  // Confirmed orders that the receiver returned yesterday; only the one of 201 was applied for as
  // a plan.
  for (const companyId of ['201', '202', '401']) {
    const order = next(companyId, 1, 'waiting', { isPlan: companyId === '201' })
    backdate(when(-1), () => transfer.sendBack(receiverUser(order), [order]))
  }
  for (const companyId of ['401', '402']) next(companyId, 3, 'assigned', { car: '7203' })
}

/**
 * Sorts the given array in place, so the table itself is reordered. Rows with equal times keep
 * their relative order, as the comparison gives 0 for them.
 */
const newestFirst = <T>(rows: T[], timeOf: (row: T) => string) =>
  rows.sort((a, b) => Number(timeOf(a) < timeOf(b)) - Number(timeOf(a) > timeOf(b)))

// The order counts: each part works with what the earlier ones left in store, and seedPresent
// needs packages still free. Sorting comes last because rows are added in seeding order, not by
// their backdated times.
onReset(() => {
  seedPast()
  seedOnward('401')
  seedOnward('402')
  seedPresent()
  newestFirst(packages.rows, (row) => row.createTime)
  newestFirst(transitOrders.rows, (row) => row.applyTime)
  newestFirst(trackingOrders.rows, (row) => row.createTime)
  newestFirst(plant.receipts.rows, (row) => row.deliveredTime)
})
