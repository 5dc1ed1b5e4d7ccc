import type { TraceabilityInfo } from '../../../src/api/traceabilityApi'
import type { Api } from '../api'
import { accounts } from '../accounts'
import { labelOf, orders, type Line, type Order } from '../orders'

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

export default function traceabilityArea(api: Api): void {
  const packages = () => orders.rows.flatMap((order) => order.lines.map((one) => ({ order, one })))
  const codeOf = ({ order, one }: { order: Order; one: Line }) => labelOf(order, one).figureCode

  api.get('/biz/app/traceability/getFigureCodeList', () => [...new Set(packages().map(codeOf))])
  api.get('/biz/app/traceability/getTraceabilityInfo', ({ query }) => {
    const found = packages().find((one) => codeOf(one) === query['figureCode'])
    return found ? traceOf(found.order, found.one) : { wasteInfo: {} }
  })
}
