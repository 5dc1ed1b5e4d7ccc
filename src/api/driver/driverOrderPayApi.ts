import { type DataReply, getData, put, serverRequest } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { HaulOrder } from './socialSourceHaulApi'

export interface PayOrder {
  phoneId: string
  userName: string
  price: number | string
  payNo: number | string
  openId: '1'
  remark: '1'
}

export const getCompanyOrderInfo = (id: Id) =>
  getData<Served<HaulOrder>>(`/biz/socialSource/${encodeURIComponent(id)}`)

export const updateSocialSource = (order: Served<HaulOrder>) =>
  put('/biz/socialSource/updateSocialSource', order)

/**
 * Resolves with undefined when the reply is lost; the money may have gone out all the same. The same
 * order may be sent again: the host forwards it once.
 */
export const sendPayment = (order: PayOrder) =>
  serverRequest({
    url: '/biz/wmsPayOrder/payNow',
    method: 'post',
    kind: 'create',
    data: order,
    allowLostReply: true,
  })

/** 1 pending, 2 paid, 3 failed. Polled behind a loading mask, which a toast would close. */
export const getPayOrderStatus = (payNo: Id) =>
  serverRequest<DataReply<Id | null>>({
    url: '/biz/wmsPayOrder/getPayOrderStatus',
    params: { payNo },
    notices: 'none',
    timeout: 10000,
  })

export const getQueryAccount = (query: { phoneId: string }) =>
  getData<Served<{ userName: string }> | null>('/biz/account/queryAccount', query)
