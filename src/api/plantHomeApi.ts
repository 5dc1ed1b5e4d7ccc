/*
 * Reads collection and inspection figures for a chosen period. It also re-exports three dashboard
 * calls, so a page can import them all from here.
 */
import type { Period, WasteShare } from './homeDashboardApi'
import { getData } from './request'

export { getAbnormalAlarm, getAgencyMatters, getStorageStatistics } from './homeDashboardApi'

/**
 * `dataList` may be absent, so give it a fallback before iterating.
 */
export interface CollectedWaste {
  dayCollect: number
  monthCollect: number
  yearCollect: number
  dataList?: WasteShare[]
}

export interface InspectStatistics {
  totalInspect: number
  qualifiedInspect: number
  unqualifiedInspect: number
  dataList?: WasteShare[]
}

/** "WLWF" waste from others, "ZCWF" the plant's own. */
export const getCollectWaste = (params: { type: Period; wasteSource: 'WLWF' | 'ZCWF' }) =>
  getData<CollectedWaste>('/biz/app/homePage/getCollectWaste', params)

export const getInspectStatistics = (params: { type: Period }) =>
  getData<InspectStatistics>('/biz/app/homePage/getInspectStatistics', params)
