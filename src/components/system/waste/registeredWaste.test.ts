import { expect, test } from 'vitest'
import { editedBatch, viewedBatch } from './registeredWaste'

const wastes = [
  { id: '1', wasteId: '881', name: '废乳化液', features: '毒性', mainComponents: null },
]
const saved = (wasteRelationId: unknown) => ({
  id: 'B1',
  wasteRelationId: wasteRelationId as string,
  wasteId: '7',
  name: '旧名称',
  mainComponents: '矿物油',
  weight: 0.5,
  remark: null,
})

test('an edited batch takes the current waste entry, also by a numeric id', () => {
  expect(editedBatch(saved(1), wastes)).toMatchObject({
    wasteId: '881',
    name: '废乳化液',
    value: '1',
    weight: '0.5',
    remark: '',
  })
  expect(editedBatch(saved('9'), wastes)).toMatchObject({ wasteRelationId: '', name: '' })
})

test("a viewed batch shows the entry's traits, and its own where the entry has none", () => {
  expect(viewedBatch(saved('1'), wastes)).toMatchObject({
    features: '毒性',
    mainComponents: '矿物油',
  })
  expect(viewedBatch(saved('9'), wastes)).toMatchObject({ name: '旧名称' })
})
