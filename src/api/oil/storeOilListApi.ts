import { getRows, type Params } from '@/api/request'
import type { StoreOil } from '@/api/socialStore/socialStoreApi'
import type { Served } from '@/utils/serverData'
import type { DrumStore } from './storeOilApi'

export interface RegisteredDrum extends StoreOil, DrumStore {
  statusText: string
  unitName: string
  curVoltage: number
  /** How many reports the board has sent. */
  sendCount: number
}

/** The register of all drums. */
export const getStoreOilList = (params: Params) =>
  getRows<Served<RegisteredDrum>>('/biz/storeOil/list', params)
