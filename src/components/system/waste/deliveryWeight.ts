import type { DeliveryOrder } from '@/api/waste/deliveryOrderApi'
import { exact, fixed, type Numeric } from '@/utils/decimal'
import { validateStoredWeights } from './numberRules'

/** The out weight of a package in tonnes, and the reason for any deviation. */
export interface LeavingEntry {
  checkWeight: string
  remark: string
}

/** Rounds a typed weight to three decimals; text without a digit gives "". */
export const outWeight = (typed: string): string => (/\d/.test(typed) ? fixed(typed, 3) : '')

/** Stored weight minus out weight. */
export const offsetWeight = (weight: Numeric, checkWeight: Numeric): string =>
  exact(weight).minus(exact(checkWeight)).toFixed()

export function offsetText(weight: Numeric, checkWeight: Numeric): string {
  const offset = offsetWeight(weight, checkWeight)
  return `${offset === '0' ? '0.000' : offset}吨`
}

/** The row as it is posted. The weight is rounded here too, in case its field was never left. */
export function leavingRow(row: DeliveryOrder, { remark, ...entry }: LeavingEntry) {
  const checkWeight = outWeight(entry.checkWeight)
  return {
    ...row,
    checkWeight,
    remark,
    isCheck: true,
    offsetWeight: offsetWeight(row.weight, checkWeight),
  }
}

/** Returns the first error message, or "". A missing weight is reported before a missing remark. */
export function validateLeaving(
  rows: readonly (Pick<DeliveryOrder, 'weight'> & LeavingEntry)[],
): string {
  if (!rows.length) return '请选择出库数据！'
  if (rows.some((row) => exact(row.checkWeight).lte(0))) return '请填写出库重量！'
  const error = validateStoredWeights(rows)
  if (error) return error
  const isUnexplained = rows.some(
    (row) => !exact(row.weight).eq(exact(row.checkWeight)) && !row.remark.trim(),
  )
  return isUnexplained ? '请填写出入库重量偏差说明！' : ''
}
