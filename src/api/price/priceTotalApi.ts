import { decide, getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { PriceDataList, TerminalPriceEntry } from './publishPriceApi'
import type { SocialSourceTerminalQuotation } from './terminalQuotationApi'
import type { TodayQuotation } from './todayQuotationApi'

/** A bundle of prices under approval: a terminal set, a warehousing set or a publication. */
export type PriceTotal = Served<
  {
    id: Id
    /** "WTS" submitted, "SPZ" in approval, "YQR" confirmed, "YBH" rejected, "YCH" withdrawn. */
    status: string
    /** The due step: "DLDSP", "DZJLSP" or "DDSZSP". */
    childStatus: string
    createName: string
    createTime: string
    submitDate: string
    /** Voucher URLs joined by ",". */
    attachment: string
    terminalQuotationList: SocialSourceTerminalQuotation[]
    todayQuotationList: TodayQuotation[]
    /** These three belong to a publication. */
    terminalPriceList: TerminalPriceEntry[]
    todayPriceList: TodayQuotation[]
    priceDataList: PriceDataList
    processRecordVoList: {
      createName: string
      roleName: string
      status: string
      createTime: string
      remark: string
    }[]
  },
  'id'
>

export interface PriceDecision {
  ids: Id[]
  /** "YQR" pass, "YBH" reject, "YCH" withdraw. */
  status: string
  /** The acting role. */
  staff: string
  remark: string
}

/** `priceType` is "ZDBJ" for terminal sets, "RKJ" for warehousing sets and empty for publications. */
export const getPriceTotalList = (query: Params) =>
  getRows<PriceTotal>('/biz/priceTotal/list', query)

export const getPriceTotalInfo = (id: Id) =>
  getData<PriceTotal>(`/biz/priceTotal/${encodeURIComponent(id)}`)

export const postFlowApprover = (decision: PriceDecision) =>
  decide('/bizpc/priceTotal/approve', decision)
