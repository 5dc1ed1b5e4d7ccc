/*
 * Checks how server records pass into forms and back without losing the difference between null,
 * zero and empty text.
 */
import { expect, test } from 'vitest'
import { fillForm, keepNulls, noteForm, pickFields, sameId } from './serverData'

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

test('a stored null neither takes the default of a new record nor is saved as text', () => {
  const blank = { type: 'PHC', state: '0', name: '', remark: '' }
  const stored = { type: null, state: null, remark: 'x' }
  expect(fillForm(blank, undefined)).toEqual(blank)
  const form = fillForm(blank, stored)
  // `name` is absent from the record and `state` is null, yet both turn out empty; the "0" of the
  // blank form is not used.
  expect(form).toEqual({ type: '', state: '', name: '', remark: 'x' })
  const sent = keepNulls({ ...form, type: 'WHC', remark: '' }, stored)
  // `state` was null and is still empty, so null goes back. `remark` held "x", so its empty text
  // is a real deletion.
  expect(sent).toEqual({ type: 'WHC', state: null, remark: '' })
})

test('a late reply fills only what has not changed, and fields that belong together as one', () => {
  const form = { unit: '', licence: '', contact: '', phone: '', photos: [] as string[] }
  const fillIn = noteForm(() => form, ['unit', 'licence'], ['contact', 'phone'])
  form.unit = 'picked'
  // Changes the array in place, which is noticed because the note holds JSON text and not a
  // reference.
  form.photos.push('taken')
  fillIn({ unit: 'own', licence: '1', contact: 'Li', phone: '2', photos: [] })
  expect(form).toEqual({
    ...{ unit: 'picked', licence: '', contact: 'Li', phone: '2' },
    photos: ['taken'],
  })
  // A later reply replaces what an earlier one filled in, but not what was typed.
  fillIn({ contact: 'Wang', phone: '3' })
  form.phone = '4'
  fillIn({ contact: 'Zhou', phone: '5' })
  // Typing a phone number also protects the untouched contact, as the two form one group.
  expect(form).toMatchObject({ contact: 'Wang', phone: '4' })
})
