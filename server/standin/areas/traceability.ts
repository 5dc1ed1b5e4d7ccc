/*
 * Answers where a labelled package of waste has been, from the producer to the final disposer.
 * There are two sources: packages that a company stores, receives or carries, and lines of
 * collection orders, which only the platform company sees. Both are turned into the same record of
 * people and times for each step. The code list and the lookup use the same two sources, so a code
 * offered in the list can also be opened.
 */
import type { TraceabilityInfo } from '../../../src/api/knowledge/traceabilityApi'
import type { Api } from '../core/api'
import { type Account, accounts, companies } from '../records/accounts'
import { labelOf, type Line, type Order, ordersOf } from '../records/orders'
import { type Package, packages } from '../records/producers'
import { receiptOfSource, receipts } from '../records/receipts'
import { orderByCode, trackingByNumber, trackingOf, transitOrders } from '../records/transfers'

/** A collected line's status, as a step title. */
const stages: Record<string, string> = {
  DRK: '产废入库确认',
  DCGQR: '产废入库确认',
  DHSQR: '运输结束',
  YRK: '收集单位入库确认',
}

/**
 * Builds the trace of a collected line from its order. An order has a single acknowledgement time,
 * so storing, dispatch, departure and handover all show that same moment.
 */
function traceOf(order: Order, one: Line): TraceabilityInfo {
  const { figureCode, wasteName = '', typeName = '', weight } = labelOf(order, one)
  // Times that are not set become null, so the steps are still present in the answer.
  const confirmed = order.cfAckTime ?? null
  const arrived = order.applyDeliverTime ?? null
  const received = order.receiptTime ?? null
  const keeper = order.hsContacts
  // The receiving steps are spread in only after the plant has received the order; spreading null
  // adds nothing. A source status missing from `stages` is shown as registered.
  return {
    wasteInfo: {
      figureCode,
      wasteName,
      typeName,
      weight,
      cfCompanyName: order.tripartiteName,
      ysCompanyName: order.ysCompanyName,
      hsCompanyName: order.hsCompanyName,
    },
    status: stages[one.sourceStatus] ?? '产废登记',
    disposition: 'WWLYCZ',
    wasteSource: order.kind === 'ZHWF' ? 'ZCWF' : 'WLWF',
    cfUser: order.handleBy,
    cfTime: order.createTime,
    rkUser: order.handleBy,
    rkTime: confirmed,
    zyUser: order.driver,
    zyTime: confirmed,
    carNum: order.carNum,
    pcUser: accounts.find(order.driverId)?.nickName ?? null,
    pcTime: confirmed,
    ysUser: order.driver,
    ysStartTime: confirmed,
    roadTime: confirmed,
    ckUser: order.handleBy,
    ckTime: confirmed,
    toDestinationTime: confirmed,
    ysEndTime: arrived,
    ...(received && {
      hsGenUser: keeper,
      hsGenTime: received,
      hsReUser: keeper,
      hsReTime: received,
    }),
  }
}

