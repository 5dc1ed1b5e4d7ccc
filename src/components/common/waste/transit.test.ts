import { expect, test } from 'vitest'
import type { TransitApplication } from '@/api/waste/producerTransitApi'
import { dayAfter } from '@/utils/recentDays'
import { joinDistinct } from './transit'

test('a waste name shared by several rows appears once', () => {
  const rows = ['废乳化液', '废油漆桶', '废乳化液'].map((wasteName) => ({ wasteName }))
  expect(joinDistinct(rows as TransitApplication[], 'wasteName')).toBe('废乳化液,废油漆桶')
})

test.each([
  ['2024-05-01', '2024-05-02'],
  ['2024-12-31 08:00:00', '2025-01-01'],
])('the day after %s is %s', (day, next) => expect(dayAfter(day)).toBe(next))
