import { getRows, type Params, put } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** A delivered batch with the producer's weight and the receiving plant's weight. */
export type WeightList = Served<
  {
    id: string
    /** "DFQ" waits for the plant to send it, "YFQ" for the producer to confirm it, "YTY" is agreed. */
    status: 'DFQ' | 'YFQ' | 'YTY'
    cfFigureCode: string
    wasteName: string
    wasteType: string
    cfDeliveryWeight?: number
    hsReceiptWeight?: number
    hsCompanyName: string
    trackingCompanyName: string
    deliveryTime: string
    remark?: string
  },
  'id'
>

const tickets = '/biz/waste/weightList'

export const getWeightListHsGetList = (query: Params) =>
  getRows<WeightList>(`${tickets}/hsGetList`, query)

export const putWeightListHsEdit = (rows: { id: string; remark: string }[]) =>
  put(`${tickets}/hsEdit`, rows)

export const getWeightListCfGetList = (query: Params) =>
  getRows<WeightList>(`${tickets}/cfGetList`, query)

export const putWeightListCfEdit = (rows: { id: string; remark?: string }[]) =>
  put(`${tickets}/cfEdit`, rows)
