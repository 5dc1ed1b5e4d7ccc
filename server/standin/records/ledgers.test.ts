/*
 * Checks that ledgers, declarations and stock, each computed separately from the same records, add
 * up to the same figures.
 */
import { expect, test } from 'vitest'
import { today } from '../core/engine'
import { total } from '../core/sums'
import { declarationRows, inSheetRows, produceRows, storeRows } from './ledgers'
import { flowOf, stockOf } from './producers'

/**
 * Renames the chosen column to weight, the field that total sums.
 */
const sumOf = <K extends string>(rows: Record<K, number>[], field: K) =>
  total(rows.map((row) => ({ weight: row[field] })))

test.each(['201', '401', '402'])('ledgers, declarations and home of %s agree', (companyId) => {
  // Starting in 2000 and ending with this year makes the period span the seeded history.
  const declared = declarationRows(companyId, '2000', today().slice(0, 4))
  const own = declared.filter((row) => row.wasteSource === 'ZCWF')
  expect(sumOf(own, 'produceWeight')).toBe(total(produceRows(companyId)))
  expect(sumOf(declared, 'storageThisWeight')).toBe(total(stockOf(companyId)))
  expect(storeRows(companyId).length + inSheetRows(companyId).length).toBe(
    flowOf(companyId, 'in').length,
  )
})

test("a period's opening stock equals the previous period's closing stock", () => {
  const [day, next] = [today(-41), today(-40)].map((date) => declarationRows('201', date, date))
  // Without this check, two empty days would pass the comparison below as 0 equals 0.
  expect(sumOf(day!, 'storageThisWeight')).toBeGreaterThan(0)
  expect(sumOf(next!, 'storageLastWeight')).toBe(sumOf(day!, 'storageThisWeight'))
})
