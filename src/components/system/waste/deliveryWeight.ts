import type { DeliveryOrder } from '@/api/deliveryOrderApi'
import { exact, fixed, type Numeric } from '@/utils/decimal'

/** What is written down of a package that leaves: tonnes with three decimals, and why they differ. */
export interface LeavingEntry {
  checkWeight: string
  remark: string
}

/** A typed weight as it is kept; one without a digit is none. */
export const outWeight = (typed: string): string => (/\d/.test(typed) ? fixed(typed, 3) : '')

/** How much less leaves than came in. */
export const offsetWeight = (weight: Numeric, checkWeight: Numeric): string =>
  exact(weight).minus(exact(checkWeight)).toFixed()

/** The same as it is shown. */
export function offsetText(weight: Numeric, checkWeight: Numeric): string {
  const offset = offsetWeight(weight, checkWeight)
  return `${offset === '0' ? '0.000' : offset}吨`
}

/** Why these cannot leave yet; a missing weight anywhere is said before a missing remark. */
export function leavingFault(
  rows: readonly (Pick<DeliveryOrder, 'weight'> & LeavingEntry)[],
): string {
  if (!rows.length) return '请选择出库数据！'
  if (rows.some((row) => !row.checkWeight)) return '请填写出库重量！'
  const isUnexplained = rows.some(
    (row) => !exact(row.weight).eq(exact(row.checkWeight)) && !row.remark.trim(),
  )
  return isUnexplained ? '请填写出入库重量偏差说明！' : ''
}
