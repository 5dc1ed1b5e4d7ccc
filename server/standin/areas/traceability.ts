import type { TraceabilityInfo } from '../../../src/api/traceabilityApi'
import type { Api } from '../core/api'
import { accounts } from '../records/accounts'
import { labelOf, orders, type Line, type Order } from '../records/orders'
import { contactOf, packages as stored, type Package } from '../records/producers'

/** How far a collected line has come, in the words of the steps. */
const stages: Record<string, string> = {
  DRK: '产废入库确认',
  DCGQR: '产废入库确认',
  DHSQR: '运输结束',
  YRK: '收集单位入库确认',
}

function traceOf(order: Order, one: Line): TraceabilityInfo {
  const { figureCode, wasteName = '', typeName = '', weight } = labelOf(order, one)
  const confirmed = order.cfAckTime ?? null
  const arrived = order.applyDeliverTime ?? null
  const received = order.receiptTime ?? null
  const keeper = order.hsContacts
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

/** The same of waste that its producer has stored himself. */
function traceOfStored(row: Package): TraceabilityInfo {
  const { figureCode, wasteName, wasteType, weight, transit, createTime } = row
  const keeper = contactOf(row.companyId)
  const applied = transit.sendTansitTime ?? null
  const left = row.deliveryTime ?? null
  return {
    wasteInfo: {
      figureCode,
      wasteName,
      typeName: wasteType,
      weight,
      cfCompanyName: keeper?.company.companyName ?? '',
      ysCompanyName: transit.trackingCompanyName ?? '',
      hsCompanyName: transit.receiveCompanyName ?? '',
    },
    status: left ? '出库操作' : applied ? '发起转运申请' : '产废入库确认',
    disposition: 'WFRC',
    wasteSource: 'ZCWF',
    cfUser: keeper?.nickName,
    cfTime: createTime,
    rkUser: keeper?.nickName,
    rkTime: createTime,
    ...(applied && { zyUser: keeper?.nickName, zyTime: applied, carNum: transit.trackCarNumber }),
    ...(left && { ckUser: keeper?.nickName, ckTime: left }),
  }
}

export default function traceabilityArea(api: Api): void {
  const packages = () => orders.rows.flatMap((order) => order.lines.map((one) => ({ order, one })))
  const codeOf = ({ order, one }: { order: Order; one: Line }) => labelOf(order, one).figureCode

  api.get('/biz/app/traceability/getFigureCodeList', ({ user }) => {
    const own = stored.rows.filter((row) => row.companyId === user.company.companyId)
    return [...new Set([...own.map((row) => row.figureCode), ...packages().map(codeOf)])]
  })
  api.get('/biz/app/traceability/getTraceabilityInfo', ({ query, user }) => {
    const own = stored.rows.find(
      (row) => row.figureCode === query['figureCode'] && row.companyId === user.company.companyId,
    )
    if (own) return traceOfStored(own)
    const found = packages().find((one) => codeOf(one) === query['figureCode'])
    return found ? traceOf(found.order, found.one) : { wasteInfo: {} }
  })
}
