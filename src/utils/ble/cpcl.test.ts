/*
 * Copies must be plain digits above zero, so signs, decimals, exponents and Chinese numerals fail.
 */
import { expect, test } from 'vitest'
import { isCopies } from './cpcl'

test.each([
  [2, true],
  ['3', true],
  ['10', true],
  ['0', false],
  ['', false],
  ['2.5', false],
  ['1e3', false],
  ['-1', false],
  ['两', false],
])('copies %j', (typed, isGood) => expect(isCopies(typed)).toBe(isGood))
