import { expect, test } from 'vitest'
import { gaugeOption } from './gauge'

test.each([
  [99, 0.99, '#01C677', '当前油量(未满)', '{value} %'],
  ['100', 1, '#ff0000', '当前油量(已满)', '{value} %'],
  [104, 1, '#ff0000', '当前油量(已满)', '{value} %'],
  [0, 0, '#01C677', '当前油量(未满)', '{value} %'],
  [null, 0, '#01C677', '当前油量', '--'],
])('a level of %s fills %s of the band', (level, filled, color, name, formatter) => {
  const [gauge] = gaugeOption(level).series
  expect(gauge.axisLine?.lineStyle?.color?.[0]).toEqual([filled, color])
  expect(gauge).toMatchObject({ data: [{ name }], detail: { formatter } })
})
