import { round, today } from './engine'

/** Exact to the gram when the rows are in tonnes. */
export const total = (rows: readonly { weight: number | string }[]) =>
  round(
    rows.reduce((sum, row) => sum + Number(row.weight), 0),
    6,
  )

const starts: Record<string, () => string> = {
  day: () => today(),
  month: () => `${today().slice(0, 7)}-01`,
  quarter: () => {
    const month = Math.floor((Number(today().slice(5, 7)) - 1) / 3) * 3 + 1
    return `${today().slice(0, 4)}-${String(month).padStart(2, '0')}-01`
  },
  year: () => `${today().slice(0, 4)}-01-01`,
}

/** Keeps the rows of the current day, month, quarter or year; any other period keeps all. */
export function within<T extends { day: string }>(rows: readonly T[], period: unknown) {
  const start = starts[String(period)]?.() ?? ''
  return rows.filter((row) => row.day >= start)
}

/** Returns tonnes and percentage per waste, heaviest first. */
export function shares(rows: readonly { wasteName: string; weight: number }[]) {
  const all = total(rows)
  return [...new Set(rows.map((row) => row.wasteName))]
    .map((wasteName) => {
      const weight = total(rows.filter((row) => row.wasteName === wasteName))
      return { wasteName, weight, weightPercentage: all ? round((weight / all) * 100, 2) : 0 }
    })
    .sort((a, b) => b.weight - a.weight)
}
