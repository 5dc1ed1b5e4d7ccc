import { getData, getRows, post, put, type Params } from './request'

/** What the form of a customer writes. */
export interface ClientForm {
  clientName: string
  socialCreditCode: string
  salesmanId: string
  salesmanName: string
  businessScope: string
  pointOfContact: string
  tel: string
  landline: string
  province: string
  city: string
  county: string
  lat: string | number
  lng: string | number
  address: string
  typesOfWasteProduced: string
  clientSourceType: string
  clientType: string
  clientLevel: string
  customerStarRating: string
  comprehensiveEvaluation: string
  annualPurchaseFrequency: string
  salesPeriod: string
  salesMethod: string
  progress: string
  originalServiceProvider: string
  solidWasteAccount: string
  /** Of another system: never shown, never logged. */
  solidWastePwd: string
  theManagementPlan: string
}

/** Codes of dictionaries may come as numbers. */
export interface CrmClient extends ClientForm {
  id: string
}

export interface CrmClientRow extends Partial<CrmClient> {
  id: string
  wholeAddress?: string
  /** From the position that was asked with, as text. */
  distance?: string
  createTime?: string
  visitPlanTotal?: number
  visitDate?: string
}

export const getClientInfoList = (params: Params) =>
  getRows<CrmClientRow>('/crmApp/clientInfo/list', params)

export const getClientDetails = ({ id }: { id: string }) =>
  getData<CrmClient>(`/crmApp/clientInfo/${encodeURIComponent(id)}`)

export const postClientInfo = (client: ClientForm) => post('/crmApp/clientInfo', client)

export const putClientInfo = (client: CrmClient) => put('/crmApp/clientInfo', client)
