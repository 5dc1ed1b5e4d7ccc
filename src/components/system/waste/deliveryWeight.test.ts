import { expect, test } from 'vitest'
import { leavingRow, offsetWeight, outWeight, validateLeaving } from './deliveryWeight'

test.each([
  ['2', '2.000'],
  ['2.25', '2.250'],
  ['2.3456', '2.346'],
  ['', ''],
  ['.', ''],
])('%j tonnes typed: %s', (typed, kept) => expect(outWeight(typed)).toBe(kept))

test.each([
  [2, '1.900', '0.1'],
  [2.25, '2.500', '-0.25'],
  [undefined, '1.000', '-1'],
])('%s in, %s out: %s', (weight, out, offset) => expect(offsetWeight(weight, out)).toBe(offset))

test('a weight whose field was never left is posted rounded', () => {
  expect(leavingRow({ id: '1', weight: 2.5 }, { checkWeight: '2.3456', remark: '' })).toMatchObject(
    {
      checkWeight: '2.346',
      offsetWeight: '0.154',
    },
  )
})

const row = (checkWeight: string, remark = '', weight: number | undefined = 2.5) => ({
  weight,
  checkWeight,
  remark,
})
test.each([
  [[], '请选择出库数据！'],
  [[row('2.501'), row('')], '请填写出库重量！'],
  [[row('0.000', '桶壁残留')], '请填写出库重量！'],
  [[row('2.500'), row('2.501', ' ')], '请填写出入库重量偏差说明！'],
  [[row('2.500'), row('2.501', '桶壁残留')], ''],
])('%j: %s', (rows, error) => expect(validateLeaving(rows)).toBe(error))
