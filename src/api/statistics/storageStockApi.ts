import { downLoadFile } from '@/api/download'
import { getData, getRows, readByPost, withQuery } from '@/api/request'
import { dateText } from '@/utils/dateParts'
import type { TreeEntry } from '@/utils/linkedTree'
import type { Served } from '@/utils/serverData'

/** The scope of the figures: one collection point or all, and a period. */
export interface StatisticsQuery {
  tenantId: string
  pointType: string
  startTime: string
  endTime: string
}

/** "" for all kinds of waste. */
type OfKind = StatisticsQuery & { type: string }
type Page = { pageNum: number; pageSize: number }

/** Weights in tonnes, money in 10,000 yuan. */
export interface StorageStock {
  inventoryData: {
    inventoryWeight: number
    outboundWeight: number
    varietyList: { dictLabel: string; inventoryWeight: number; outboundWeight: number }[]
  }
  storeData: {
    storeWeight: number
    grossProfit: number | string
    varietyList: {
      dictLabel: string
      dictValue: string
      storeWeight: number
      grossProfit: number | string
    }[]
  }
  revenueData: {
    revenue: number | string
    varietyList: { dictLabel: string; revenue: number | string }[]
  }
}

export interface JyReport {
  dictLabel: string
  grossProfit: number | string
  rkWeight: number | string
  rkPrice: number | string
  rkTotalPrice: number | string
  ckWeight: number | string
  ckPrice: number | string
  ckTotalPrice: number | string
}

/** A group of collection points, and the points in it by their tenant ids. */
export interface PointGroup extends TreeEntry {
  pointType: string
}

export interface PointRank {
  tenantId: string
  companyName: string
  pointType: string
  /** Built by the company itself. */
  self: boolean
  inventoryWeight: number
}

export interface UserRank {
  userName: string
  receiveWeight: number
}

export interface ReceiptDetail {
  specs: string
  wasteCode: string
  netWeight: number | string
  dateStr: string
}

export interface StorageDetail {
  wasteName: string
  specs: string
  netWeight: number | string
  fee: number | string
}

const stock = '/biz/storageStock'

export const getStorageStockList = () => getData<PointGroup[]>(`${stock}/getPoints`)

export const getStorageStockStatice = (query: StatisticsQuery) =>
  getData<Served<StorageStock>>(`${stock}/getStorageStock`, { ...query })

export const getCompanyPageReceiptList = (query: OfKind & Page) =>
  getRows<Served<PointRank>>(`${stock}/getCompanyPageReceiptList`, { ...query })

export const getUserPageReceiptList = (query: OfKind & Page) =>
  getRows<Served<UserRank>>(`${stock}/getUserPageReceiptList`, { ...query })

export const getReceiptDetail = (query: OfKind & { receiptType: 0 | 1 }) =>
  getRows<Served<ReceiptDetail>>(`${stock}/getReceiptDetail`, { ...query })

export const getStorageDetail = (query: OfKind) =>
  getData<Served<StorageDetail>[]>(`${stock}/getStorageDetail`, { ...query })

export const getJyReport = (query: OfKind & Partial<Page>) =>
  readByPost<Served<JyReport>[]>('/bizpc/report/jyReport', query)

const save = (name: string, fileUrl: string) =>
  downLoadFile({ originalName: `${name}${dateText('day')}${Date.now()}.xlsx`, fileUrl })

export const saveWeekReport = () => save('周经营报表', `${stock}/exportBusinessReport`)

export const savePeriodReport = ({ startTime, endTime }: StatisticsQuery) =>
  save('经营报表', withQuery('/bizpc/report/jyReport/exportGet', { startTime, endTime }))
