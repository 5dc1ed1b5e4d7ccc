import { expect, test } from 'vitest'
import type { Settlement, SettlementVariety } from '@/api/stockFlow/stockIncomePaymentApi'
import { roundTyped } from '@/utils/decimal'
import { decidedRows, settlementActions, withDeduction, withPrice, withRow } from './settlement'

const row = {
  weight: 1.5,
  waterPercent: 4,
  deductFee: 10,
  addedTax: 29.7,
  additionalAddedTax: 1.78,
  payedFee: 0,
} as SettlementVariety

test('a new price recomputes the row', () => {
  expect(withPrice(row, '2000')).toMatchObject({
    originTaxPrice: '2000',
    moveWaterPrice: 1980,
    settleTaxFee: 2960,
    individualTax: 14.65,
    actualPayedFee: 2913.87,
  })
})

test('what has been paid already is not paid out again', () => {
  expect(withPrice({ ...row, payedFee: 1000.5 }, '2000').actualPayedFee).toBe(1913.37)
})

test.each<[price: string, water: number | undefined, after: number]>([
  ['2000', undefined, 2000],
  ['2000', 2.99, 2000],
  ['2000', 3, 2000],
  ['2000', 6, 1940],
  ['2000', 6.5, 1860],
  ['1234.56', 4.5, 1216.0416],
  ['', 4, 0],
])('%s with %s %% of water is %s', (price, waterPercent, after) => {
  expect(withPrice({ ...row, waterPercent }, price).moveWaterPrice).toBe(after)
})

test('a deduction keeps the price that the row holds, and may exceed the amount', () => {
  const agreed = { ...row, moveWaterPrice: 1000, addedTax: 0, additionalAddedTax: 0 }
  expect(withDeduction(agreed, '')).toMatchObject({ settleTaxFee: 1500, individualTax: 7.43 })
  expect(withDeduction(agreed, '1600')).toMatchObject({
    settleTaxFee: -100,
    individualTax: -0.5,
    actualPayedFee: -99.5,
  })
})

test.each([
  ['12.34', '12.34'],
  ['12.345', '12.35'],
  ['12.3456', '12.35'],
  ['12.', '12.'],
  ['0.999', '1'],
])('%s is typed as %s', (typed, kept) => expect(roundTyped(typed)).toBe(kept))

test('an unset price or deduction stays unset, and an emptied one is 0', () => {
  const unset = { ...row, deductFee: null, originTaxPrice: null }
  const rows = [unset, withPrice(unset, '2000'), withPrice(row, '')]
  expect(decidedRows(rows, true)).toMatchObject([
    { deductFee: null, originTaxPrice: null },
    { deductFee: null, originTaxPrice: '2000' },
    { deductFee: 10, originTaxPrice: 0 },
  ])
  expect(decidedRows([{ ...row, originTaxPrice: '' }], false)[0]?.originTaxPrice).toBe('')
})

test('the sums are exact over all rows, edited or not', () => {
  const rows = [
    { ...row, weight: 0.1, deductFee: '' },
    { ...row, weight: 0.2, deductFee: '0.10' },
  ]
  const settlement = { poundId: '1', childList: rows } as Settlement
  expect(withRow(settlement, 0, { ...rows[0]!, deductFee: '0.2' })).toMatchObject({
    poundId: '1',
    weight: 0.3,
    deductFee: 0.3,
    addedTax: 59.4,
  })
})

test.each([
  ['scbhq', 'DQR', 'reject approve'],
  ['scbhq', 'YBH', 'reject'],
  ['scbhq', 'WTS', ''],
  ['ckgly', 'YBH', 'push'],
  ['dc', 'WTS', 'push'],
  ['fy', 'DQR', ''],
  ['ckgly', 'YQR', ''],
  ['admin', 'DQR', ''],
] as const)('%s at %s may %s', (role, status, actions) =>
  expect(settlementActions(role, status).join(' ')).toBe(actions),
)
