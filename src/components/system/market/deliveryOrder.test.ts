import { expect, test } from 'vitest'
import {
  type DeliveryForm,
  deliveryToSend,
  isOverDeducted,
  newDelivery,
  orderSums,
  productLines,
  repriced,
  validateDelivery,
  weighed,
} from './deliveryOrder'

const [product] = productLines([
  { wasteProdDetailId: '7', wasteSpecsId: '1', wasteSpecsName: '启动电池', price: '1.23' },
])
const line = (grossWeight: string, tareWeight = '') => ({ ...product!, grossWeight, tareWeight })
const order = (more: Partial<DeliveryForm>) => ({ ...newDelivery(), ...more })

test.each([
  ['请选择危废类型！', {}],
  ['请选择仓库！', { wasteId: '1' }],
  ['当前仓库暂无明细，请重新选择仓库！', { wasteId: '1', wareId: '1' }],
  ['至少填写一个产品的重量！', { wasteId: '1', wareId: '1', detailList: [line(''), line('0')] }],
  ['', { wasteId: '1', wareId: '1', detailList: [line(''), line('2.5')] }],
])('a delivery is sent once it is complete: "%s"', (error, more) => {
  expect(validateDelivery(order(more))).toBe(error)
})

test("a line's weight is sent as a number or empty", () => {
  const { detailList } = deliveryToSend(order({ detailList: [line('5.'), line('.'), line('')] }))
  expect(detailList.map((one) => [one.grossWeight, one.netWeight])).toEqual([
    ['5', '5'],
    ['', ''],
    ['', ''],
  ])
})

test.each([
  ['30', '50', true],
  ['30', '30', true],
  ['30', '29.9', false],
  ['30', '', false],
  ['', '0', false],
  ['0', '0.00', false],
  ['', '0.1', true],
])('of %s kg, a deduction of "%s" is too much: %s', (gross, tare, isTooMuch) => {
  expect(isOverDeducted(tare, gross)).toBe(isTooMuch)
})

test('weights and amounts are exact', () => {
  const lines = weighed([line('2.5'), line('0.3', '0.1'), line('')])
  expect(lines.map((one) => [one.netWeight, one.totalPrice])).toEqual([
    [2.5, 3.075],
    [0.2, 0.246],
    [0, 0],
  ])
  expect(orderSums(lines)).toEqual({ weight: 2.7, amount: 3.321 })
})

test('a line takes the new price of its own product, even under a new key', () => {
  const row = (wasteProdDetailId: string, wasteSpecsId: string, price: number) => ({
    wasteProdDetailId,
    wasteSpecsId,
    price,
  })
  const lines = productLines([row('1', 'A', 10), row('2', 'A', 20), row('3', 'B', 30)])
  const typed = lines.map((one) => ({ ...one, grossWeight: '5' }))
  const now = repriced(typed, [row('1', 'A', 11), row('2', 'A', 21), row('9', 'B', 31)])
  expect(now).toMatchObject([11, 21, 31].map((price) => ({ price, grossWeight: '5' })))
})
