import { create, getData, getRows, type Params, put } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { GenerationOrder } from './generationOrderApi'

/** Packing and storage location of confirmed batches. */
export interface Packing {
  packTexture: string
  packVessel: string
  packCapacity: string
  packQuantity: string
  warehouseId: string
  areaId: string
}

/** The confirmation of one or more batches, in tonnes. */
export interface VerifyList extends Partial<Packing> {
  /** The confirmed weight, and the sum of the registered weights. */
  weightcurrent: number
  weightTotal: number
  deviationRemark: string
  data: GenerationOrder[]
}

/** The label data of a stored batch. */
export interface StoredLabel {
  wasteName?: string | null
  /** The category: `wasteType` for own waste, `typeName` for outside waste. */
  wasteType?: string | null
  typeName?: string | null
  wasteCode?: string | null
  pattern?: string | null
  mainComponents?: string | null
  harmfulComponents?: string | null
  emergencyMeasure?: string | null
  features?: string | null
  figureCode?: string | null
  generateTime?: string | null
  qrCode?: string | null
  weight?: number | string | null
}

/** A warehouse, with its areas beneath it. */
export interface StoragePlace {
  id: string
  storageName: string
  children?: StoragePlace[]
}

/** A facility where a company uses or disposes of its own waste. */
export type SelfFacility = Served<
  {
    id: string
    name: string
    code: string
    storageMethod: string
  },
  'id'
>

const orders = '/biz/waste/generationOrder'

export const SendBack = (batches: readonly GenerationOrder[]) =>
  put(`${orders}/zcwfSendBack`, batches)

export const getDept = (query?: Params) => getData('/system/dept/list', query)

export const getGenerationOrderList = (query: Params) =>
  getRows<GenerationOrder>(`${orders}/list`, query)

export const getSelfStorage = () => getData<SelfFacility[]>('/biz/app/selfStorage/getList')

export const getWarehouseTree = () => getData<StoragePlace[]>('/biz/storageFacilities/getList')

export const hsGetPageList = (query: Params) =>
  getRows<GenerationOrder>(`${orders}/hsGetPageList`, query)

export const verifyAdd = (record: VerifyList) =>
  create<StoredLabel | null>(`${orders}/verifyAdd`, record)
