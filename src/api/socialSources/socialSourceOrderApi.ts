import { getData, type ListReply, type Params, post, serverRequest } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** The kinds of collected waste: batteries, engine oil, mixed hazardous waste. */
export type WasteKind = 'DC' | 'FY' | 'ZHWF'

/** The state of an order, and of a line of it. */
export type OrderStatus = '' | 'DQR' | 'YQR' | 'DRK' | 'DCGQR' | 'DHSQR' | 'YRK' | 'YTD' | 'YTH'

/** A row of a battery variety: from the catalogue ("ST") or typed by the driver ("QT"). */
export interface VarietyRow {
  variety: string
  type: 'ST' | 'QT'
  ampereNum: number | string
  weight: number | string
  number: number | string
  price: number | string
  totalAmpereNum?: number | string
  totalPrice: number | string
  totalWeight: number | string
}

export interface CollectionOrderLine {
  ylRegisterType: WasteKind
  wasteSource: 'WLWF' | 'ZCWF'
  wasteId: string
  payStatus: number
  /** Tonnes. */
  weight: number | string
  wastePrice: number | string
  totalMoney: number | string
  cellType?: string
  variety?: string
  cellVarietyType?: '' | 'GJ' | 'GS' | 'AS'
  quantity?: number | string
  /** Kilograms, as typed. */
  gJweight?: number | string
  totalAmpereNum?: number | string
  varietyList?: VarietyRow[]
  subtype?: string
  wasteCode?: string
  wasteName?: string
  payNo?: string
  packQuantity?: number | string
  wasteType?: string
  wasteAliasName?: string
}

export interface StoreBlock {
  carNumber: string
  companyId: string
  companyName: string
  latitude: string | number
  longitude: string | number
  province: string
  city: string
  district: string
  address: string
  contact: string
  contactPhone: string
  phoneId: string
  licenseNumber: string
  businessImgUrl: string
  handleBy: string
  id?: string
}

export interface OrderHeader {
  cellRegisterType?: 'APZ' | 'YKJ'
  hsCompanyId: string
  hsCompanyName: string
  hsAddress: string
  hsLongitude: string
  hsLatitude: string
  pointId: string
  pointName: string
  pointAddress: string
  pointLongitude: string
  pointLatitude: string
  waiterFrontImgUrl: string
  waiterQueenImgUrl: string
  id?: string
}

export interface OrderPayload {
  wasteCode?: string
  wasteRelationId?: string
  sysAccount: StoreBlock
  wmsSocialSource: OrderHeader
  generationOrders: CollectionOrderLine[]
}

/** A stored order. */
export interface SocialSource {
  id: string
  accountId: string
  status: OrderStatus
  generationCode: string
  generationId: string
  createTime: string
  cfAckTime?: string
  applyDeliverTime?: string
  receiptTime?: string
  refuseTime?: string
  refuseReason?: string
  ackQrCode: string
  totalMoney: number | string
  cellRegisterType?: 'APZ' | 'YKJ'
  tripartiteId: string
  tripartiteName: string
  tripartiteAddress: string
  tripartiteContact: string
  tripartiteContactPhone: string
  licenseNumber: string
  handleBy: string
  waiterFrontImgUrl: string
  waiterQueenImgUrl: string
  hsCompanyName: string
  hsAddress: string
  hsContacts: string
  hsContactPhone: string
  hsLicenseCode?: string
  ysCompanyName: string
  ysAddress: string
  roadTransportLicenseNumber?: string
  carNum: string
  driver: string
  driverPhone: string
  patcher: string
  generationOrderVoList: CollectionOrderLine[]
}

/** An order line with its order's data, as the list returns it. */
export interface OrderLine {
  id: string
  payNo: string
  ylRegisterType: WasteKind
  generationCode: string
  generationId: string
  sourceStatus: OrderStatus
  tripartiteName: string
  hsCompanyName: string
  companyName: string
  tripartiteAddress: string
  latitude: number | string
  longitude: number | string
  wasteName: string
  wasteCode: string
  wasteType: string
  weight: number | string
  totalMoney: number | string
  crateTime?: string
}

export type ServedOrder = Served<SocialSource, 'id'>
export type ServedOrderLine = Served<OrderLine, 'id' | 'payNo'>

export interface OrderListReply extends ListReply<ServedOrderLine> {
  totalWeight?: number | string | null
}

export const getOrderList = (params: Params) =>
  serverRequest<OrderListReply>({ url: '/biz/socialSource/list', params })

export const getOrderDetails = (query: { id: string }) =>
  getData<ServedOrder>('/biz/socialSource/cfGetInfo', query)

export const getOrderStatus = (query: { id: string }) =>
  getData<Served<{ status: OrderStatus }>>('/biz/socialSource/getOrderStatus', query)

export const postOrderEdit = (order: OrderPayload) => post('/biz/socialSource/edit', order)
