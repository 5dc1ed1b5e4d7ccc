import { getData, getRows, readByPost } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { WarnInfo } from './warnInfoApi'

export type WarehouseCount = Served<{
  /** Current stock, inbound and outbound, in tonnes. */
  realCount: number
  rkCount: number
  ckCount: number
}>

export type ContractCount = Served<{
  contractTotal: number
  contractAddTotal: number
  receivablesAmount: number
}>

export type SalesmanRank = Served<{
  salesmanName: string
  /** Contracts signed this year, and their value in yuan. */
  count: number
  money: number
}>

type WasteCodeWeight = Served<{
  wasteCode: string
  weight: number
}>

export type WasteCodeSum = Served<{
  defaultList?: WasteCodeWeight[]
  spreadList?: WasteCodeWeight[]
}>

export const getCount = (params: { startTime: string; endTime: string }) =>
  getData<WarehouseCount>('/biz/warehouse/getCount', params)

export const getContractCount = (data = {}) =>
  readByPost<ContractCount>('/crm/contract/getContractCount', data)

export const getPerformanceRank = () =>
  getData<SalesmanRank[]>('/crmApp/contract/getPerformanceRank')

export const getWarnList = (params: { pageNum: number; pageSize: number; type?: string }) =>
  getRows<WarnInfo>('/biz/warnInfo/getPageList', params)

export const getWasteCodeSum = () => getData<WasteCodeSum>('/biz/figureCodeLabel/wasteCodeSum')
