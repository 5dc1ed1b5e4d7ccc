import type { ClientInfo, SocialStore } from '@/api/socialStoreApi'
import type { OrderHeader, SocialSource, StoreBlock } from '@/api/socialSourceOrderApi'

/** The store's part of a collection order, from wherever the store is known. */

export const emptyBlock = (carNumber = ''): StoreBlock => ({
  carNumber,
  companyId: '',
  companyName: '',
  latitude: '',
  longitude: '',
  province: '',
  city: '',
  district: '',
  address: '',
  contact: '',
  contactPhone: '',
  phoneId: '',
  licenseNumber: '',
  businessImgUrl: '',
  handleBy: '',
})

export const blockOfStore = (store: SocialStore): StoreBlock => ({
  ...emptyBlock(),
  companyId: store.userId,
  companyName: store.companyName,
  latitude: store.latitude,
  longitude: store.longitude,
  province: store.province,
  city: store.city,
  district: store.district,
  address: store.businessAddress,
  contact: store.nickName,
  contactPhone: store.phonenumber,
  licenseNumber: store.licenseNumber,
  businessImgUrl: store.gatePhoto,
  handleBy: store.nickName,
})

export const blockOfClient = (client: ClientInfo): StoreBlock => ({
  ...emptyBlock(),
  companyId: client.id,
  companyName: client.clientName,
  latitude: client.lat,
  longitude: client.lng,
  province: client.province,
  city: client.city,
  district: client.county,
  address: client.address,
  contact: client.pointOfContact,
  contactPhone: client.tel,
  licenseNumber: client.socialCreditCode,
  handleBy: client.operator,
})

export const blockOfOrder = (order: SocialSource): StoreBlock => ({
  ...emptyBlock(),
  companyId: order.tripartiteId,
  companyName: order.tripartiteName,
  address: order.tripartiteAddress,
  contact: order.tripartiteContact,
  contactPhone: order.tripartiteContactPhone,
  licenseNumber: order.licenseNumber,
  handleBy: order.handleBy,
  id: order.accountId,
})

export const emptyHeader = (): OrderHeader => ({
  hsCompanyId: '',
  hsCompanyName: '',
  hsAddress: '',
  hsLongitude: '',
  hsLatitude: '',
  pointId: '',
  pointName: '',
  pointAddress: '',
  pointLongitude: '',
  pointLatitude: '',
  waiterFrontImgUrl: '',
  waiterQueenImgUrl: '',
})

export const headerOfOrder = (order: SocialSource): OrderHeader => ({
  ...emptyHeader(),
  ...(order.cellRegisterType && { cellRegisterType: order.cellRegisterType }),
  waiterFrontImgUrl: order.waiterFrontImgUrl ?? '',
  waiterQueenImgUrl: order.waiterQueenImgUrl ?? '',
  id: order.id,
})
