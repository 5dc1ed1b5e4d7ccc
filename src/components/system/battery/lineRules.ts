import { normalizeNumber } from '@/utils/typedNumber'

/** Returns the props of a `TextField` for a positive number. */
function positive(form: RegExp, notPositive: string, malformed: string) {
  return {
    required: true,
    inputmode: 'decimal' as const,
    maxlength: 12,
    filter: normalizeNumber,
    missing: notPositive,
    emptyMessage: notPositive,
    validator: (text: string) =>
      Number(text) <= 0 ? notPositive : form.test(text) ? '' : malformed,
  }
}

export const weightRule = positive(/^\d+(\.\d{1,3})?$/, '重量必须大于零！', '重量最长三位小数！')
export const priceRule = positive(/^\d+(\.\d{1,2})?$/, '价格必须大于零！', '价格最长两位小数！')
