import { expect, test } from 'vitest'
import { numericId, table } from './engine'
import { fromWire, toWire } from './wire'

test('unset fields are null, unknown ones are added, and numeric ids survive a round trip', () => {
  const plans = table<{ id: string; note?: string }>(() => [], numericId)
  const [noted, bare] = [plans.add({ note: '回访' }), plans.add({})]
  const sent = { id: Number(bare.id), note: null, createBy: 'admin' }
  expect(toWire({ rows: [noted, bare] })).toMatchObject({ rows: [{ note: '回访' }, sent] })
  expect(toWire({ data: { ...bare } })).toMatchObject({ data: sent })
  expect(toWire({ data: { DC: 3 } })).toEqual({ data: { DC: 3 } })
  expect(fromWire({ planId: sent.id, weight: sent.id })).toEqual({
    planId: bare.id,
    weight: sent.id,
  })
})
