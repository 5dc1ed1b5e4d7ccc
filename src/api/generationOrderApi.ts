import { getData, getRows, post, put, type Params } from './request'

/** Where a batch goes: into the own store, into self use, or to another unit. */
export type Disposition = 'WFRC' | 'ZXLYCZ' | 'WWLYCZ'

/** What a producer writes down of a batch of waste. Weights are tonnes. */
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
  whetherImg: string
  wasteSource: 'ZCWF' | 'WLWF'
  whetherCheckout: 'Y' | 'N' | '' | false
}

/** A registered batch, from its registration to its confirmation. */
export interface GenerationOrder extends GenerationForm {
  /** "DRK" waits for its confirmation, "YQR" has it; any other was sent back. */
  status: string
  wasteType: string
  genFacilityName: string
  packType: string
  generationWeight: number
  /** When it came into the store. */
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
}

/** What names a batch when it is handed on. */
export type BatchKey = Pick<
  GenerationOrder,
  'id' | 'code' | 'wasteId' | 'wasteRelationId' | 'weight'
>

const orders = '/biz/waste/generationOrder'

/** The production facilities of the company. */
export const getFacilityList = () =>
  getRows<{ name: string; code: string }>('/biz/waste/facility/list')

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

export const receiptOrderAdd = (batches: GenerationForm[]) => post<BatchKey[]>(orders, batches)

export const wasteEdit = (batch: GenerationForm) => put<BatchKey>(`${orders}/zcwfEdit`, batch)