/** Follows a producer's package to the plant and, under the plant's label, on to the disposer. */
function traceOfStored(asked: Package): TraceabilityInfo {
  // The label asked for may be the one the plant issued on receipt. In that case the trace goes
  // back to the producer's package it came from; otherwise the package itself is the start.
  const row = receipts.rows.find((one) => one.stored === asked)?.source ?? asked
  const order = orderByCode(row.transitCode)
  const haul = trackingOf(row)
  const receipt = receiptOfSource(row)
  // The package as the plant stored it. It is undefined until there is a receipt, and then
  // everything about the onward journey stays undefined too.
  const kept = receipt?.stored
  // The second haul is found through the plant's own package, which has its own transit code,
  // separate from the producer's.
  const onward = orderByCode(kept?.transitCode)
  const onwardHaul = kept && trackingOf(kept)
  const hsCompanyName = order?.to.companyName ?? ''

  // Collects each step's person and time from the record that holds it. Steps not reached yet stay
  // undefined, and the status below is derived from those gaps. The receiver's confirmation is
  // included only once the receipt has the status YQR.
  const deeds = {
    cfUser: row.keeper,
    cfTime: row.generateTime,
    rkUser: row.keeper,
    rkTime: row.createTime,
    zyUser: order?.applicant,
    zyTime: order?.applyTime,
    carNum: haul?.crew?.carNumber,
    pcUser: haul?.crew?.dispatcher,
    pcTime: haul?.crew?.sendCarTime,
    ysUser: haul?.crew?.driver,
    ysStartTime: haul?.startTime,
    roadTime: haul?.arriveTime,
    ckUser: row.out?.operator,
    ckTime: row.out?.time,
    toDestinationTime: haul?.toDestinationTime,
    ysEndTime: haul?.endTime,
    bdUser: receipt?.ticket?.agreedBy,
    bdTime: receipt?.ticket?.agreedTime,
    hsGenUser: kept?.keeper,
    hsGenTime: kept?.createTime,
    ...(receipt?.status === 'YQR' && {
      hsReUser: receipt.decidedBy,
      hsReTime: receipt.decidedTime,
    }),
    hsZYUser: onward?.applicant,
    hsZYTime: onward?.applyTime,
    hsPCUser: onwardHaul?.crew?.dispatcher,
    hsPCTime: onwardHaul?.crew?.sendCarTime,
    hsPCCarNum: onwardHaul?.crew?.carNumber,
    hsPCDriver: onwardHaul?.crew?.driver,
    hsYSUser: onwardHaul?.crew?.driver,
    hsYSStartTime: onwardHaul?.startTime,
    hsYSEndTime: onwardHaul?.endTime,
  }
  // The page marks the last step whose title contains the status; names tell the two hauls apart.
  const reached: [time: string | undefined, status: string][] = [
    [deeds.rkTime, '产废入库确认'],
    [deeds.zyTime, '发起转运申请'],
    [deeds.pcTime, `派车信息 ${haul?.carrierName ?? ''}`],
    [deeds.ysStartTime, '开始出发'],
    [deeds.roadTime, `司机已到达 ${row.cfCompanyName}`],
    [deeds.ckTime, '出库操作'],
    [deeds.toDestinationTime, '前往'],
    [deeds.ysEndTime, `运输结束 司机已到达 ${hsCompanyName}`],
    [deeds.hsGenTime, '收集单位入库登记'],
    [deeds.hsReTime, '收集单位入库确认'],
    [deeds.hsZYTime, '收集单位发起转运申请'],
    [deeds.hsPCTime, '收集单位派车信息'],
    [deeds.hsYSStartTime, '收集单位运输开始'],
    [deeds.hsYSEndTime, '收集单位运输结束'],
  ]
  // Label, name and weight come from the package asked for, but the producer comes from the source
  // package, so a plant label still shows where the waste originated. The status is the last step
  // with a time: with storage, application and dispatch set but no departure, it is the dispatch
  // step. The `!` relies on the source package always having a creation time, the first entry in
  // the list.
  return {
    wasteInfo: {
      figureCode: asked.figureCode,
      wasteName: asked.wasteName,
      typeName: asked.wasteType,
      weight: asked.weight,
      cfCompanyName: row.cfCompanyName,
      ysCompanyName: haul?.carrierName ?? '',
      hsCompanyName,
      hsPCYSCompany: onwardHaul?.carrierName ?? '',
      czCompanyName: onward?.to.companyName ?? '',
    },
    status: reached.findLast(([time]) => time)![1],
    disposition: 'WFRC',
    wasteSource: asked.wasteSource,
    isConfirmWeight: !!deeds.bdTime,
    ...deeds,
  }
}

/** Returns the packages that a company stores, receives or carries. */
function packagesKnownTo({ company: { companyId } }: Account): Package[] {
  // Orders with the status YTH are left out. The others count when the company is the recipient or
  // the carrier, the latter being found through the transport number.
  const handled = transitOrders.rows.filter(
    (order) =>
      order.transferStatus !== 'YTH' &&
      (order.to.companyId === companyId ||
        trackingByNumber(order.transportNumber)?.carrierId === companyId),
  )
  // A package can occur twice, as stored by the company and as part of an order.
  return [
    ...packages.rows.filter((row) => row.companyId === companyId),
    ...handled.flatMap((order) => order.packages),
  ]
}

/** Collection orders belong to the collecting company. */
const linesKnownTo = (user: Account) =>
  user.company.companyId === companies.platform.companyId
    ? ordersOf(user).flatMap((order) =>
        order.lines.map((one) => ({ order, one, figureCode: labelOf(order, one).figureCode })),
      )
    : []

export default function traceabilityArea(api: Api): void {
  // The set removes such repeats, so each code is offered once.
  api.get('/biz/app/traceability/getFigureCodeList', ({ user }) => [
    ...new Set([...packagesKnownTo(user), ...linesKnownTo(user)].map((row) => row.figureCode)),
  ])
  api.get('/biz/app/traceability/getTraceabilityInfo', ({ query, user }) => {
    const isAsked = (row: { figureCode: string }) => row.figureCode === query['figureCode']
    // Packages are searched before collection lines, and only among what the user's company may
    // know. A code outside that range gets an empty `wasteInfo`, the same answer as a code that
    // does not exist.
    const stored = packagesKnownTo(user).find(isAsked)
    if (stored) return traceOfStored(stored)
    const line = linesKnownTo(user).find(isAsked)
    return line ? traceOf(line.order, line.one) : { wasteInfo: {} }
  })
}
