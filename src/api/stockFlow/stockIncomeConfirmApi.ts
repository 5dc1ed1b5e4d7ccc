import { decide, getData, getRows, type Params } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { ProcessRecord } from './poundListApi'

/** "WTS" not pushed, "SPZ" pushed, "DQR" approved once, "YQR" confirmed, "YBH" rejected, "YCH" withdrawn. */
export type StockOrderStatus = 'WTS' | 'SPZ' | 'DQR' | 'YQR' | 'YBH' | 'YCH'

interface StockOrderVariety {
  specs: string
  createTime: string
  /** Tonnes. */
  weight: number
  taxUnitPrice?: number
  taxPostFee?: number
  remark?: string
}

/** A warehouse inbound (`operationType` 0) or outbound (1) order. */
export interface StockOrder {
  poundId: string
  operationType: 0 | 1
  status: StockOrderStatus
  title: string
  submitter?: string
  submitDate?: string
  /** Inbound: the supplier. Outbound: the collecting unit. */
  companyName: string
  /** Inbound: the collecting unit. Outbound: the supplier. */
  receiveName: string
  wasteName: string
  platNum: string
  userName: string
  cardId: string
  phoneId: string
  weight?: number
  taxUnitPrice?: number
  taxPostFee?: number
  receiptTime: string
  weighTime: string
  childList?: StockOrderVariety[]
  processRecordVoList?: ProcessRecord[]
}

export type ServedStockOrder = Served<StockOrder, 'poundId'>

/** An earlier application to which a rejection returns: weigh ticket, settlement, receipt. */
export type ReturnNode = 'BD' | 'JSD' | 'RKD'

export interface StockOrderDecision {
  poundIds: string[]
  status: StockOrderStatus
  /** The acting role. */
  staff: string
  approvalOpinion: string
  nodeReturn: ReturnNode | '' | []
}

export const getStockIncomeConfirm = (params: Params) =>
  getRows<ServedStockOrder>('/biz/stockIncomeConfirm/list', params)

export const getInfoByPoundId = (query: { poundId: string }) =>
  getData<ServedStockOrder>('/biz/stockIncomeConfirm/getInfoByPoundId', query)

export const addStockIncomeConfirm = (decision: StockOrderDecision) =>
  decide('/bizpc/stockIncomeConfirm/approve', decision)
