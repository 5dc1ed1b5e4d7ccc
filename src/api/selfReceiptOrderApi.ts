import { getData, getRows, post, type Params } from './request'

/** "ZC" held, "YQR" received, "YZF" voided. */
export type ReceiptStatus = 'ZC' | 'YQR' | 'YZF'
export type ReceiptKind = 'DC' | 'FY'

/** Typed weights and computed sums travel as texts. */
type Figure = number | string

export interface ReceiptVariety {
  specs: string
  /** Per cent; oil only. */
  moistureContent: Figure
  /** Kilograms, and yuan for one. */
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
  /** Gross less tare. */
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

/** The label of what a submitted receipt has brought in. */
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

/** Who has delivered before, and as a supplier where he is paid. */
export interface Deliverer {
  id?: string
  carNumber: string
  driver: string
  driverPhone: string
  bankCard: string
  cardId: string
}

/** What a kilogram of a variety is worth today, with tax and after it. */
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
  getRows<SelfReceiptOrder>(`${receipts}/list`, query)

export const getSelfReceiptOrderInfo = (id: string) =>
  getData<SelfReceiptOrder>(`${receipts}/${encodeURIComponent(id)}`)

export const addReceipt = (receipt: SelfReceiptOrder) =>
  post<ReceiptLabel>(`${receipts}/addReceipt`, receipt)

export const editReceipt = (receipt: SelfReceiptOrder) =>
  post<ReceiptLabel>(`${receipts}/editReceipt`, receipt)

export const addReceiptBatch = (data: { ids: string[] }) =>
  post(`${receipts}/addReceiptBatch`, data)

export const delSelfReceiptOrder = (rows: { id: string }[]) =>
  post(`${receipts}/deleteReceiptData`, rows)

export const cancelInfo = (query: { poundId: string }) => getData(`${receipts}/cancelInfo`, query)

export const getCarDriverList = (query: Partial<Deliverer>) =>
  getData<Deliverer[]>(`${receipts}/getCarDriverList`, query)

export const deleteData = (entry: Deliverer) => post(`${receipts}/deleteData`, entry)

export const getNewTodayQuotation = (query: { quotationTimeStr: string; type: ReceiptKind }) =>
  getData<ReceiptQuotation[]>('/bizpc/todayQuotation/getNewTodayQuotation', query)

export const storageFacilities = (query: { ylRegisterType: ReceiptKind }) =>
  getData<StorageFacility[]>('/bizpc/storageFacilities/getList', query)
