import { getData } from './request'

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
