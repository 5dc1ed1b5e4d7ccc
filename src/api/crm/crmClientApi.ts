import { create, getData, getRows, type Params, put } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

/** The fields that the customer form sends. */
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
  /** The password of another system: never shown or logged. */
  solidWastePwd: string
  theManagementPlan: string
}

type Code =
  | 'typesOfWasteProduced'
  | 'clientSourceType'
  | 'clientType'
  | 'clientLevel'
  | 'customerStarRating'
  | 'salesMethod'
  | 'theManagementPlan'

export type CrmClient = Served<Omit<ClientForm, Code> & Record<Code | 'id', Id>, 'id'>

export type CrmClientRow = CrmClient &
  Served<{
    wholeAddress: string
    /** Display text; sent only when the request carried a position. */
    distance: string
    createTime: string
    visitPlanTotal: number
    visitDate: string
  }>

export const getClientInfoList = (params: Params) =>
  getRows<CrmClientRow>('/crmApp/clientInfo/list', params)

export const getClientDetails = ({ id }: { id: Id }) =>
  getData<CrmClient>(`/crmApp/clientInfo/${encodeURIComponent(id)}`)

export const postClientInfo = (client: ClientForm) => create('/crmApp/clientInfo', client)

export const putClientInfo = (client: ClientForm & { id: Id }) => put('/crmApp/clientInfo', client)
