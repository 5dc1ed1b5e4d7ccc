import type { CollectionOrderLine, OrderStatus } from '@/api/socialSourceOrderApi'
import { sum } from '@/utils/decimal'
import type { StatusState } from '@/components/common/display/status'

const waiting: StatusState = { text: '待入库', tone: 'warn' }

const looks: Partial<Record<OrderStatus, StatusState>> = {
  '': { text: '待门店确认', tone: 'info' },
  DQR: { text: '待门店确认', tone: 'info' },
  DRK: waiting,
  DCGQR: waiting,
  YRK: { text: '已入库', tone: 'theme' },
  YTD: { text: '仓库退单', tone: 'danger' },
}

/** The kinds of collected waste, as the tabs of statistics; "" stands for all. */
export const kindTabs = [
  { text: '全部', value: '' },
  { text: '废铅蓄电池', value: 'DC' },
  { text: '废矿物油', value: 'FY' },
  { text: '综合危废', value: 'ZHWF' },
]

/** How a state reads; some states have no words. */
export const statusDisplay = (status: OrderStatus | undefined) => looks[status ?? '']

/** Where labels are printed again: only what has left the store has a state there. */
export const labelState = (status: OrderStatus): StatusState | undefined =>
  status === 'YQR'
    ? { text: '已确认', tone: 'warn' }
    : ['DRK', 'DCGQR', 'YRK', 'YTD'].includes(status)
      ? looks[status]
      : undefined

export const isEditable = (status: OrderStatus) => status === 'DRK' || status === 'DCGQR'

export function orderTotals(lines: readonly CollectionOrderLine[] = []) {
  return {
    payTotalPrice: sum(lines.map((line) => line.totalMoney)),
    payTotalWeight: sum(lines.map((line) => line.weight)),
    totalQuantity: sum(lines.map((line) => line.packQuantity)),
  }
}
