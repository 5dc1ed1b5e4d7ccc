import { getData, getRows, post, type Params } from './request'
import type { ReceiptKind, StorageFacility } from './selfReceiptOrderApi'

/** The stock of a variety in tonnes, as it is booked and as it should be. */
export interface StockLine {
  wasteSpecName: string
  wastStock: number | string
  revisedStock?: number | string | null
}

/** The stock of one kind of waste in one facility; what else it holds travels back unchanged. */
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

export const getStorageFacilities = (query: { ylRegisterType: ReceiptKind }) =>
  getData<StorageFacility[]>('/bizpc/storageFacilities/getList', query)

export const getWasteStockList = (query: { ylRegisterType: ReceiptKind; storeId: string }) =>
  getData<StockRecord[]>('/bizpc/stockDetail/getWasteStockList', query)

export const updateWasteStock = (records: StockRecord[]) =>
  post('/bizpc/stockDetail/updateWasteStock', records)

export const queryStockPageList = (query: Params) =>
  getRows<StockCorrection>('/bizpc/stockDetail/queryStockPageList', query)
