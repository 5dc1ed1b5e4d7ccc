import type { CollectionOrderLine } from '@/api/socialSources/socialSourceOrderApi'
import type { StatusStates } from '@/components/common/display/status'
import { sum } from '@/utils/decimal'
import { isOneOf, type Served } from '@/utils/serverData'

/** The order list shows no tag while the store has not confirmed. */
export const lineStates: StatusStates = {
  DRK: { text: '待入库', tone: 'warn' },
  DCGQR: { text: '待入库', tone: 'warn' },
  YRK: { text: '已入库', tone: 'theme' },
  YTD: { text: '仓库退单', tone: 'danger' },
}

export const orderStates: StatusStates = {
  ...lineStates,
  '': { text: '待门店确认', tone: 'info' },
  DQR: { text: '待门店确认', tone: 'info' },
}

export const labelStates: StatusStates = { ...lineStates, YQR: { text: '已确认', tone: 'warn' } }

/** The kinds of collected waste, as the tabs of statistics; "" stands for all. */
export const kindTabs = [
  { text: '全部', value: '' },
  { text: '废铅蓄电池', value: 'DC' },
  { text: '废矿物油', value: 'FY' },
  { text: '综合危废', value: 'ZHWF' },
]

export const isEditable = (status: unknown) => isOneOf(status, ['DRK', 'DCGQR'])

export const varietyName = ({ cellType, variety }: Served<CollectionOrderLine>) =>
  cellType === '其他类型' && variety ? `${cellType}（${variety}）` : cellType

export function orderTotals(lines: readonly Served<CollectionOrderLine>[] = []) {
  return {
    payTotalPrice: sum(lines.map((line) => line.totalMoney)),
    payTotalWeight: sum(lines.map((line) => line.weight)),
    totalQuantity: sum(lines.map((line) => line.packQuantity)),
  }
}
