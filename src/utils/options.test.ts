import { expect, it } from 'vitest'
import { matchesKeyword } from './options'

it.each([
  ['宏达(集团)有限公司', '(集团)', true],
  ['宏达（集团）有限公司', '(集团)', true],
  ['宏达(集团)有限公司', '(', true],
  ['宏达有限公司', '(', false],
  ['135', '1.5', true],
  ['HW08', 'hw', false],
  ['HW08', '', true],
  [1350, '35', true],
  [undefined, '', true],
])('%s, searched for "%s": %s', (text, keyword, found) => {
  expect(matchesKeyword(text, keyword)).toBe(found)
})
