import { expect, test } from 'vitest'
import { contractOfType, validityOf } from './staffContracts'

test('a contract is found by its type, with its dates under either name', () => {
  const contractList = [
    { type: 'DC', validStartTime: '2025-01-01', validEndTime: '2025-12-31' },
    { type: 'FY', validStartDate: '2026-03-01', validEndDate: '2026-12-31' },
  ]
  expect(validityOf(contractOfType({ contractList }, 'DC')).start).toBe('2025-01-01')
  expect(validityOf(contractOfType({ contractList }, 'FY'))).toEqual({
    start: '2026-03-01',
    end: '2026-12-31',
  })
})
