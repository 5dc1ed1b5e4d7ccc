import { expect, it } from 'vitest'
import { drumPrice, priceTerminal, priceWarehousing, priceWithTax } from './priceRules'

it.each([
  [100, 1.06, 106, '102.91'],
  ['2', '0.5', 1, '0.97'],
  [3000, 0.97, 2910, '2825.24'],
  ['', 1.06, 0, 0],
])(
  'a quotation of %s at factor %s pays %s, %s without tax',
  (invoiceThree, addedTax, ...prices) => {
    const row = { invoiceThree, addedTax, recyclePrice: 1, noTaxPrice: 1 }
    priceTerminal(row)
    expect([row.recyclePrice, row.noTaxPrice]).toEqual(prices)
  },
)

it.each([
  ['FY', 200, 202],
  ['FY', 1999, '2009.99'],
  ['DC', 500, '508.80'],
  ['DC', '', 1],
  ['ZHWF', 500, 7],
])('warehouses pay for %s at %s without tax: %s', (type, noTaxPrice, price) => {
  const row = { type, noTaxPrice, price: 7 }
  priceWarehousing(row)
  expect(row.price).toBe(price)
})

it.each([
  ['DC', '1000', '1016.60'],
  ['FY', 1000, '1006.00'],
  ['FY', 1999, '2010.00'],
  ['ZHWF', 1000, '1006.00'],
  ['DC', '', '0'],
  ['DC', '0.0', '0'],
])('the form prices %s at %s as %s with tax', (type, noTaxPrice, price) =>
  expect(priceWithTax(type, noTaxPrice)).toBe(price),
)

it.each([
  [3000, '540.54'],
  [1110, '200.00'],
  ['', '0.00'],
])('a tonne of oil at %s: a drum at %s', (price, drum) => expect(drumPrice(price)).toBe(drum))
