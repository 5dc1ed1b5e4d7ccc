/*
 * Builds the field rules for a line's weight and price, which differ in their decimals and
 * messages.
 */
import { fitsDecimals, numberFilter } from '@/utils/typedNumber'

/** Returns the props of a `TextField` for a positive number. */
function positive(decimals: number, notPositive: string, malformed: string) {
  return {
    required: true,
    inputmode: 'decimal' as const,
    filter: numberFilter(),
    missing: notPositive,
    emptyMessage: notPositive,
    // Text such as `abc` becomes NaN, which is not <= 0, so it falls through to the decimals check
    // and gets the malformed message.
    validator: (text: string) =>
      Number(text) <= 0 ? notPositive : fitsDecimals(text, decimals) ? '' : malformed,
  }
}

export const lineWeightRule = positive(3, '重量必须大于零！', '重量最长三位小数！')
export const priceRule = positive(2, '价格必须大于零！', '价格最长两位小数！')
