import { create, getData, getRows, type Params, post, writeByGet } from '@/api/request'
import type { Id, Served, ServedRow } from '@/utils/serverData'

/** "ZC" draft, "YQR" received, "YZF" voided. */
export type ReceiptStatus = 'ZC' | 'YQR' | 'YZF'
export type ReceiptKind = 'DC' | 'FY'

/** Typed weights and computed sums are sent as text. */
type Figure = number | string

export interface ReceiptVariety {
  specs: string
  /** Per cent; oil only. */
  moistureContent: Figure
  /** Weights in KG, prices in yuan per KG. */
  weight: Figure
  unitPrice: Figure
  taxPrice: Figure
  amount: Figure
  grossWeight: Figure
  tareWeight: Figure
}

export interface SelfReceiptOrder {
  id?: string
  status: ReceiptStatus | ''
  /** Number and state of the weigh ticket that the server keeps for it. */
  poundId: string
  poundStatus: string
  receiptTime: string
  carNumber: string
  driver: string
  driverPhone: string
  storageId: string
  storageName: string
  /** "SHY" collected, "GCY" from factories, "ZCY" the warehouse's own. */
  wasteFromType: string
  cfCompanyName: string
  bankCard: string
  cardId: string
  ylRegisterType: ReceiptKind
  grossWeight: Figure
  tareWeight: Figure
  /** Gross minus tare. */
  weight: Figure
  totalWeight: Figure
  totalMoney: Figure
  varietyList: ReceiptVariety[]
  wasteCode: string
  wasteName: string
  wasteId: string
  containerType: string
  operatorName: string
}

/** List rows carry the receipt date as `receiveTime`. */
export type ServedReceipt = ServedRow<SelfReceiptOrder & { receiveTime: string }>

/** The waste label that a submitted receipt returns. */
export interface ReceiptLabel {
  wasteName: string
  wasteType: string
  wasteCode: string
  patternName: string
  mainComponents: string
  harmfulComponents: string
  emergencyMeasure: string
  featuresName?: string | string[]
  figureCode: string
  companyName: string
  contacts: string
  contactsPhone: string
  netWeight: Figure
  qrCode?: string
}

/** A stored vehicle and driver, with the bank details used when the driver is the supplier. */
export interface Deliverer {
  id?: string
  carNumber: string
  driver: string
  driverPhone: string
  bankCard: string
  cardId: string
}

/** The price of a variety per KG, with tax and after tax. */
export interface ReceiptQuotation {
  variety: string
  price: Figure
  noTaxPrice: Figure
}

export interface StorageFacility {
  id: string
  storageName: string
}

const receipts = '/bizpc/selfReceiptOrder'

export const getSelfReceiptOrder = (query: Params) =>
  getRows<ServedReceipt>(`${receipts}/list`, query)

export const getSelfReceiptOrderInfo = (id: string) =>
  getData<ServedReceipt>(`${receipts}/${encodeURIComponent(id)}`)

export const addReceipt = (receipt: SelfReceiptOrder) =>
  create<Served<ReceiptLabel>>(`${receipts}/addReceipt`, receipt)

export const editReceipt = (receipt: SelfReceiptOrder) =>
  post<Served<ReceiptLabel>>(`${receipts}/editReceipt`, receipt)

export const addReceiptBatch = (data: { ids: Id[] }) => create(`${receipts}/addReceiptBatch`, data)

export const delSelfReceiptOrder = (rows: { id: Id }[]) =>
  post(`${receipts}/deleteReceiptData`, rows)

export const cancelInfo = (query: { poundId: Id }) => writeByGet(`${receipts}/cancelInfo`, query)

export const getCarDriverList = (query: Partial<Deliverer>) =>
  getData<Served<Deliverer>[]>(`${receipts}/getCarDriverList`, query)

export const deleteData = (entry: Served<Deliverer>) => post(`${receipts}/deleteData`, entry)

export const getNewTodayQuotation = (query: { quotationTimeStr: string; type: ReceiptKind }) =>
  getData<Served<ReceiptQuotation>[]>('/bizpc/todayQuotation/getNewTodayQuotation', query)

export const storageFacilities = (query: { ylRegisterType: ReceiptKind }) =>
  getData<ServedRow<StorageFacility>[]>('/bizpc/storageFacilities/getList', query)
