import { getData, getRows, type Params, post } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { ReceiptKind } from './selfReceiptOrderApi'

/** Recorded and corrected stock of a variety, in tonnes. */
export interface StockLine {
  wasteSpecName: string
  wastStock: number | string
  revisedStock?: number | string | null
}

/** The stock of one kind of waste in one facility; its other fields are sent back unchanged. */
export interface StockRecord {
  stockDetailList: StockLine[]
}

export interface StockCorrection {
  id?: string
  createTime: string
  roleName: string
  createName: string
  /** The kind of waste. */
  status: string
  stockUpdateList?: { storeName: string; stockDetailList?: StockLine[] }[]
}

export { storageFacilities as getStorageFacilities } from './selfReceiptOrderApi'

export const getWasteStockList = (query: { ylRegisterType: ReceiptKind; storeId: string }) =>
  getData<Served<StockRecord>[]>('/bizpc/stockDetail/getWasteStockList', query)

export const updateWasteStock = (records: Served<StockRecord>[]) =>
  post('/bizpc/stockDetail/updateWasteStock', records)

export const queryStockPageList = (query: Params) =>
  getRows<Served<StockCorrection>>('/bizpc/stockDetail/queryStockPageList', query)
