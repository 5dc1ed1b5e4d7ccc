import type { Api } from '../api'
import { alarmsOf } from '../alarms'
import type { Desk } from '../desk'
import { move, refuse, round, table, today, type Moves, type Row } from '../engine'
import { shares, total, within } from '../movements'
import { settle } from './messages'

/** Vehicles and people of the transport company; its dispatch pages keep them. */
const crews = table<Row & { isCar: boolean; state: 'running' | 'idle' | 'repair' }>(() =>
  Array.from({ length: 27 }, (_, at) => ({
    id: `V${at}`,
    isCar: at < 12,
    state: at === 11 ? 'repair' : at % 5 < 2 ? 'running' : 'idle',
  })),
)

/** A booking: waits for a car, is to leave the producer, is on the road, has arrived. */
type HaulState = 'DPC' | 'YPC' | 'YSZ' | 'YWC'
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

/** The alarms of the transport company's home, by the type of their messages. */
const transportAlarms = {
  delayedUnassignedCar: 'CQWPC',
  adventPersonID: 'RYZJLQ',
  delayedPersonID: 'RYZJCQ',
  adventCarID: 'CLZJLQ',
  delayedCarID: 'CLZJCQ',
  maintenanceCar: 'CLWH',
  otherWarn: 'QTYC',
}

/** What the home of a transport company counts. */
export default function transportHomeArea(api: Api, desk: Desk): void {
  const crew = (isCar: boolean) => {
    const count = (state?: string) =>
      crews.rows.filter((row) => row.isCar === isCar && (!state || row.state === state)).length
    return {
      total: count(),
      running: count('running'),
      idle: count('idle'),
      repair: count('repair'),
    }
  }
  api.get('/biz/app/homePage/getCarStatistics', () => {
    const { total: totalCar, running, idle, repair } = crew(true)
    return { totalCar, inProgressCar: running, idleCar: idle, maintenanceCar: repair }
  })
  api.get('/biz/app/homePage/getTransportPersonStatistics', () => {
    const { total: totalPerson, running, idle } = crew(false)
    return { totalPerson, inProgressPerson: running, idlePerson: idle }
  })

  const standing = (...states: HaulState[]) =>
    hauls.rows.filter((row) => states.includes(row.state))
  api.get('/biz/app/homePage/getTransportVolume', ({ query }) => {
    const done = within(standing('YWC'), query['type'])
    const running = standing('YSZ')
    return {
      totalComplete: total(done),
      totalDuring: total(running),
      totalToBeTransported: total(standing('DPC', 'YPC')),
      dataList: shares([...done, ...running]),
    }
  })
  api.get('/biz/app/homePage/getTransportAgencyMatters', () => ({
    confirmExFactory: standing('YPC').length,
    confirmToFactory: standing('YSZ').length,
    dispatchCarTask: standing('DPC').length,
  }))
  api.get('/biz/app/homePage/getTransportAbnormalAlarm', ({ user }) =>
    Object.fromEntries(
      Object.entries(transportAlarms).flatMap(([name, type]) => {
        const rows = alarmsOf(user, type)
        return [
          [name, rows.length],
          [`${name}List`, rows],
        ]
      }),
    ),
  )

  // Takes the oldest booking that waits for this step; a car and a driver go with it.
  const send = (from: string, to: 'running' | 'idle') => {
    for (const isCar of [true, false]) {
      const one = crews.rows.find((row) => row.isCar === isCar && row.state === from)
      if (one) one.state = to
    }
  }
  desk.post('hauls', ({ step }) => {
    const next = moves[step as keyof typeof moves] ?? refuse('没有这一步')
    const haul = hauls.rows.find((row) => next.from.includes(row.state)) ?? refuse('没有这样的订单')
    move(haul, 'state', next)
    if (step === 'dispatch') {
      send('idle', 'running')
      settle(haul.id)
    }
    if (step === 'arrive') send('running', 'idle')
  })
}
