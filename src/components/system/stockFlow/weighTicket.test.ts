/*
 * Checks the rules of a weigh ticket: who may act on it, how typed weights change totals and
 * amounts, and what stops it from being saved. The edit tests chain the functions as an edit
 * would, changing a weight first, then computing amounts against the stored ticket, then
 * validating or building the request body. Expected weights and amounts are often strings, because
 * computed figures are kept as decimal text.
 */
import { expect, test } from 'vitest'
import type { PoundTicket, PoundVariety } from '@/api/stockFlow/poundListApi'
import {
  cutTyped,
  editedTicket,
  ticketActions,
  validateTicket,
  withAmounts,
  withVariety,
  withWeights,
} from './weighTicket'

/**
 * Passes validation unless `change` breaks it: 1000 - 200 = 800 net, and the varieties add up to
 * 300 + 500 = 800. `change` replaces whole fields, so a new `childList` is not merged with these
 * two rows.
 */
const ticket = (change: Partial<PoundTicket> = {}): PoundTicket =>
  ({
    ylRegisterType: 'DC',
    companyName: '店',
    palteNum: '京A12345',
    driverName: '王',
    phoneId: '13800000001',
    grossWeight: 1000,
    tareWeight: 200,
    netWeight: 800,
    totalWeight: 800,
    childList: [
      { specs: 'A', netWeight: 300, unitPrice: 0.333 },
      { specs: 'B', netWeight: 500 },
    ],
    ...change,
  }) as PoundTicket

test.each([
  ['ckgly', 'WTS', 'RK', 'edit push'],
  ['ckgly', 'YCH', 'ZZRK', 'edit push'],
  ['ckgly', 'DQR', 'RK', 'withdraw'],
  ['ckgly', 'DQR', 'ZZRK', 'withdraw confirm'],
  ['dc', 'DQR', 'RK', 'reject confirm'],
  ['fy', 'DQR', 'ZZRK', 'reject'],
  ['fy', 'WTS', 'RK', ''],
  ['ckgly', 'YQR', 'RK', ''],
  ['admin', 'DQR', 'RK', ''],
] as const)('%s at %s of %s may %s', (role, status, inOutType, actions) => {
  expect(ticketActions(role, { status, inOutType }).join(' ')).toBe(actions)
})

// Rounding to three decimals comes first, so 1.9996 becomes 2.000 and then 2, while 2.3456 becomes
// 2.346 and is cut to 2.34.
test.each([
  ['12.345', '12.34'],
  ['800.125', '800.12'],
  ['2.3456', '2.34'],
  ['1.9996', '2'],
  ['12.3', '12.3'],
])('%s is typed as %s', (typed, kept) => expect(cutTyped(typed)).toBe(kept))

test("the net weight follows gross and tare, as does an oil ticket's first variety", () => {
  // An empty tare counts as zero, which leaves the whole gross weight of 1000.
  expect(withWeights(ticket(), { tareWeight: '' })).toMatchObject({ netWeight: 1000 })
  const oil = withWeights(ticket({ ylRegisterType: 'FY' }), { grossWeight: '1000.1' })
  expect(oil.netWeight).toBe('800.1')
  // Only `totalWeight` of the first variety follows the ticket; its own `netWeight` stays 300.
  expect(oil.childList?.[0]).toMatchObject({ totalWeight: '800.1', netWeight: 300 })
})

test('only a changed weight changes the amount of a variety', () => {
  const stored = ticket(varieties({ netWeight: 300, unitPrice: 0.333, amount: 100 }))
  const changed = withVariety(stored, 0, '12.5')
  expect(changed.totalWeight).toBe('12.5')
  const amountOf = (edited: PoundTicket) => withAmounts(edited, stored).childList?.[0]?.amount
  // 12.5 × 0.333 = 4.1625, kept to two decimals.
  expect(amountOf(changed as PoundTicket)).toBe('4.16')
  expect(amountOf(withVariety(changed, 0, '') as PoundTicket)).toBe('0')
  // "300.0" is the stored weight written differently, so the stored 100 survives instead of a
  // recomputed 99.90.
  expect(amountOf(withVariety(changed, 0, '300.0') as PoundTicket)).toBe(100)
})

/**
 * Must stand above the next table, which calls it while the module loads. The test before it calls
 * it only when it runs.
 */
const varieties = (...childList: Partial<PoundVariety>[]) => ({
  childList: childList as PoundVariety[],
})

// The expected text is the first error found. The last case passes because a moisture of 0 counts
// as given and B, which weighs nothing, needs none.
test.each<[change: Partial<PoundTicket>, error: string]>([
  [{}, ''],
  [{ childList: [] }, ''],
  [{ palteNum: ' ' }, '请先填写车牌号!'],
  [{ tareWeight: 0 }, '请先填写皮重!'],
  [{ netWeight: -1 }, '过磅的【净重】小于0.01，请再次核对！!'],
  [varieties({ specs: 'A', netWeight: '0' }), '请先填写品种【净重】!'],
  [{ totalWeight: '700' }, '按品种的【合计净重】与过磅的【净重】不一致，请再次核对！!'],
  [{ ylRegisterType: 'FY' }, '请填写【A】的水分。!'],
  [
    {
      ylRegisterType: 'FY',
      ...varieties(
        { specs: 'A', netWeight: 800, moistureContent: 0 },
        { specs: 'B', netWeight: 0 },
      ),
    },
    '',
  ],
])('%o: %s', (change, error) => expect(validateTicket(ticket(change))).toBe(error))

test('an unreadable price stops an edit only when the amount is computed from it', () => {
  const stored = ticket(varieties({ specs: 'A', netWeight: 800, unitPrice: '面议', amount: 7000 }))
  const errorOf = (weight: string) =>
    validateTicket(withAmounts(withVariety(stored, 0, weight), stored))
  // At the stored weight the amount of 7000 is kept and the price is not read. At 801 the
  // unreadable price yields an amount of 0, which brings the price into the check.
  expect(errorOf('800')).toBe('')
  expect(errorOf('801')).toContain('【A】的单价“面议”')
})

test('a row is sent with its missing weight and amount filled in', () => {
  const rows = varieties({ specs: 'A' }, { specs: 'B', netWeight: 1.5, unitPrice: 2, amount: '' })
  const stored = ticket(rows)
  expect(editedTicket(withAmounts(stored, stored)).childList).toMatchObject([
    { netWeight: '0', amount: '0' },
    { netWeight: '1.5', amount: '3' },
  ])
})

test('a ticket without a supplier can be sent', () => {
  expect(editedTicket({ ...ticket(), companyName: null }).palteNum).toBe('京A12345')
})
