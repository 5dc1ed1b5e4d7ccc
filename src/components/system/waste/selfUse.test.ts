import { expect, test } from 'vitest'
import { blankSelfUse, validateSelfUse, validateTakeWeight } from './selfUse'

const use = (takeWeight: string | number, takeTime = '2026-12-01') => ({
  ...blankSelfUse(),
  takeFacility: 'Z1',
  takeTime,
  takeWeight,
})

test.each([
  [[use('0.5'), use(12.8567)], ''],
  [[use('0.12345')], '自行利用/处置重量最长三位小数！'],
  [[use('0'), use('1', '')], '请输入必填项！'],
  [[use(1), use(0)], '处置重量不能为零'],
])('%j: %s', (uses, error) => expect(validateSelfUse(uses)).toBe(error))

test.each([
  ['', '自行利用/处置重量必须大于零！'],
  ['0', '自行利用/处置重量必须大于零！'],
  ['1.2345', '自行利用/处置重量最长三位小数！'],
  ['1.234', ''],
])('%j tonnes: %s', (typed, error) => expect(validateTakeWeight(typed)).toBe(error))
