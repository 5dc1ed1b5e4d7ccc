/*
 * Seeds the vehicle checks and finds today's check of a vehicle. The look-up takes the first match
 * in table order and relies on `createTime` starting with the day as `today()` writes it, so a
 * newer check has to stand before an older one of the same day.
 */
import type { CarDepartInfo } from '../../../src/api/socialSources/socialSourceDriverApi'
import { table, today, when } from '../core/engine'

interface Departure extends CarDepartInfo {
  id: string
  createTime: string
  createByName: string
}

export const checked: Omit<CarDepartInfo, 'carNumber' | 'kilometre'> = {
  patcher: '马建国',
  certificate: 'Y',
  safetyDevice: 'Y',
  safetySystem: 'Y',
  turnOffDevice: 'Y',
  certificateRemark: '',
  safetyDeviceRemark: '',
  safetySystemRemark: '',
  turnOffDeviceRemark: '',
  status: 'true',
}

/**
 * Goes back one day and 62 km per step, starting yesterday: 4 gives id "5004", 12840 - 248 = 12592
 * km, five days ago, and a failed check.
 */
const past = (at: number): Departure => ({
  ...checked,
  id: `50${String(at).padStart(2, '0')}`,
  carNumber: '京A5D821',
  kilometre: 12840 - at * 62,
  createTime: when(-at - 1),
  createByName: '王志强',
  ...(at === 4 && { status: 'false', safetySystem: 'N', safetySystemRemark: '右后轮磨损严重' }),
})

/** The oil collector has a vehicle check for today; the battery collector does not. */
export const departures = table<Departure>(() => [
  { ...past(0), id: '5100', carNumber: '京A5D822', createTime: when(), createByName: '刘建军' },
  ...Array.from({ length: 14 }, (_, at) => past(at)),
  ...[3, 4, 5].map((at) => ({
    ...past(at),
    id: `520${at}`,
    carNumber: '京B7F301',
    patcher: '',
    createByName: '孔令军',
  })),
])

/** The vehicle's latest check of today. */
export const todaysDeparture = (carNumber: unknown) =>
  departures.rows.find((row) => row.carNumber === carNumber && row.createTime.startsWith(today()))
