import type { SelfFacility } from '@/api/waste/generationConfirmApi'
import { exact } from '@/utils/decimal'
import { fitsDecimals } from '@/utils/typedNumber'

/** Where, when and how much of a batch the producer used or disposed of. */
export interface SelfUse {
  takeFacility: string
  takeTime: string
  /** Tonnes: text when typed, a number when read from the weighbridge. */
  takeWeight: string | number
  other: SelfFacility
}

export const blankSelfUse = (): SelfUse => ({
  takeFacility: '',
  takeTime: '',
  takeWeight: '',
  other: { code: '', id: '', name: '', storageMethod: '' },
})

/** Returns the error message for a weight, or "". A weighbridge reading may have any decimals. */
export function validateTakeWeight(typed: string | number): string {
  if (exact(typed).lte(0)) return '自行利用/处置重量必须大于零！'
  if (typeof typed === 'number') return ''
  return fitsDecimals(typed, 3) ? '' : '自行利用/处置重量最长三位小数！'
}

/** Returns the first error message, or "". Missing entries are reported before a weight of zero. */
export function validateSelfUse(uses: readonly SelfUse[]): string {
  if (uses.some((use) => !use.takeFacility || !use.takeTime || use.takeWeight === '')) {
    return '请输入必填项！'
  }
  if (uses.some((use) => exact(use.takeWeight).eq(0))) return '处置重量不能为零'
  return uses.map((use) => validateTakeWeight(use.takeWeight)).find(Boolean) ?? ''
}
