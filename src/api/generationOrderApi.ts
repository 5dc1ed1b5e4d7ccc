import type { Served } from '@/utils/serverData'
import type { StoredLabel } from './generationConfirmApi'
import { getData, getRows, post, put, type Params } from './request'

/** Where a batch goes: into the own store, into self use, or to another unit. */
export type Disposition = 'WFRC' | 'ZXLYCZ' | 'WWLYCZ'

/** The registration form of a batch of waste. Weights are tonnes. */
export interface GenerationForm {
  id: string
  generateTime: string
  genFacility: string
  /** The company's own entry for the waste, and the waste of the national list. */
  wasteRelationId: string
  wasteId: string
  wasteName: string
  name: string
  text: string
  value: string
  typeName: string
  wasteCode: string
  features: string
  mainComponents: string
  harmfulComponents: string
  disposition: string
  weight: string | number
  packQuantity: string | number
  packCode: string
  packCapacity: string
  packTexture: string
  packVessel: string
  code: string
  remark: string
  detailedDestination: string
  containerMaterialLabel: string
  whetherImg?: string | null | undefined
  wasteSource: 'ZCWF' | 'WLWF'
  whetherCheckout: 'Y' | 'N' | '' | false
}

/** A registered batch, from its registration to its confirmation. */
export interface GenerationOrderFields extends GenerationForm {
  /** "DRK" waiting, "YQR" confirmed; any other code means sent back. */
  status: string
  wasteType: string
  genFacilityName: string
  packType: string
  generationWeight: number
  /** Time of storage. */
  createTime: string
  receiptCode?: string
  receiptWeight?: number
  figureCode?: string
  warehouseName?: string
  outDisposalCode?: string
  disposalCode?: string
  takeFacility?: string
  takeTime?: string
  takeWeight?: string | number
  storageCode?: string
  storageChild?: string
  storageName?: string
  areaName?: string
  /** The rest belongs to outside batches at a plant, beginning with the producer. */
  companyName?: string
  cfFigureCode?: string
  /** The weight that left the producer. */
  quantity?: number | string
  deviationWeight?: number | string
  diffRemark?: string
  transportNumber?: string
  carNumber?: string
  ysCompanyName?: string
  driver?: string
  receiptTime?: string
}

/** An outside batch that no producer has registered. */
export interface ManualReceipt extends Omit<
  GenerationForm,
  'containerMaterialLabel' | 'whetherImg'
> {
  otherSource: 'Y'
  foreignCompanyName: string
  packType: string
  warehouseId: string
  areaId: string
  trackCompanyName: string
  trackDriverName: string
  trackCarNumber: string
}

export type GenerationOrder = Served<GenerationOrderFields, 'id'>

/** The fields that identify a saved batch. */
export type BatchKey = Pick<
  GenerationOrderFields,
  'id' | 'code' | 'wasteId' | 'wasteRelationId' | 'weight'
>

type SavedBatch = Served<BatchKey, 'id'>

const orders = '/biz/waste/generationOrder'

/** The production facilities of the company. */
export const getFacilityList = () =>
  getRows<Served<{ name: string; code: string }>>('/biz/waste/facility/list')

export const getGenCodeList = (query?: Params) => getData(`${orders}/getGenCodeList`, query)

/** A new pack code, which comes as the `msg` of the reply. */
export const getGenPackNo = (pack: {
  locationCode: 1
  wasteCode: string
  containerVol: string
  containerType: string
}) => post(`${orders}/genPackNo`, pack)

export const getHSWasteTree = (query?: Params) =>
  getData<{ text: string; value: string }[]>(`${orders}/hsGetWasteTree`, query)

export const getStorageList = () => getData('/biz/app/storage/getList')

export const getWasteInfo = (query: { id: string }) =>
  getData<GenerationOrder>(`${orders}/zcwfGetInfo`, query)

export const getWasteRecordsList = (query: Params) =>
  getRows<GenerationOrder>(`${orders}/zcwfGetList`, query)

export const getWasteTree = () =>
  getData<{ text: string; value: string }[]>(`${orders}/getWasteTree`)

/** Own batches are answered with their keys, a manual receipt with its label. */
export const receiptOrderAdd = <B extends GenerationForm | ManualReceipt>(batches: B[]) =>
  post<(B extends ManualReceipt ? StoredLabel : SavedBatch[]) | null>(orders, batches)

export const wasteEdit = (batch: GenerationForm) =>
  put<SavedBatch | null>(`${orders}/zcwfEdit`, batch)
