import { create, getData, getRows, type Params, post, put } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { StoredLabel } from './generationConfirmApi'

/** Where a batch goes: the company's storage, its own use, or another unit. */
export type Disposition = 'WFRC' | 'ZXLYCZ' | 'WWLYCZ'

/** The registration form of a batch of waste. Weights are tonnes. */
export interface GenerationForm {
  id: string
  generateTime: string
  genFacility: string
  /** Ids of the company's own waste entry and of the national list entry. */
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
  /** The remaining fields apply only to outside batches at a plant. This one is the producer. */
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

/** Generates a pack code, returned in `msg`. */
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

/** Returns the keys for own batches, and the label for a manual receipt. */
export const receiptOrderAdd = <B extends GenerationForm | ManualReceipt>(batches: B[]) =>
  create<(B extends ManualReceipt ? StoredLabel : SavedBatch[]) | null>(orders, batches)

export const wasteEdit = (batch: GenerationForm) =>
  put<SavedBatch | null>(`${orders}/zcwfEdit`, batch)
