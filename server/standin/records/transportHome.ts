import { round, table, today, type Moves, type Row } from '../core/engine'

/** Vehicles and people of the transport company; its dispatch pages keep them. */
export const crews = table<Row & { isCar: boolean; state: 'running' | 'idle' | 'repair' }>(() =>
  Array.from({ length: 27 }, (_, at) => ({
    id: `V${at}`,
    isCar: at < 12,
    state: at === 11 ? 'repair' : at % 5 < 2 ? 'running' : 'idle',
  })),
)

/** A booking: waits for a car, is to leave the producer, is on the road, has arrived. */
export type HaulState = 'DPC' | 'YPC' | 'YSZ' | 'YWC'
type Haul = Row & { wasteName: string; weight: number; day: string; state: HaulState }

const stateOn = (day: number, at: number): HaulState =>
  day > 0 ? (at ? 'YPC' : 'DPC') : day < 0 || at === 2 ? 'YWC' : 'YSZ'

export const hauls = table<Haul>(() => [
  {
    id: 'YD20261220003',
    wasteName: '废矿物油',
    weight: 2.6,
    day: today(-2),
    state: 'DPC',
  },
  ...['废铅蓄电池', '废矿物油', '实验室废液'].flatMap((wasteName, kind) =>
    Array.from({ length: 120 }, (_, at) => {
      const day = at < 2 ? 1 - at : -(at - 2) * (kind + 1)
      return {
        id: `H${kind}${at}`,
        wasteName,
        weight: round((3.2 - kind) * (1 + (at % 5) / 10)),
        day: today(day),
        state: stateOn(day, at || kind),
      }
    }),
  ),
])

export const moves = {
  dispatch: { from: ['DPC'], to: 'YPC' },
  leave: { from: ['YPC'], to: 'YSZ' },
  arrive: { from: ['YSZ'], to: 'YWC' },
} satisfies Moves
