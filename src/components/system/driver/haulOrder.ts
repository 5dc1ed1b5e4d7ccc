/*
 * Turns a row's pay and receipt statuses into permissions and a label; the receipt status counts
 * only once the row is paid.
 */
import type { HaulRow } from '@/api/driver/socialSourceHaulApi'
import type { StatusState } from '@/components/common/display/status'
import { isOneOf, sameId } from '@/utils/serverData'

export const isPaid = (row: HaulRow) => sameId(row.payStatus, 2)

export const isEditable = (row: HaulRow) => isOneOf(row.payStatus, [0, 3])

export const isDeliverable = (row: HaulRow) => isPaid(row) && row.receiptStatus === 'YS'

const unpaidStates: Record<string, StatusState> = {
  0: { text: '待付款', tone: 'warn' },
  1: { text: '支付中', tone: 'warn' },
  3: { text: '支付失败', tone: 'danger' },
}

export function haulState(row: HaulRow): StatusState | undefined {
  // A pay status outside the table, null included, gives undefined, so the row then has no label.
  if (!isPaid(row)) return unpaidStates[String(row.payStatus)]
  if (isDeliverable(row)) return { text: '待确认', tone: 'warn' }
  return { text: '已完成', tone: row.receiptStatus === 'YQR' ? 'theme' : 'warn' }
}
