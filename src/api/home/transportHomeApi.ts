import { getData } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { WasteShare } from './homeDashboardApi'

export type TransportPeriod = 'day' | 'month' | 'quarter' | 'year' | 'total'

type TransportWarning = Served<{
  createTime: string
  name: string
  details: string
}>

export type TransportAlarm =
  | 'delayedUnassignedCar'
  | 'adventPersonID'
  | 'delayedPersonID'
  | 'adventCarID'
  | 'delayedCarID'
  | 'maintenanceCar'
  | 'otherWarn'

/** A count for each alarm, and its rows under the same name with "List". */
export type TransportAlarms = Served<
  Record<TransportAlarm, number> & Record<`${TransportAlarm}List`, TransportWarning[]>
>

export type CarStatistics = Served<{
  totalCar: number
  inProgressCar: number
  idleCar: number
  maintenanceCar: number
}>

export type TransportAgencyMatters = Served<{
  confirmExFactory: number
  confirmToFactory: number
  dispatchCarTask: number
}>

export type PersonStatistics = Served<{
  totalPerson: number
  inProgressPerson: number
  idlePerson: number
}>

/** Tonnes of the period, in all and by waste. */
export type TransportVolume = Served<{
  totalComplete: number
  totalDuring: number
  totalToBeTransported: number
  dataList?: WasteShare[]
}>

const home = '/biz/app/homePage'

export const getAbnormalAlarm = () => getData<TransportAlarms>(`${home}/getTransportAbnormalAlarm`)

export const getCarStatistics = () => getData<CarStatistics>(`${home}/getCarStatistics`)

export const getTransportAgencyMatters = () =>
  getData<TransportAgencyMatters>(`${home}/getTransportAgencyMatters`)

export const getTransportPersonStatistics = () =>
  getData<PersonStatistics>(`${home}/getTransportPersonStatistics`)

export const getTransportVolume = (params: { type: TransportPeriod }) =>
  getData<TransportVolume>(`${home}/getTransportVolume`, params)
