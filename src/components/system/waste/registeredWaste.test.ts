import { expect, test } from 'vitest'
import type { CompanyWaste } from '@/api/wasteCommonApi'
import { blankRegistration, withOwnWaste } from './registeredWaste'

const wastes = [
  { id: 'R1', wasteId: '881', name: '废乳化液', wasteCode: '900-007-09' },
] as CompanyWaste[]

test('a saved batch takes its waste as the company has it now', () => {
  const saved = (wasteRelationId: string) => ({
    ...blankRegistration(),
    wasteRelationId,
    wasteId: '7',
    name: '旧名称',
    weight: 0.5,
  })
  expect(withOwnWaste(saved('R1'), wastes)).toMatchObject({
    wasteId: '881',
    name: '废乳化液',
    value: 'R1',
    weight: 0.5,
  })
  // One that is gone has to be chosen anew.
  expect(withOwnWaste(saved('R9'), wastes)).toMatchObject({ wasteRelationId: '', name: '' })
})
