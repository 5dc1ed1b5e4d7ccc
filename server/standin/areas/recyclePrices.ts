/*
 * Serves the marketplace's wastes, warehouses and prices, and lets a recycling keeper publish
 * prices for one warehouse. The handlers share the `jointWastes` and `recyclePrices` tables, so a
 * price written by the keeper or through the desk shows up in the next read. Price rows are joined
 * to wastes and warehouses by `wasteId` and `wareId`. The keeper's routes work only on
 * `ownJointWarehouse`, while the desk route can set the price of another warehouse's row.
 */
import type { JointWaste, PriceRow, PriceSheet } from '../../../src/api/market/jointRecycleApi'
import { Role } from '../../../src/utils/roles'
import { forbid } from '../core/access'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, pick, refuse } from '../core/engine'
import {
  checkMarketplace,
  checkTenant,
  isJointStaff,
  jointWarehouses,
  jointWastes,
  ownJointWarehouse,
  recyclePrices,
} from '../records/recyclePrices'

/**
 * `wareId` can come straight from a query and is compared strictly, so a value of another type
 * matches no row.
 */
const pricesOf = (wareId: unknown, wasteId: string) =>
  recyclePrices.rows.filter((row) => row.wasteId === wasteId && row.wareId === wareId)

/**
 * The position makes the code: the second city has index 1 and gets 450200. Reordering the names
 * would change their codes.
 */
const cities = ['南宁市', '柳州市', '桂林市', '梧州市', '北海市'].map((areaName, at) => ({
  provinceCode: '450000',
  areaName,
  areaCode: `450${at + 1}00`,
}))

export default function recyclePriceArea(api: Api, desk: Desk): void {
  api.get('/biz/joint/getRecyclePage', ({ user }) => {
    checkMarketplace(user)
    // `kind` is the waste's position: the first waste lists up to three warehouses, the later ones
    // up to two.
    const pageVoList = jointWastes.rows.map((wasteVo, kind) => ({
      wasteVo,
      warehouseList: jointWarehouses.slice(0, kind ? 2 : 3).map((warehouse) => ({
        ...warehouse,
        // A product without a price is not offered.
        productList: pricesOf(warehouse.wareId, wasteVo.wasteId).filter(
          ({ price }) => price !== '',
        ),
      })),
    }))
    return { pageVoList }
  })

  // The registration form needs these before there is an account.
  const open = { isOpen: true }
  api.get(
    '/biz/joint/getWasteList',
    ({ query }) => {
      checkTenant(query)
      return jointWastes.rows
    },
    open,
  )
  api.get(
    '/biz/joint/getWareList',
    ({ query }) => {
      checkTenant(query)
      return jointWarehouses.map(({ wareId, wareName }) => ({
        wareHouseId: wareId,
        name: wareName,
      }))
    },
    open,
  )
  api.get(
    '/system/area/getCityList',
    ({ query }) => filter(cities, query, { provinceCode: 'is' }),
    open,
  )

  api.get('/biz/joint/getWareHouse', ({ user }) => {
    checkMarketplace(user)
    return isJointStaff(user) ? ownJointWarehouse : undefined
  })
  api.get('/bizpc/joint/getWareProduct', ({ query, user }) => {
    if (!isJointStaff(user) || query['warehouseId'] !== ownJointWarehouse.wareId) forbid()
    return jointWastes.rows.flatMap((waste) => {
      const productList = pricesOf(query['warehouseId'], waste.wasteId)
      // Wastes with no price row are left out. Rows with an empty price stay in, unlike in
      // `getRecyclePage`, so the keeper can still fill them in.
      return productList.length ? [{ ...waste, productList }] : []
    })
  })
  api.post('/bizpc/joint/editWareProduct', ({ body, user, role }) => {
    if (!isJointStaff(user) || role !== Role.recyclingKeeper) forbid()
    const sheets = body as unknown as PriceSheet[]
    if (!Array.isArray(sheets) || !sheets.length) refuse('报价数据不能为空')
    const products = sheets.flatMap((sheet) => sheet.productList ?? [])
    // All products are checked before the first write, so a bad price in the last sheet does not
    // leave the earlier sheets half published.
    for (const { price, wasteProdDetailId } of products) {
      // An empty price passes and takes the product off offer. 12, 12.5 and 12.50 pass as well;
      // 12.345, .5 and -1 are refused.
      if (!/^(\d+(\.\d{1,2})?)?$/.test(String(price ?? ''))) refuse('产品价格格式不正确')
      if (recyclePrices.get(wasteProdDetailId).wareId !== ownJointWarehouse.wareId) {
        refuse('只能发布本仓库的报价')
      }
    }
    for (const sheet of sheets) {
      // Only the alias and the picture are taken over; other fields sent with a sheet do not reach
      // the waste record.
      Object.assign(
        jointWastes.get(sheet.wasteId),
        pick<JointWaste, keyof JointWaste>(sheet, ['wasteAliasName', 'wastePicture']),
      )
    }
    for (const product of products) {
      Object.assign(
        recyclePrices.get(product.wasteProdDetailId),
        pick<PriceRow, keyof PriceRow>(product, [
          'wasteSpecsAliasName',
          'wasteSpecsPicture',
          'price',
        ]),
      )
    }
  })

  // Another warehouse publishes a price.
  desk.post('recycle-prices', (body) =>
    Object.assign(recyclePrices.get(body['id']), pick<PriceRow, 'price'>(body, ['price'])),
  )
}
