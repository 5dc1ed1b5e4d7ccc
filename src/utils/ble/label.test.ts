/*
 * Pins the cutting of label texts, their coordinates on both form sizes, and the reassembly of
 * printer replies.
 */
import { expect, test } from 'vitest'
import { labelDrawing, labelTexts } from './label'
import { printerReplies } from './printerReplies'

test('texts are cut to the lines of the form', () => {
  const label = labelTexts(
    {
      wasteName: '名'.repeat(20),
      mainComponents: '铅、硫酸',
      emergencyMeasure: 'a'.repeat(26) + 'b'.repeat(74),
      features: ['腐蚀性', '毒性', '感染性', '易燃性'],
      weight: 1.5,
      generateTime: '2026-10-31T16:00:00.000+00:00',
    },
    '吨',
  )
  // The second line takes 56 of the 74 b's. "易燃性" ticks nothing because names must match whole,
  // and 16:00 UTC is already the next day in UTC+8.
  expect(label).toMatchObject({
    wasteName: '名'.repeat(15),
    mainComponents: ['铅、硫酸'],
    emergencyMeasure: ['a'.repeat(26), 'b'.repeat(56)],
    harmfulComponents: [],
    contact: '/',
    weight: '1.5吨',
    generateTime: '2026-11-01',
    hazards: ['FSX', 'DX'],
  })
})

test.each([
  [200, 1680, { x: 886.8, y: 1451.6 }, { x: 1392.8, y: 584.4 }, { x: 1184.4, y: 1240, size: 300 }],
  [150, 1200, { x: 632, y: 1069 }, { x: 1029, y: 421 }, { x: 856, y: 885, size: 250 }],
] as const)('a label of %i mm has each value at its place', (size, dots, weight, tick, qrCode) => {
  const label = labelTexts({ weight: 320, features: ['毒性'] }, 'KG')
  const drawing = labelDrawing(label, size, new ArrayBuffer(1))
  // Only the position and size of the picture are compared, not its bytes.
  expect(drawing).toMatchObject({ width: dots, height: dots, picture: qrCode })
  expect(drawing.texts).toContainEqual({ text: '320KG', ...weight })
  expect(drawing.texts).toContainEqual({ text: '✔', ...tick })
})

test('parses split and joined printer replies', () => {
  const heard: string[] = []
  const read = printerReplies((printMsg) => heard.push(printMsg))
  const say = (text: string) => read(new TextEncoder().encode(text))
  // The leading `"0"}` has no opening brace and is skipped; the open reply waits for the next
  // call.
  say('"0"}{"taskid":"1","pri')
  say('ntMsg":"77"}')
  // A second `{` discards the unfinished reply before it, and text that fails to parse is dropped.
  say('{"taskid":{"printMsg":5}{no json}{"printMsg":"0"}')
  expect(heard).toEqual(['77', '5', '0'])
})
