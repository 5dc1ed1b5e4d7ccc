import { inflateSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { cpclJob } from '@/utils/ble/cpcl'
import { readJob } from './printer'

test('a printer reads the job dot by dot', () => {
  // A white 16 × 3 label with black corners.
  const [width, height] = [16, 3]
  const pixels = new Uint8ClampedArray(width * height * 4).fill(255)
  for (const dot of [0, 15, 32, 47]) pixels.fill(0, dot * 4, dot * 4 + 3)

  const job = cpclJob({ width, height, copies: 2, x: 0, pixels })
  expect(Buffer.from(job).toString('latin1')).toBe(
    [
      '! 0 200 200 3 2',
      'TASKID 1',
      'PAGE-WIDTH 16',
      'CG 2 3 0 0 \x80\x01\0\0\x80\x01',
      'FORM',
      'PRINT',
      '',
    ].join('\r\n'),
  )

  const page = readJob(Buffer.from(job))
  expect(page).toMatchObject({ copies: 2, width, height })
  const rows = inflateSync(page!.picture.subarray(page!.picture.indexOf('IDAT') + 4))
  expect([...rows]).toEqual([0, 0x7f, 0xfe, 0, 0xff, 0xff, 0, 0x7f, 0xfe])
})
