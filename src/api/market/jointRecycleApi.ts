import { create, getData, getRows, post } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** A kind of waste that the joint recycling scheme trades. */
export type JointWaste = Served<
  {
    wasteId: string
    wasteName: string
    /** Shown in place of the name when there is one. */
    wasteAliasName?: string
    wastePicture?: string
  },
  'wasteId'
>

/** What a warehouse pays for a product, in yuan per kilogram. */
export type PriceRow = Served<
  {
    wasteProdDetailId: string
    wasteSpecsId: string
    wasteSpecsName: string
    wasteSpecsAliasName?: string
    wasteSpecsPicture?: string
    price: number | string
  },
  'wasteProdDetailId'
>

interface PricedWarehouse {
  wareId: string
  wareName?: string | null
  productList?: PriceRow[] | null
}

export interface WastePrices {
  wasteVo?: JointWaste | null
  warehouseList?: PricedWarehouse[] | null
}

export const getRecyclePage = () =>
  getData<{ pageVoList?: WastePrices[] | null } | null>('/biz/joint/getRecyclePage')

/** Identifies the joint recycling scheme on the server. */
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

export const jointRegister = (record: RecyclerRegistration) => create('/biz/joint/register', record)

export const getJointWasteList = () =>
  getData<JointWaste[]>('/biz/joint/getWasteList', { tenantCode })

export const getJointWareList = () =>
  getData<{ wareHouseId: string; name?: string | null }[]>('/biz/joint/getWareList', { tenantCode })

/** The warehouse of the account. */
export const getJointWareHouse = () =>
  getData<{ wareId: string; wareName?: string | null } | null>('/biz/joint/getWareHouse')

/** A warehouse's prices for one kind of waste, with product names and pictures. */
export type PriceSheet = JointWaste & { productList?: PriceRow[] | null }

export const getJointWareProduct = (warehouseId: string) =>
  getData<PriceSheet[]>('/bizpc/joint/getWareProduct', { warehouseId })

export const editWareProduct = (sheets: readonly PriceSheet[]) =>
  post('/bizpc/joint/editWareProduct', sheets)

/** A product of a delivery, in kilograms and yuan; a weight that was not entered is "". */
export type ProdOrderLine = Served<
  {
    productName: string
    /** The `wasteProdDetailId` of its price row. */
    productKey: string
    wasteSpecsId?: string
    grossWeight: number | string
    /** The weight that the warehouse deducts. */
    tareWeight: number | string
    netWeight: number | string
    price: number | string
    totalPrice?: number
    fee?: number | string
  },
  'productKey'
>

/** 1 created, 2 weighed by the warehouse, 3 confirmed by the recycler, 4 withdrawn. */
type ProdOrderStatus = 1 | 2 | 3 | 4

/** A recycler's delivery to a warehouse. */
export type ProdOrder = Served<
  {
    orderId: string
    id?: string
    orderCode?: string
    wasteId: string
    wasteName: string
    wareId: string
    wareName: string
    status: ProdOrderStatus
    /** Photos of the weigh tickets. */
    poundReceiptList: { name: string; position: string }[]
    totalWeight?: number | string
    totalFee?: number | string
    /** The recycler. */
    createName?: string
    createTime?: string
  },
  'orderId'
> & { detailList?: ProdOrderLine[] | null }

export const getProdOrderList = (query: {
  pageNum: number
  pageSize: number
  status: number
  wasteId: string
}) => getRows<ProdOrder>('/biz/prodOrder/list', query)

export const getProdOrderDetails = (id: string) =>
  getData<ProdOrder>(`/biz/prodOrder/${encodeURIComponent(id)}`)

export const postProdOrder = (order: ProdOrder) => create('/biz/prodOrder/addOrder', order)

export const postEditOrder = (order: ProdOrder) => post('/biz/prodOrder/editOrder', order)

export const updateOrderStatus = (order: ProdOrder) => post('/biz/prodOrder/updateStatus', order)
