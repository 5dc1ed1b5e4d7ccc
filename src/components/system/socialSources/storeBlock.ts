import type { OrderHeader, ServedOrder, StoreBlock } from '@/api/socialSources/socialSourceOrderApi'
import type { ClientInfo, ServedStore } from '@/api/socialStore/socialStoreApi'
import { fillForm, type Served } from '@/utils/serverData'

/** Builds the store's part of a collection order from a store, a customer or a stored order. */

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

export const blockOfStore = (store: ServedStore): StoreBlock =>
  fillForm(emptyBlock(), {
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

export const blockOfClient = (client: Served<ClientInfo>): StoreBlock =>
  fillForm(emptyBlock(), {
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

export const blockOfOrder = (order: ServedOrder): StoreBlock =>
  fillForm(
    { ...emptyBlock(), id: '' },
    {
      companyId: order.tripartiteId,
      companyName: order.tripartiteName,
      address: order.tripartiteAddress,
      contact: order.tripartiteContact,
      contactPhone: order.tripartiteContactPhone,
      licenseNumber: order.licenseNumber,
      handleBy: order.handleBy,
      id: order.accountId,
    },
  )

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

export const headerOfOrder = (order: ServedOrder): OrderHeader => ({
  ...emptyHeader(),
  ...(order.cellRegisterType && { cellRegisterType: order.cellRegisterType }),
  waiterFrontImgUrl: order.waiterFrontImgUrl ?? '',
  waiterQueenImgUrl: order.waiterQueenImgUrl ?? '',
  id: order.id,
})
