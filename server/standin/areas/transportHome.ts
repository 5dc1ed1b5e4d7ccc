import type { Api } from '../core/api'
import { alarmsOf } from '../records/alarms'
import type { Desk } from '../core/desk'
import { move, refuse } from '../core/engine'
import { shares, total, within } from '../core/sums'
import { settle } from '../records/messages'
import { crews, hauls, moves, type HaulState } from '../records/transportHome'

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
