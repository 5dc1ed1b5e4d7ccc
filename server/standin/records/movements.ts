import { companies } from './accounts'
import { round, table, today, type Row } from '../core/engine'

/** Waste that came into a plant's storage or left it; a producer's stands in `producers.ts`. */
export interface Movement extends Row {
  companyId: string
  kind: 'in' | 'out'
  /** "ZCWF" the company's own waste, "WLWF" from others. */
  wasteSource: 'ZCWF' | 'WLWF'
  wasteName: string
  /** Tonnes. */
  weight: number
  day: string
}

type Waste = [wasteName: string, weight: number, everyDays: number]

const own: Waste[] = [
  ['废乳化液', 0.42, 2],
  ['废油漆桶', 0.18, 3],
  ['沾染废物（废包装桶）', 0.25, 4],
  ['废活性炭', 0.09, 5],
]
const foreign: Waste[] = [
  ['废铅蓄电池', 3.2, 1],
  ['废矿物油', 1.85, 2],
  ['实验室废液', 0.36, 3],
]

/** Half a year of it. What comes in leaves again in bigger loads. */
function seed(
  company: keyof typeof companies,
  wasteSource: Movement['wasteSource'],
): Omit<Movement, 'id'>[] {
  return (wasteSource === 'ZCWF' ? own : foreign).flatMap(([wasteName, weight, every]) =>
    Array.from({ length: Math.floor(180 / every) }, (_, at) => at).flatMap((at) =>
      (at % 4 === 0 ? (['in', 'out'] as const) : (['in'] as const)).map((kind) => ({
        companyId: companies[company].companyId,
        kind,
        wasteSource,
        wasteName,
        weight: round(weight * (kind === 'out' ? 3.8 : 1 + (at % 5) / 10)),
        day: today(-at * every),
      })),
    ),
  )
}

export const movements = table<Movement>(() =>
  (['recycler', 'disposal'] as const)
    .flatMap((plant) => [...seed(plant, 'ZCWF'), ...seed(plant, 'WLWF')])
    .map((row, at) => ({ ...row, id: `M${at}` })),
)

export const total = (rows: readonly { weight: number | string }[]) =>
  round(rows.reduce((sum, row) => sum + Number(row.weight), 0))

const starts: Record<string, () => string> = {
  day: () => today(),
  month: () => `${today().slice(0, 7)}-01`,
  quarter: () => {
    const month = Math.floor((Number(today().slice(5, 7)) - 1) / 3) * 3 + 1
    return `${today().slice(0, 4)}-${String(month).padStart(2, '0')}-01`
  },
  year: () => `${today().slice(0, 4)}-01-01`,
}

/** The rows of the running day, month, quarter or year. */
export const within = <T extends { day: string }>(rows: readonly T[], period: unknown) =>
  rows.filter((row) => row.day >= (starts[String(period)]?.() ?? ''))

/** Tonnes by waste with their share, the heaviest first. */
export function shares(rows: readonly Pick<Movement, 'wasteName' | 'weight'>[]) {
  const all = total(rows)
  return [...new Set(rows.map((row) => row.wasteName))]
    .map((wasteName) => {
      const weight = total(rows.filter((row) => row.wasteName === wasteName))
      return { wasteName, weight, weightPercentage: all ? round((weight / all) * 100, 2) : 0 }
    })
    .sort((a, b) => b.weight - a.weight)
}
