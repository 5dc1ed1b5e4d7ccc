/*
 * Takes the departure checks that drivers hand in before setting out and answers questions about
 * them, such as the latest status, the odometer reading and the distance covered. All of it rests
 * on the shared `departures` table, whose rows the readers here treat as newest first. Desk calls
 * can put a driver straight into the ready state, while the phone's own calls pass a role check,
 * except the one that returns the driver's name and vehicle.
 */
import type { CarDepartInfo } from '../../../src/api/socialSources/socialSourceDriverApi'
import { Role } from '../../../src/utils/roles'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, page, pick, refuse, round, when } from '../core/engine'
import { accountOf, isCollectorDriver } from '../records/accounts'
import { checked, departures, todaysDeparture } from '../records/departures'
import { bindWarehouse } from '../records/orders'
import { collectionStaff } from '../records/staff'

export default function departureArea(api: Api, desk: Desk): void {
  // Prepares a driver to start: warehouse selected, vehicle checked.
  desk.post('driver/ready', ({ userName, isChecked = true }) => {
    const user = accountOf(String(userName)) ?? refuse('没有这个账号')
    bindWarehouse(user.id, '601')
    // With `isChecked` false the warehouse stays bound but no departure is recorded, which leaves
    // the driver just before the vehicle check.
    if (!isChecked) return
    const { nickName: createByName, carNum: carNumber } = user
    departures.add({ ...checked, carNumber, kilometre: 12900, createTime: when(), createByName })
  })

  api.get('/biz/carDriver/societyGetPresentInfo', ({ user }) => ({
    driver: user.nickName,
    carNum: user.carNum,
  }))

  const drivers = restricted(
    api,
    (call) => isCollectorDriver(call) || call.role === Role.transportDriver,
  )
  drivers.post('/biz/carDepartInfo', ({ body, user }) => {
    const given = pick<CarDepartInfo, keyof CarDepartInfo>(body, [
      'carNumber',
      'kilometre',
      'patcher',
      'certificate',
      'safetyDevice',
      'safetySystem',
      'turnOffDevice',
      'certificateRemark',
      'safetyDeviceRemark',
      'safetySystemRemark',
      'turnOffDeviceRemark',
      'status',
    ])
    // The negated comparison also catches a missing or non-numeric reading, since NaN > 0 is
    // false.
    if (!(Number(given.kilometre) > 0)) refuse('请填写出发里程数！')
    // Spread order matters: defaults come first, the driver's values replace them, and time and
    // author come last so the body cannot set them.
    departures.add({
      ...checked,
      carNumber: '',
      kilometre: 0,
      patcher: '',
      ...given,
      status: String(given.status),
      createTime: when(),
      createByName: user.nickName,
    })
  })

  drivers.get('/biz/carDepartInfo/getDepart', ({ query }) => {
    const latest = todaysDeparture(query['carNumber'])
    return latest ? { status: latest.status } : null
  })

  drivers.get('/biz/carDepartInfo/getCarKilometre', ({ query }) =>
    Number(departures.rows.find((row) => row.carNumber === query['carNumber'])?.kilometre ?? 0),
  )

  drivers.get('/biz/carDepartInfo/list', ({ query, user }) =>
    page(
      filter(
        departures.rows.filter((row) => row.createByName === user.nickName),
        query,
        { beginTime: ['createTime', 'from'], endTime: ['createTime', 'to'] },
      ),
      query,
    ),
  )

  drivers.get('/biz/carDepartInfo/getMileageStatistics', ({ query, user }) => {
    const rows = filter(
      departures.rows.filter((row) => row.createByName === user.nickName),
      query,
      { beginTime: ['createTime', 'from'], endTime: ['createTime', 'to'] },
    )
    // Each distance is a reading minus the next older one: 13050.5, 12980 and 12900 give 70.5 and
    // 80, in total 150.5. The oldest row has no predecessor and is dropped, so a single row yields
    // an empty list and a total of 0.
    const list = rows.slice(0, -1).map((row, at) => ({
      datetime: row.createTime.slice(0, 10),
      mileage: round(row.kilometre - rows[at + 1]!.kilometre, 1),
    }))
    return {
      totalMileage: round(
        list.reduce((sum, day) => sum + day.mileage, 0),
        1,
      ),
      list,
    }
  })

  drivers.get('/biz/carDepartInfo/:id', ({ params, user }) => {
    const row = departures.get(params['id'])
    // Another driver's record is answered as if it did not exist.
    return row.createByName === user.nickName ? row : refuse('数据不存在')
  })

  restricted(api, isCollectorDriver).get(
    '/biz/driverInfo/getAccompanyingCar',
    ({ query, user }) => {
      // Splitting an empty text gives one empty entry; dropping it lets a missing type mean no
      // restriction below.
      const types = String(query['personnelType'] ?? '')
        .split(',')
        .filter(Boolean)
      // Both sides may list several types, and one in common is enough: staff with "1,3" match a
      // query for "3,4".
      const companions = collectionStaff()
        .filter((one) => one.state === '0' && one.userId !== user.id)
        .filter(
          (one) =>
            !types.length || one.personnelType.split(',').some((type) => types.includes(type)),
        )
        .map(({ id, driver, personnelType }) => ({ id, driver, personnelType }))
      return page(filter(companions, query, { driver: 'has' }), query)
    },
  )
}
