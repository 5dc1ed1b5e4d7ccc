import { expect, test } from 'vitest'
import { pendingSettlements } from './pendingSettlements'

test.each([
  ['abc', 'VWXYZ', 'ab cVWXY Z'],
  ['abcd', 'V', 'ab cdV'],
  ['', 'VWX', 'VW X'],
  ['a', '', 'a'],
])('unsigned "%s" come before signed "%s"', async (unsigned, signed, expected) => {
  const load = pendingSettlements(async ({ status, pageNum }) => {
    const all = [...(status === 'WTS' ? unsigned : signed)].map((poundId) => ({ poundId }))
    const end = Number(pageNum) * 2
    return { code: 200, rows: all.slice(end - 2, end), total: all.length }
  })

  for (const [at, page] of expected.split(' ').entries()) {
    const { rows, total } = await load({ pageNum: at + 1, pageSize: 2 })
    expect(rows?.map((row) => row.poundId).join('')).toBe(page)
    expect(total).toBe(unsigned.length + signed.length)
  }
})
