import { isNumber, type Numeric, validateEach, validateFigures } from '@/utils/decimal'
import { fitsDecimals } from '@/utils/typedNumber'

type Rule = (typed: string) => string

/** Returns the rule for a weight above zero with at most three decimals; `name` opens its messages. */
export const weightRule =
  (name: string): Rule =>
  (typed) => {
    if (Number(typed) <= 0) return `${name}必须大于零！`
    return fitsDecimals(typed, 3) ? '' : `${name}最长三位小数！`
  }

/** Returns the props that make a `NumberField` take all of its messages from one rule. */
export const ruleProps = (rule: Rule) => ({
  validator: rule,
  message: rule,
  emptyMessage: rule(''),
})

interface Weighed {
  weight?: Numeric
  wasteName?: string | null | undefined
}

/** Names the first row whose stored weight is no number and would be summed as 0, or returns "". */
export const validateStoredWeights = (rows: readonly Weighed[]): string =>
  validateEach(rows, (row) => validateFigures(row.wasteName, { 重量: row.weight }))

/** For a sum that becomes the record's own weight, which an empty weight would understate. */
export const validateSummedWeights = (rows: readonly Weighed[]): string =>
  validateStoredWeights(rows) ||
  validateEach(rows, ({ weight, wasteName }) =>
    isNumber(weight) ? '' : `【${wasteName || '所选废物'}】没有重量，请核对！`,
  )
