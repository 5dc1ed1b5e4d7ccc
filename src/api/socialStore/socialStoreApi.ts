import {
  create,
  decide,
  getData,
  getRows,
  type ListReply,
  type Params,
  post,
  serverRequest,
} from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

export type StoreKind = 'DC' | 'FY' | 'FYDC'

export interface StoreOil {
  oilId: string
  oilIemi: string
  iccid: string
  oilSn: string
  oilCapacity: string
  oilCapacityLabel: string
  oilHight: string | number
  oilQuantityType: string
  oilQuantityTypeLabel: string
  agent: string
  agentLabel: string
  status: string
  statusLabel: string
  oilPositionList: { id?: string; position: string }[]
  remark: string
}

export interface SocialStore {
  unitCode: string
  userId: string
  companyName: string
  /** "YYZZ" with a business licence, "SFZ" without. */
  cardType: 'YYZZ' | 'SFZ'
  licenseNumber: string
  legalCard: string
  nickName: string
  phonenumber: string
  province: string
  city: string
  district: string
  businessAddress: string
  longitude: string | number
  latitude: string | number
  gatePhoto: string
  socialType: string
  accountType: StoreKind
  /** One or more, joined by commas, as `wasteRelationId`. */
  wasteCode: string
  wasteRelationId: string
  oilList: StoreOil[]
  wasteRelationList?: { id: string; wasteCode: string }[]
  /** Whether the user may delete it, and edit it. */
  isDel?: boolean
  isPower?: boolean
  intelligentOilNum?: number
}

export type ServedStore = Served<SocialStore, 'unitCode' | 'userId'>

interface WasteCompanyRelation {
  id: string
  wasteCode: string
  typeName: string
  wasteName: string
  /** 0: a contract is signed for this code. */
  isContract: Id | null
}

export type ServedRelation = Served<WasteCompanyRelation, 'id'>

export interface FlowApprover {
  id: string
  title: string
  sourceName: string
  sourceCause: string
  createTime: string
  approverStatus: 'DSP' | 'YTG' | 'YBH'
  approver?: string
  approverTime?: string
  approverFollow?: string
  storeVo: Partial<SocialStore> & { wasteName?: string }
}

export interface ShopOil {
  oilId: string
  oilSn: string
  /** 100 is full. */
  capacityPercentage: number
  heartTime: string
}

export interface ShopRecycle {
  recycleTime: string
  total: number
  unitPrice: number
}

export interface ClientInfo {
  id: string
  clientName: string
  lat: string | number
  lng: string | number
  province: string
  city: string
  county: string
  address: string
  pointOfContact: string
  tel: string
  socialCreditCode: string
  operator: string
}

export interface StoreListReply extends ListReply<ServedStore> {
  /** Drums of all stores that match. */
  oilTotal?: number | null
}

export const getStoreInfoList = (params: Params) =>
  serverRequest<StoreListReply>({ url: '/system/socialStore/getStoreList', params })

export const getStoreInfo = (query: { unitCode: string }) =>
  getData<ServedStore>('/system/socialStore/getStoreInfo', query)

export const getStoreInfoNew = (query: { unitCode: string }) =>
  getData<ServedStore>('/system/socialStore/getStoreInfoNew', query)

export const addStoreInfo = (store: Partial<SocialStore>) =>
  create<{ qrCode?: string }>('/system/socialStore/gather', store)

export const editStoreInfo = (store: Partial<SocialStore>) =>
  post('/system/socialStore/updateStore', store)

export const delStoreInfo = (body: { userId: string; delCause: string }) =>
  post('/system/socialStore/delStore', body)

export const getStoreCompany = (params: Params) =>
  getRows<Served<{ companyName: string }>>('/system/socialStore/getQueryList', params)

export const getStoreContentList = (params: Params) =>
  getRows<Served<{ nickName: string }>>('/system/socialStore/getQueryNickNameList', params)

export const getShopOilList = (params: Params) =>
  getRows<Served<ShopOil>>('/biz/storeOil/getShopOilList', params)

export const getShopRecycleList = (params: Params) =>
  getRows<Served<ShopRecycle>>('/biz/storeOil/getShopRecycleList', params)

export const getPageWasteCodeInfo = (params?: Params) =>
  getRows<ServedRelation>('/biz/wasteCompanyRelation/getPageWasteCodeInfo', params)

export const getClientInfoList = (params: Params) =>
  serverRequest<{ code: number; data?: Served<ClientInfo>[] | null; total?: number | null }>({
    url: '/crmApp/clientInfo/getList',
    params,
  })

export const getFlowApproverList = (params: Params) =>
  getRows<Served<FlowApprover, 'id'>>('/system/flowApprover/list', params)

export const getFlowApproverDetails = ({ id }: { id: string }) =>
  getData<Served<FlowApprover>>(`/system/flowApprover/${encodeURIComponent(id)}`)

export const postFlowApprover = (body: {
  id: string
  approverStatus: 'YTG' | 'YBH'
  approverFollow: string
}) => decide('/system/flowApprover/approve', body)
