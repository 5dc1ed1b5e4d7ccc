import { expect, test } from 'vitest'
import type { SelfReceiptOrder } from '@/api/warehouse/selfReceiptOrderApi'
import {
  cutMoisture,
  linesOf,
  newLine,
  newReceipt,
  receiptRecord,
  receiptSums,
  validateReceipt,
  weightWarning,
  withMoisture,
  withWeight,
} from './selfReceipt'

const quotations = [{ variety: '废机油', price: 10.1, noTaxPrice: 10 }]
const oil = newLine('废机油', quotations)

test.each([
  ['4', '9.90'],
  ['6', '9.70'],
  ['8', '9.00'],
  ['3', '10.00'],
  ['', '10.00'],
  ['60', '0.00'],
])('with %s % of water 10 yuan become %s', (water, price) =>
  expect(withMoisture(withMoisture(oil, '8'), water).unitPrice).toBe(price),
)

test.each([
  ['', '9.325', '186500.00'],
  ['3', '9.325', '186500.00'],
  ['8', '8.39', '167800.00'],
])('a price of 9.325 with %s %% of water becomes %s', (water, price, amount) => {
  const line = newLine('废机油', [{ variety: '废机油', noTaxPrice: 9.325 }])
  const priced = withMoisture(withWeight(line, '20000'), water)
  expect(priced).toMatchObject({ unitPrice: price, amount })
})

test('moisture is limited to two decimals and 100 percent', () =>
  expect(['5.123', '140'].map(cutMoisture)).toEqual(['5.12', '100']))

test('amounts and sums are exact', () => {
  const lines = [withWeight(oil, '0.1'), withWeight(newLine('其他', []), '0.2')]
  expect(lines.map((line) => line.amount)).toEqual(['1.00', '0'])
  expect(receiptSums({ grossWeight: '0.5', tareWeight: '0.2' }, lines)).toEqual({
    weight: '0.3',
    totalWeight: '0.3',
    totalMoney: '1',
  })
})

test('moisture is priced as typed, not as the field rounds it', () => {
  const dear = { ...oil, basePrice: '1000' }
  expect(withMoisture(dear, '5.12', '5.123')).toMatchObject({
    moistureContent: '5.12',
    unitPrice: '978.77',
  })
})

test.each([
  ['20', '2.05', '2', '2480.00'],
  ['55', '0.00', '5.5', '2416.00'],
])(
  'a draft saved at %s %% (%s yuan) and corrected to %s %% pays %s',
  (saved, price, to, amount) => {
    const prices = [{ variety: '废机油', noTaxPrice: 3.1 }]
    const wet = withWeight(withMoisture(newLine('废机油', prices), saved), '800')
    const stored = { varietyList: [wet, { ...wet, weight: 0 }] }
    const [line, other] = linesOf(stored, true, prices)
    expect(other).toBeUndefined()
    expect(withWeight(line!, '200').unitPrice).toBe(price)
    expect(withMoisture(line!, to).amount).toBe(amount)
    expect(linesOf(stored, false)).toHaveLength(2)
  },
)

test.each([
  ['2', '2.5', '3.00', '6000.00'],
  ['4', '4', '2.97', '5940.00'],
  ['4', '5', '2.94', '5880.00'],
  ['4', '', '3.00', '6000.00'],
])(
  'a newer price leaves 2000 KG stored at %s %% and corrected to "%s" at %s yuan',
  (saved, to, unitPrice, amount) => {
    const old = newLine('废机油', [{ variety: '废机油', noTaxPrice: 3 }])
    const stored = { varietyList: [withWeight(withMoisture(old, saved), '2000')] }
    const [line] = linesOf(stored, false, [{ variety: '废机油', noTaxPrice: 3.1 }])
    expect(withMoisture(line!, to)).toMatchObject({ unitPrice, amount })
  },
)

test.each([
  [100, 100, '毛重必须大于皮重！'],
  ['', 30, '毛重必须大于皮重！'],
  ['9,980', 30, ''],
  [30001, 0, '当前单位为KG，请核实数据是否正确。'],
  [30000, 0, ''],
])('%s gross and %s tare: "%s"', (gross, tare, text) =>
  expect(weightWarning(gross, tare, true)).toBe(text),
)

const full: SelfReceiptOrder = {
  ...newReceipt(),
  carNumber: '京A12345',
  driver: '周师傅',
  driverPhone: '13900000306',
  storageId: '1',
  wasteFromType: 'SHY',
  ylRegisterType: 'FY',
  grossWeight: '1000',
  tareWeight: '200',
}
const line = withWeight(withMoisture(oil, '2'), '800')

test.each([
  [{}, [line], ''],
  [{ carNumber: '' }, [line], '请先填写车牌号!'],
  [{ tareWeight: '0' }, [withWeight(line, '1000')], ''],
  [{ tareWeight: '' }, [line], '请先填写皮重!'],
  [{ tareWeight: '-50' }, [line], '皮重不能小于0，请重新称重!'],
  [{ tareWeight: '1000' }, [line], '过磅的【实际接收重量】小于0.01，请再次核对！!'],
  [{}, [], '请先填写出库品种信息!'],
  [{}, [withWeight(line, '')], '请先填写品种【实际接收重量】!'],
  [{}, [withMoisture(line, '')], '请填写【废机油】的水分。!'],
  [
    {},
    [withWeight(newLine('废液压油', quotations), '800')],
    '当前【废液压油】未维护入库价，不可操作入库，请联系业务经理进行维护。!',
  ],
  [
    {},
    [withWeight(line, '799.99')],
    '按品种的【合计重量】与过磅的【实际接收重量】不一致，请再次核对！!',
  ],
])('%o with %o: "%s"', (change, lines, text) =>
  expect(validateReceipt({ ...full, ...change }, lines)).toBe(text),
)

test('a receipt is sent with its sums as strings', () => {
  const sent = JSON.parse(JSON.stringify(receiptRecord(full, [line], 'YQR'))) as SelfReceiptOrder
  expect(sent).toMatchObject({ status: 'YQR', weight: '800', totalMoney: '8000' })
  expect(sent.varietyList).toEqual([expect.not.objectContaining({ basePrice: '10.00' })])
  expect(sent.varietyList[0]).toMatchObject({ weight: '800', amount: '8000.00', taxPrice: 10.1 })
})
