/*
 * Checks how a scale's hex frame becomes a weight, with hand-built frames for the edge cases and
 * simulated ones for the round trip. A frame that can't be read must give undefined and not 0,
 * because 0 is the valid weight of an empty scale.
 */
import { expect, test } from 'vitest'
import { scaleFrame } from '@/runtime/deskRadio'
import { parseHexString, weightOn } from './bluetoothWeight'
import type { BleDevice } from './connection'

const hex = (bytes: Iterable<number>) =>
  [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join(' ')
/** Start byte, the characters as the scale sends them, then trailing bytes. */
const frame = (signs: string, rest: number[] = []) =>
  hex([0x02, ...new TextEncoder().encode(signs), ...rest])

// In `+0012342` the last digit is the number of decimals: 001234 with 2 gives 12.34. Likewise
// 012345 with 3 is 12.345, which rounds to 12.35.
test.each([
  ['two decimals', frame('+0012342'), 12.34],
  ['a negative weight', frame('-0005001'), -50],
  ['no decimals', frame('+0012340'), 1234],
  ['a third decimal is rounded', frame('+0123453'), 12.35],
  ['a check byte that looks like a point', frame('+0012342', [0x2e, 0x03]), 12.34],
  ['a check byte that looks like a minus', frame('+0012342', [0x2d, 0x03]), 12.34],
  ['digits padded with blanks', frame('+  12342'), 12.34],
  ['a point among the digits', frame('+012.340'), 12.34],
  ['an empty scale', frame('+0000002'), 0],
  ['six digits with more decimals than figures', frame('+     52'), 0.05],
  ['nothing received yet', '', undefined],
  ['a truncated frame', frame('+001234'), undefined],
  ['blanks only', frame('+      2'), undefined],
  ['a blank between digits', frame('+00 2342'), undefined],
  ['a stray letter', frame('+0O12342'), undefined],
  ['two points', frame('+1.2.340'), undefined],
  [
    'the tail of the previous frame',
    hex([0x34, 0x32, 0x03, 0x02, 0x2b, 0x30, 0x30, 0x31, 0x32]),
    undefined,
  ],
])('weight of a frame: %s', (_, value, weight) => {
  expect(parseHexString(value)).toBe(weight)
})

test.each([0, 20.5, -3.25, 9999.99, 32450.5, 120000])(
  'the simulated scale reports %s',
  (weight) => {
    // Encoding and parsing must agree, so a change to either side of the frame layout fails here.
    expect(parseHexString(hex(scaleFrame(weight)))).toBe(weight)
  },
)

test('a disconnected scale reports no weight', () => {
  // The cast suffices because `weightOn` reads just these two fields.
  const device = { connected: true, value: frame('+0012342') } as BleDevice
  expect(weightOn(device)).toBe(12.34)
  expect(weightOn({ ...device, connected: false })).toBeUndefined()
  expect(weightOn(undefined)).toBeUndefined()
})
