import { getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

type Figure = number | string | null

/** The whole storage, a facility or an area. Weights are tonnes. */
export interface StorageNode {
  id?: Id | null
  name?: string | null
  totalWeight?: Figure
  inputWeight?: Figure
  surplusWeight?: Figure
  /** Percent; above 100 in an overfull store. */
  usageRate?: Figure
  childList?: StorageNode[] | null
}

/** A batch in a storage area. Weights are tonnes. */
export type StockItem = Served<{
  figureCode: string
  status: string
  cfCompanyName: string
  wasteName: string
  typeName: string
  wasteCode: string
  receiptWeight: number | string
  receiveTime: string
  transitTime: string
  deliveryWeight: number | string
  deliveryTime: string
}>

export const getStorageStatistics = (query: {
  wasteSource: 'ZCWF' | 'WLWF'
  storageName: string
}) => getData<StorageNode | null>('/biz/app/storage/getStorageStatistics', query)

export const getWasteStorageDetails = (query: Params) =>
  getRows<StockItem>('/biz/app/storage/getWasteStorageDetails', query)
