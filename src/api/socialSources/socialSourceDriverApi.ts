import type { BankCard } from '@/api/authApi'
import {
  create,
  decide,
  getData,
  getRows,
  type ListReply,
  type Params,
  post,
  put,
  serverRequest,
  writeByGet,
} from '@/api/request'
import {
  getInfoByPoundId,
  type ServedTicket,
  type TicketDecision,
} from '@/api/stockFlow/poundListApi'
import type { ServedSettlementRow, SettlementStatus } from '@/api/stockFlow/stockIncomePaymentApi'
import type { Served, ServedRow } from '@/utils/serverData'

export type YesNo = '' | 'Y' | 'N'

export interface CarDepartInfo {
  carNumber: string
  kilometre: number
  /** The accompanying person; collectors only. */
  patcher?: string
  certificate: YesNo
  safetyDevice: YesNo
  safetySystem: YesNo
  turnOffDevice: YesNo
  certificateRemark: string
  safetyDeviceRemark: string
  safetySystemRemark: string
  turnOffDeviceRemark: string
  /** True when no item is "N"; read back as the text "true" or "false". */
  status: boolean | string
}

export interface CarDepartLog {
  id: string
  createTime: string
  status: boolean | string
  carNumber: string
  createByName: string
}

export interface WarehouseBinding {
  /** 0 while store orders still await the store's confirmation. */
  changeWareHouse?: number | string | null
  wareHouseList?: { id: string; name?: string | null; selected?: number | string | null }[] | null
}

export interface LabelReprint {
  wasteName: string
  typeName: string
  wasteCode: string
  pattern: string
  mainComponents: string
  harmfulComponents: string
  emergencyMeasure: string
  qrCode: string
  /** Hazard names joined by commas. */
  features?: string
  figureCode: string
  companyName: string
  contacts: string
  contactPhone: string
  generateTime: string
  weight: number | string
  remark: string
}

export interface DayFigures {
  datetime: string
  orderCount: number
  orderWeight: number
  totalMoney: number
}

export interface CollectionStatistics {
  totalWeight: number
  totalMoney: number
  list: DayFigures[]
}

export interface MileageStatistics {
  totalMileage: number
  list: { datetime: string; mileage: number }[]
}

export interface TodayQuotation {
  areaCode: string
  type: string
  variety: string
  noTaxPrice: number
  remark?: string
  createTime: string
  varietyList?: { ampereNum: number; amperePrice: number; numberPrice: number }[]
}

export interface District {
  areaName: string
  areaCode: string
  list?: District[]
}

export const carDepartInfo = (record: CarDepartInfo) => create('/biz/carDepartInfo', record)

/** No data when the plate has no departure check. */
export const getCarDepartInfo = (query: { carNumber: string }) =>
  getData<{ status: string | boolean } | null>('/biz/carDepartInfo/getDepart', query)

export const getCarDepartLog = (params: Params) =>
  getRows<ServedRow<CarDepartLog>>('/biz/carDepartInfo/list', params)

export const getCarDepartLogDetails = ({ id }: { id: string }) =>
  getData<Served<CarDepartInfo & CarDepartLog>>(`/biz/carDepartInfo/${encodeURIComponent(id)}`)

export const getCarDriver = () =>
  getData<{ driver: string; carNum: string }>('/biz/carDriver/societyGetPresentInfo')

export const getCarKilometre = (query: { carNumber: string }) =>
  getData<number>('/biz/carDepartInfo/getCarKilometre', query)

export const getPatcherList = (params: Params) =>
  getRows<Served<{ driver: string }>>('/biz/driverInfo/getAccompanyingCar', params)

export const getBusinessStatistics = () =>
  getData<{ orderCount: number; orderWeight: number; totalMoney: number }>(
    '/biz/socialSource/getBusinessStatistics',
  )

export const getHarvestStatistics = (params: Params) =>
  getData<Served<CollectionStatistics>>('/biz/socialSource/getHarvestStatistics', params)

export const getDeliveryStatistics = (params: Params) =>
  getData<Served<CollectionStatistics>>('/biz/socialSource/getDeliveryStatistics', params)

export const getMileageStatistics = (params: Params) =>
  getData<Served<MileageStatistics>>('/biz/carDepartInfo/getMileageStatistics', params)

export const getLabelReprint = (query: { payNo: string }) =>
  getData<LabelReprint>('/biz/socialSource/getLabelReprint', query)

/** The numbers of the lines that have arrived at the warehouse. */
export const postApplyDeliver = (payNos: string[]) =>
  post<{ redirectAppUrl?: string }>('/biz/socialSource/applyDeliver', payNos)

export const getPoundList = (params: Params) =>
  getRows<ServedTicket>('/biz/poundList/getPoundList', params)

export const getPoundDetails = ({ poundId }: { poundId: string }) => getInfoByPoundId(poundId)

export const postPound = (decision: TicketDecision) => decide('/biz/poundList/approve', decision)

export const getpoundListSum = (params: Params) => getData('/biz/poundList/getSum', params)

export const getListBySalesman = (params: Params) =>
  serverRequest<ListReply<ServedSettlementRow> & { totalWeight?: number }>({
    url: '/biz/stockIncomePayment/getListBySalesmanMain',
    params,
  })

export { getInfoByPoundId as getPaymentDetails } from '@/api/stockFlow/stockIncomePaymentApi'

export const postSettlement = (body: {
  poundIds: string[]
  status: SettlementStatus
  signature: string
  remark: string
}) => decide('/biz/stockIncomePayment/approveByPoundId', body)

export const getStockIncomeConfirmSum = (params: Params) =>
  getData('/biz/stockIncomePayment/getSum', params)

export const getNewTodayQuotation = (params: Params) =>
  getData<Served<TodayQuotation>[]>('/biz/todayQuotation/getNewTodayQuotation', params)

export const getDistrictList = () => getData<District[]>('/system/area/getDistrictList')

export const getQueryWareHousen = () =>
  getData<WarehouseBinding>('/system/socialSourceRole/queryWareHouse')

export const updateBinding = (query: { wareHouseId: string }) =>
  writeByGet('/system/socialSourceRole/updateBinding', query)

export const putUserInfo = (card: BankCard) => put('/system/user', card)
