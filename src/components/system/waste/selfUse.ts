import type { SelfFacility } from '@/api/generationConfirmApi'
import { exact } from '@/utils/decimal'

/** Where, when and how much of a batch its producer has used or disposed of, in tonnes. */
export interface SelfUse {
  takeFacility: string
  takeTime: string
  takeWeight: string | number
  other: SelfFacility
}

export const blankSelfUse = (): SelfUse => ({
  takeFacility: '',
  takeTime: '',
  takeWeight: '',
  other: { code: '', id: '', name: '', storageMethod: '' },
})

/** What is wrong with a typed weight, or nothing. */
export function takeWeightFault(typed: string | number): string {
  if (exact(typed).lte(0)) return '自行利用/处置重量必须大于零！'
  return /^\d+(\.\d{1,3})?$/.test(String(typed)) ? '' : '自行利用/处置重量最长三位小数！'
}

/** Why these cannot be confirmed; what is missing anywhere is said before a weight of zero. */
export function selfUseFault(uses: readonly SelfUse[]): string {
  if (uses.some((use) => !use.takeFacility || !use.takeTime || use.takeWeight === '')) {
    return '请输入必填项！'
  }
  return uses.some((use) => exact(use.takeWeight).eq(0)) ? '处置重量不能为零' : ''
}
