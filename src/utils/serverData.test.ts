import { expect, test } from 'vitest'
import { fillForm, pickFields, sameId } from './serverData'

test.each([
  [7, '7', true],
  [0, '0', true],
  [0, '', false],
  [null, 'null', false],
  [null, null, false],
])('sameId(%j, %j) is %j', (a, b, expected) => expect(sameId(a, b)).toBe(expected))

test('only named fields are copied out of a reply, and never a null', () => {
  const reply = { id: 9, name: null, weight: 0, remark: 'x' }
  expect(pickFields(reply, ['name', 'weight'])).toEqual({ weight: 0 })
  expect(fillForm({ name: '', weight: '' }, reply)).toEqual({ name: '', weight: '0' })
})
