import { getData } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { Period, WasteShare } from './homeDashboardApi'

export { getAgencyMatters, getStorageStatistics } from './homeDashboardApi'

export type PlantAlarm =
  'excessiveStorage' | 'extendedStorage' | 'abnormalQuality' | 'processException'

export type PlantMessage = Served<{
  createTime: string
  name: string
  details: string
  /** "ZCWF" the company's own waste, anything else from others. */
  wasteSource?: string
}>

/** A count for each alarm, and its messages under the same name with "List". */
export type PlantAlarms = Served<
  Record<PlantAlarm, number> & Record<`${PlantAlarm}List`, PlantMessage[]>
>

export type CollectedWaste = Served<{
  dayCollect: number
  monthCollect: number
  yearCollect: number
  dataList?: WasteShare[]
}>

export type InspectStatistics = Served<{
  totalInspect: number
  qualifiedInspect: number
  unqualifiedInspect: number
  dataList?: WasteShare[]
}>

export const getAbnormalAlarm = () => getData<PlantAlarms>('/biz/app/homePage/getAbnormalAlarm')

/** "WLWF" waste from others, "ZCWF" the plant's own. */
export const getCollectWaste = (params: { type: Period; wasteSource: 'WLWF' | 'ZCWF' }) =>
  getData<CollectedWaste>('/biz/app/homePage/getCollectWaste', params)

export const getInspectStatistics = (params: { type: Period }) =>
  getData<InspectStatistics>('/biz/app/homePage/getInspectStatistics', params)
