import type { Api } from '../api'
import { alarmsOf } from '../alarms'
import { round, table, today, type Row } from '../engine'
import { shares, total, within } from '../movements'

/** Vehicles and people of the transport company; its dispatch pages keep them. */
const crews = table<Row & { isCar: boolean; state: 'running' | 'idle' | 'repair' }>(() =>
  Array.from({ length: 27 }, (_, at) => ({
    id: `V${at}`,
    isCar: at < 12,
    state: at === 11 ? 'repair' : at % 5 < 2 ? 'running' : 'idle',
  })),
)

/** What the company's lorries have carried, carry today and will carry next. */
const hauls = table<Row & { wasteName: string; weight: number; day: string }>(() =>
  ['废铅蓄电池', '废矿物油', '实验室废液'].flatMap((wasteName, kind) =>
    Array.from({ length: 120 }, (_, at) => ({
      id: `H${kind}${at}`,
      wasteName,
      weight: round((3.2 - kind) * (1 + (at % 5) / 10)),
      day: today(1 - at * (kind + 1)),
    })),
  ),
)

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
export default function transportHomeArea(api: Api): void {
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
  api.get('/biz/app/homePage/getTransportVolume', ({ query }) => {
    const rows = within(hauls.rows, query['type']).filter((row) => row.day <= today())
    return {
      totalComplete: total(rows.filter((row) => row.day < today())),
      totalDuring: total(rows.filter((row) => row.day === today())),
      totalToBeTransported: total(hauls.rows.filter((row) => row.day > today())),
      dataList: shares(rows),
    }
  })
  api.get('/biz/app/homePage/getTransportAgencyMatters', ({ user }) => ({
    confirmExFactory: hauls.rows.filter((row) => row.day > today()).length,
    confirmToFactory: hauls.rows.filter((row) => row.day === today()).length,
    dispatchCarTask: alarmsOf(user, 'CQWPC').length,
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
}
