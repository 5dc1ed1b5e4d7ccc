import { decide, getData, getRows, type Params, post } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { ProcessRecord } from './poundListApi'

/** "WTS" not pushed, "DQR" pushed, "YQR" approved, "YBH" rejected. */
export type SettlementStatus = 'WTS' | 'DQR' | 'YQR' | 'YBH'

/** Typed prices are sent as strings. */
type Figure = number | string

/** Tonnes and yuan; in a settlement the sums of its rows. */
export interface SettlementFees {
  weight: Figure
  deductFee: Figure
  settleTaxFee: Figure
  addedTax: Figure
  additionalAddedTax: Figure
  individualTax: Figure
  payedFee: Figure
  actualPayedFee: Figure
}

export interface SettlementVariety extends SettlementFees {
  paymentId: string
  specs: string
  paymentDate: string
  weighTime: string
  /** Yuan per tonne. */
  originTaxPrice: Figure
  /** Per cent. */
  waterPercent?: Figure
  moveWaterPrice: Figure
  monthRevenue: Figure
  remark?: string
}

/** The payment to the supplier of a delivery. */
export interface Settlement extends SettlementFees {
  poundId: string
  title: string
  status: SettlementStatus
  submitter?: string
  submitDate?: string
  supplierName: string
  receiveName: string
  wasteName: string
  plateNum: string
  userName: string
  cardId: string
  phoneId: string
  weighTime: string
  receiptTime: string
  ackTime?: string
  rejectTime?: string
  remark?: string
  signature?: string
  childList?: SettlementVariety[]
  processRecordVoList?: ProcessRecord[]
}

/** A list row also carries the fields that a decision sends back. */
interface SettlementRow extends Omit<Settlement, 'childList'> {
  paymentId: string
  originTaxPrice: Figure
}

export type ServedSettlement = Served<Settlement, 'poundId'>
export type ServedSettlementRow = Served<SettlementRow, 'poundId'>

export interface SettlementDecision {
  status: SettlementStatus
  /** The acting role. */
  staff: string
  incomeConfirmIds: Served<{
    poundId?: string
    paymentId: string
    deductFee: Figure
    originTaxPrice: Figure
    remark?: string
  }>[]
  approvalOpinion: string
  signature?: string
}

interface NodeUser {
  nickName: string
  userName: string
}

/** The people responsible for the earlier applications to which a rejection may return. */
export interface FlowNodes {
  poundList?: NodeUser[]
  paymentList?: NodeUser[]
  confirmList?: NodeUser[]
}

export const getStockIncomePayment = (params: Params) =>
  getRows<ServedSettlementRow>('/biz/stockIncomePayment/list', params)

export const getInfoByPoundId = (query: { poundId: string }) =>
  getData<ServedSettlement>('/biz/stockIncomePayment/getInfoByPoundId', query)

export const addStockIncomePayment = (decision: SettlementDecision) =>
  decide('/bizpc/stockIncomePayment/approve', decision)

export const uploadVoucher = (body: { poundId: string[]; voucher: string }) =>
  post('/biz/stockIncomePayment/uploadVoucher', body)

export const getNodeInfo = () => getData<Served<FlowNodes>>('/bizpc/stockIncomeConfirm/getNodeInfo')
