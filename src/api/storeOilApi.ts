import { getRows, type Params } from './request'
import type { StoreOil } from './socialStoreApi'

/** The drums that stand ready to be bound, by a part of their `oilSn` or `oilIemi`. */
export const getOilListByIMEIOrSn = (params: Params) =>
  getRows<StoreOil>('/biz/storeOil/getOilListByIMEIOrSn', params)
