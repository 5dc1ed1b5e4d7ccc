import { expect, test } from 'vitest'
import { sentText, validateFigures } from './decimal'

test.each([
  ['9,980', '9,980', false],
  ['面议', '面议', false],
  ['32AH', '32AH', false],
  ['8.6000', '8.6', true],
  [' 5. ', '5', true],
  [0, '0', true],
  [null, '', true],
])('%j is sent as %j and never as a made-up 0', (value, sent, passes) => {
  expect(sentText(value)).toBe(sent)
  expect(validateFigures('电池', { 重量: 1, 单价: value })).toBe(
    passes ? '' : `【电池】的单价“${value}”不是有效数字，请核对！`,
  )
})
