import { getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { WarnStatics } from './crmContractApi'

export type PaymentWarning = Served<{
  contractId: Id
  customerName: string
  contacts: string
  contactsPhone: string
  billTime: string
  billWarningDay: number
  /** 0 normal, 1 warning, 2 overdue. */
  biiWarning: Id
}>

export const getContractBillCount = () =>
  getData<WarnStatics>('/crmApp/contract/getContractBillCount')

export const getOverduePaymentList = (params: Params) =>
  getRows<PaymentWarning>('/crmApp/contract/overduePaymentList', params)

export const getSalesmanList = (params: Params) =>
  getRows<Served<{ id: Id; salesmanName: string }>>('/crmApp/salesman/list', params)
