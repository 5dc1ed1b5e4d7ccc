/*
 * Checks the messages for typed weights and prices, and the rounding of their product.
 */
import { expect, test } from 'vitest'
import { amountOf } from '@/utils/decimal'
import { lineWeightRule, priceRule } from './lineRules'

// The sign is tested before the decimals, so `0.000` is reported as not positive. Trailing zeros
// do not count as decimals in `12.5000`.
test.each([
  ['0.000', '重量必须大于零！', '价格必须大于零！'],
  ['-3', '重量必须大于零！', '价格必须大于零！'],
  ['1.2345', '重量最长三位小数！', '价格最长两位小数！'],
  ['1e3', '重量最长三位小数！', '价格最长两位小数！'],
  ['abc', '重量最长三位小数！', '价格最长两位小数！'],
  ['12.505', '', '价格最长两位小数！'],
  ['12.5000', '', ''],
  ['007', '', ''],
])('%s as a weight and as a price', (text, weightError, priceError) => {
  expect([lineWeightRule.validator(text), priceRule.validator(text)]).toEqual([
    weightError,
    priceError,
  ])
})

// 1.005 × 8501 is exactly 8543.505, which must round up to 8543.51.
test.each([
  ['1.005', '8501', '8543.51'],
  ['0.125', '1', '0.13'],
  ['', '1200', '0.00'],
])('%s t at %s yuan is %s', (weight, unitPrice, amount) => {
  expect(amountOf(weight, unitPrice)).toBe(amount)
})
