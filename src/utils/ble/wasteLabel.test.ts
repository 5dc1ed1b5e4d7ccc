/*
 * Checks how a batch and its catalogue entry merge into one label.
 */
import { expect, test } from 'vitest'
import type { LabelledBatch } from '@/api/waste/wasteCommonApi'
import { tagFromBatch } from './wasteLabel'

/**
 * The empty `wasteName` and the absent code and features are what let the catalogue show through.
 */
const batch: LabelledBatch = {
  figureCode: '9111',
  companyName: '宏达',
  wasteId: 'W1',
  wasteName: '',
  weight: '0.500',
  receiveTime: '2026-12-01',
  generateTime: '2026-11-30',
  qrCode: '/qr.png',
  remark: '',
}
const waste = { id: 'W1', name: '废酸', code: '900-300-34', features: '腐蚀性,毒性' }

// An empty name falls back, but empty features do not: they mean no hazards.
test.each([
  ['the catalogue fills what the batch leaves out', {}, { wasteName: '废酸', code: '900-300-34' }],
  ['batch fields override the catalogue', { wasteName: '废酸液' }, { wasteName: '废酸液' }],
  ['hazards of the catalogue', {}, { features: ['腐蚀性', '毒性'] }],
  ['a batch without hazards has none', { features: '' }, { features: [] }],
])('%s', (_, fields, label) => {
  // No company is passed, so the unit is empty.
  expect(tagFromBatch({ ...batch, ...fields }, waste)).toMatchObject({ ...label, unit: '' })
})
