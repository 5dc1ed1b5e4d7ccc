import type { JointWaste, PriceRow, PriceSheet } from '../../../src/api/jointRecycleApi'
import type { Api } from '../api'
import type { Desk } from '../desk'
import { filter, pick, refuse, table, type Row } from '../engine'

const picture = (name: string) => `/static/images/demo/${name}.svg`

type Kind = [wasteName: string, alias: string, picture: string, products: [string, number][]]

const kinds: Kind[] = [
  [
    '废铅蓄电池',
    '废电瓶',
    'battery',
    [
      ['启动电池', 8.6],
      ['动力电池', 9.2],
      ['储能电池', 8.9],
      ['散装极板', 7.4],
    ],
  ],
  [
    '废矿物油',
    '',
    'oil',
    [
      ['废机油', 3.1],
      ['废液压油', 2.8],
    ],
  ],
  [
    '废轮胎',
    '',
    'tyre',
    [
      ['小车胎', 0.9],
      ['货车胎', 1.2],
    ],
  ],
  [
    '废铜',
    '',
    'copper',
    [
      ['光亮铜线', 61.5],
      ['黄杂铜', 42],
    ],
  ],
  [
    '废铝',
    '',
    'aluminium',
    [
      ['铝合金轮毂', 15.8],
      ['熟铝', 14.2],
    ],
  ],
  ['废塑料', '', 'plastic', [['保险杠 PP', 3.6]]],
]

/** The recycling warehouses, and which of them buys nothing of a kind yet. */
export const jointWarehouses = [
  { wareId: '5101', wareName: '城东再生仓' },
  { wareId: '5102', wareName: '滨江再生仓' },
  { wareId: '5103', wareName: '高新区再生仓' },
]

/** All recycling staff works at the first of them. */
export const ownJointWarehouse = jointWarehouses[0]!

export const jointWastes = table<Row & JointWaste>(() =>
  kinds.map(([wasteName, wasteAliasName, name], at) => ({
    id: String(5201 + at),
    wasteId: String(5201 + at),
    wasteName,
    wasteAliasName,
    wastePicture: picture(name),
  })),
)

/** What each warehouse pays; the marketplace's price pages keep it. */
export const recyclePrices = table<Row & PriceRow & { wasteId: string; wareId: string }>(() =>
  kinds.flatMap(([, , name, products], kind) =>
    jointWarehouses.slice(0, kind ? 2 : 3).flatMap(({ wareId }, ware) =>
      products.slice(ware).map(([wasteSpecsName, price], at) => {
        const id = `${5301 + kind}${ware}${at + ware}`
        return {
          id,
          wasteProdDetailId: id,
          wasteId: String(5201 + kind),
          wareId,
          wasteSpecsId: `${5301 + kind}${at + ware}`,
          wasteSpecsName,
          wasteSpecsPicture: picture(name),
          price: Number((price * (1 - ware * 0.02)).toFixed(2)),
        }
      }),
    ),
  ),
)

const pricesOf = (wareId: unknown, wasteId: string) =>
  recyclePrices.rows.filter((row) => row.wasteId === wasteId && row.wareId === wareId)

const cities = ['南宁市', '柳州市', '桂林市', '梧州市', '北海市'].map((areaName, at) => ({
  provinceCode: '450000',
  areaName,
  areaCode: `450${at + 1}00`,
}))

export default function recyclePriceArea(api: Api, desk: Desk): void {
  api.get('/biz/joint/getRecyclePage', () => ({
    pageVoList: jointWastes.rows.map((wasteVo, kind) => ({
      wasteVo,
      warehouseList: jointWarehouses.slice(0, kind ? 2 : 3).map((warehouse) => ({
        ...warehouse,
        // What has no price is not bought.
        productList: pricesOf(warehouse.wareId, wasteVo.wasteId).filter(
          ({ price }) => price !== '',
        ),
      })),
    })),
  }))

  // For an application, before there is an account.
  const open = { isOpen: true }
  api.get('/biz/joint/getWasteList', () => jointWastes.rows, open)
  api.get(
    '/biz/joint/getWareList',
    () => jointWarehouses.map(({ wareId, wareName }) => ({ wareHouseId: wareId, name: wareName })),
    open,
  )
  api.get(
    '/system/area/getCityList',
    ({ query }) => filter(cities, query, { provinceCode: 'is' }),
    open,
  )

  api.get('/biz/joint/getWareHouse', ({ role }) =>
    role.startsWith('dfck') ? ownJointWarehouse : undefined,
  )
  api.get('/bizpc/joint/getWareProduct', ({ query }) =>
    jointWastes.rows.flatMap((waste) => {
      const productList = pricesOf(query['warehouseId'], waste.wasteId)
      return productList.length ? [{ ...waste, productList }] : []
    }),
  )
  api.post('/bizpc/joint/editWareProduct', ({ body, role }) => {
    if (role !== 'dfckgly') refuse('当前操作没有权限', 403)
    const sheets = body as unknown as PriceSheet[]
    if (!Array.isArray(sheets) || !sheets.length) refuse('报价数据不能为空')
    const products = sheets.flatMap((sheet) => sheet.productList)
    for (const { price, wasteProdDetailId } of products) {
      if (!(Number(price) >= 0)) refuse('产品价格格式不正确')
      if (recyclePrices.get(wasteProdDetailId).wareId !== ownJointWarehouse.wareId) {
        refuse('只能发布本仓库的报价')
      }
    }
    for (const sheet of sheets) {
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
