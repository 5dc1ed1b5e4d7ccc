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
