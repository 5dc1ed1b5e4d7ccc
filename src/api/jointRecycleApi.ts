import { getData, post } from './request'

/** A kind of waste that the joint recycling scheme trades. */
export interface JointWaste {
  wasteId: string
  wasteName: string
  /** Shown in place of the name when there is one. */
  wasteAliasName?: string
  wastePicture?: string
}

/** What a warehouse pays for a product, in yuan per kilogram. */
export interface PriceRow {
  wasteProdDetailId: string
  wasteSpecsId: string
  wasteSpecsName: string
  wasteSpecsAliasName?: string
  wasteSpecsPicture?: string
  price: number | string
}

export interface PricedWarehouse {
  wareId: string
  wareName: string
  productList?: PriceRow[]
}

export interface WastePrices {
  wasteVo: JointWaste
  warehouseList?: PricedWarehouse[]
}

export const getRecyclePage = () =>
  getData<{ pageVoList?: WastePrices[] }>('/biz/joint/getRecyclePage')

/** The joint recycling scheme on the server. */
export const tenantCode = 'qorbel'

export interface RecyclerRegistration {
  name: string
  phoneId: string
  plateNum: string
  plateType: string
  wareHouseIds: string[]
  wasteIds: string[]
  cityCode: string
  cityName: string
  address: string
  platePhoto: string
  avatar: string
  tenantCode: string
}

export const jointRegister = (record: RecyclerRegistration) => post('/biz/joint/register', record)

export const getJointWasteList = () =>
  getData<JointWaste[]>('/biz/joint/getWasteList', { tenantCode })

export const getJointWareList = () =>
  getData<{ wareHouseId: string; name: string }[]>('/biz/joint/getWareList', { tenantCode })
