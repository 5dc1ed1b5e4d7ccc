import { expect, test } from 'vitest'
import type { TraceabilityInfo } from '@/api/knowledge/traceabilityApi'
import { activeStep, flowLabel, traceSteps } from './traceability'

const atProducer: TraceabilityInfo = {
  wasteInfo: { cfCompanyName: '宏达' },
  status: '',
  disposition: 'WFRC',
  wasteSource: 'WLWF',
  cfUser: '何建平',
  cfTime: '08:00',
  rkTime: '09:00',
  zyTime: '10:00',
}
const atCollector = { ...atProducer, hsReTime: '12:00', hsZYTime: '13:00' }
const atPlant = { ...atCollector, hsYSEndTime: '18:00' }
/** A record without times. */
const bare = { ...atProducer, cfTime: '', rkTime: '', zyTime: '' }

test.each([
  ['发起转运申请', atProducer, '发起转运申请'],
  ['发起转运申请', atCollector, '收集单位发起转运申请'],
  ['发起转运申请', bare, '收集单位发起转运申请'],
  ['司机已到达', { ...atProducer, roadTime: '11:00' }, '司机已到达 宏达'],
  ['收集单位运输结束', atPlant, '结束'],
  ['', atCollector, '收集单位发起转运申请'],
  ['', bare, '产废登记'],
  ['报废', atCollector, '产废登记'],
])('a package at "%s" is at the last step its record has reached', (status, info, title) => {
  const steps = traceSteps(info)
  expect(steps[activeStep(steps, status)]?.title).toBe(title)
})

test('a weigh ticket is a step of its own before the collector takes the package in', () => {
  const titles = traceSteps({ ...atProducer, isConfirmWeight: true }).map(({ title }) => title)
  expect(titles).toHaveLength(17)
  expect(titles.slice(9, 11)).toEqual(['是否磅单确认', '收集单位入库登记'])
  expect(traceSteps(atProducer)[0]?.desc).toBe('何建平 08:00')
  expect(flowLabel(atProducer)).toBe('危废入仓- 外来危废')
})
