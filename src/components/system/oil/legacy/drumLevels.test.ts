import { expect, test } from 'vitest'
import {
  abnormalLevelText,
  fullLevelText,
  percentOf,
  readingLevel,
  readingState,
} from './drumLevels'

test.each([
  ['1', '3', '0', '1', '70', '未满'],
  ['1', '4', '0', '0', '100', '满油'],
  ['1', '4', '1', '1', '100', '检修'],
  ['1', '95', '0', '1', '95', '未满'],
  ['2', '3', '0', '1', '3', '未满'],
  ['2', '92', '0', '0', '92', '满油'],
  ['4', '50', '0', '00', '50', '检修'],
  ['2', '95', '0', '238', '95', '满油'],
  ['3', '95', '0', '238', '95', '检修'],
])(
  'board %s reading %s, repair %s, float %s is %s percent and %s',
  (oil_usr, monitor_status, isrepair, buoy_status, level, state) => {
    const reading = { oil_usr, monitor_status, isrepair, buoy_status }
    expect([readingLevel(reading), readingState(reading)]).toEqual([level, state])
  },
)

test.each([
  ['0', '0%（未满）', '0%'],
  ['5', '50%（未满）', '50%'],
  ['9', '90%（已满）', '90%（满油）'],
  ['', '--', '100%（满油）'],
])('%j tenths read %s among abnormal drums and %s among full ones', (tenths, abnormal, full) => {
  expect([abnormalLevelText(tenths), fullLevelText(tenths)]).toEqual([abnormal, full])
})

test('an unreadable gauge level is 0', () => {
  expect(['99%', '未知', null].map(percentOf)).toEqual([99, 0, 0])
})
