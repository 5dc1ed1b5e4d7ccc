import { getData } from './request'

/** Period of a statistic. */
export type Period = 'day' | 'month' | 'year'

/** A waste's share of a period, in tonnes and percent. */
export interface WasteShare {
  wasteName?: string
  weight: number
  weightPercentage: number
}

export interface WasteTotals {
  day: number
  month: number
  year: number
  dataList?: WasteShare[]
}

export interface StorageStatistics {
  totalWarehouse?: number
  usedWarehouse?: number
  availableWarehouse?: number
  loadWarehouse?: number
}

/** The messages behind an alarm counter, by its label. */
export interface AlarmGroup {
  typeName: string
  num: number
  infos?: AlarmMessage[]
}

export interface AlarmMessage {
  id: string
  name: string
  details: string
  createTime: string
}

export interface AgencyMatters {
  confirmInputWarehouse: number
  confirmOutWarehouse: number
  transitOrder: number
}

export interface AgencyMatter {
  typeName: string | undefined
  title: string
  dateTime: string
}

export interface WasteBalance {
  wasteName: string
  receiptWeight: number
  transitWeight: number
  surplusWeight: number
}

export interface VarietyBalance {
  cellType: string
  receiptWeight: number
  outWeight: number
  surplusWeight: number
  totalMoney: number
}

const home = '/biz/app/homePage'

/** Counts by alarm code. */
export const getAbnormalAlarm = () => getData<Record<string, number>>(`${home}/getAbnormalAlarm`)

export const getAbnormalAlarmHs = () => getData<AlarmGroup[]>(`${home}/getAbnormalAlarmNew`)

export const getAbnormalAlarmScb = () =>
  getData<Record<string, number>>('/bizpc/homePage/getSCBWarnCount')

export const getAgencyMatters = () => getData<AgencyMatters>(`${home}/getAgencyMatters`)

export const getAgencyMattersList = () => getData<AgencyMatter[]>(`${home}/getAgencyMattersList`)

export const getStorageStatistics = () => getData<StorageStatistics>(`${home}/getStorageStatistics`)

export const getWasteProduction = (params: { type: Period }) =>
  getData<WasteTotals>(`${home}/getWasteProduction`, params)

export const getTransferQuantity = (params: { type: Period }) =>
  getData<WasteTotals>(`${home}/getTransferQuantity`, params)

export const sumWeightByWaste = (params: { wasteName?: string }) =>
  getData<WasteBalance[]>(`${home}/sumWeightByWaste`, params)

export const hsSumWeightByWaste = (params: { type: 'DC' | 'FY' | 'ZHWF' }) =>
  getData<VarietyBalance[]>(`${home}/hsSumWeightByWaste1`, params)
