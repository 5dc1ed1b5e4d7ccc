import { getData } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** Period of a statistic. */
export type Period = 'day' | 'month' | 'year'

/** A waste's share of a period, in tonnes and percent. */
export type WasteShare = Served<{
  wasteName?: string
  weight: number
  weightPercentage: number
}>

export type WasteTotals = Served<{
  day: number
  month: number
  year: number
  dataList?: WasteShare[]
}>

export type StorageStatistics = Served<{
  totalWarehouse?: number
  usedWarehouse?: number
  availableWarehouse?: number
  loadWarehouse?: number
}>

/** The messages behind an alarm counter, by its label. */
export type AlarmGroup = Served<{
  typeName: string
  num: number
  infos?: AlarmMessage[]
}>

export type AlarmMessage = Served<{
  id: string
  name: string
  details: string
  createTime: string
}>

export type AgencyMatters = Served<{
  confirmInputWarehouse: number
  confirmOutWarehouse: number
  transitOrder: number
}>

export type AgencyMatter = Served<{
  typeName: string
  title: string
  dateTime: string
}>

export type WasteBalance = Served<{
  wasteName: string
  receiptWeight: number
  transitWeight: number
  surplusWeight: number
}>

export type VarietyBalance = Served<{
  cellType: string
  receiptWeight: number
  outWeight: number
  surplusWeight: number
  totalMoney: number
}>

/** Counts by alarm code. */
export type AlarmCounts = Record<string, number | null>

const home = '/biz/app/homePage'

export const getAbnormalAlarm = () => getData<AlarmCounts>(`${home}/getAbnormalAlarm`)

export const getAbnormalAlarmHs = () => getData<AlarmGroup[]>(`${home}/getAbnormalAlarmNew`)

export const getAbnormalAlarmScb = () => getData<AlarmCounts>('/bizpc/homePage/getSCBWarnCount')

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
