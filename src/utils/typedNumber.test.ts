/*
 * Checks what `numberTyped` keeps of an input; an unfinished "1." has to survive, or decimals
 * could not be typed.
 */
import { expect, it } from 'vitest'
import { numberTyped } from './typedNumber'

it.each([
  ['12.50', {}, '12.50'],
  ['1.', {}, '1.'],
  ['1.2.3', {}, '1.23'],
  ['１２。５', {}, '12.5'],
  ['1,234.5吨', {}, '1234.5'],
  ['-3', {}, '3'],
  ['-3', { signed: true }, '-3'],
  ['1.5', { whole: true }, '1.'],
])('%s %o is %s', (typed, rules, kept) => {
  expect(numberTyped(typed, rules)).toBe(kept)
})
