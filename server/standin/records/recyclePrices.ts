/*
 * Seeds the wastes of the recycling marketplace with their published prices, and holds the checks
 * that tell marketplace accounts from others. One list, kinds, feeds both tables: a waste's
 * position there gives its id, and the price rows repeat that id so that the two tables can be
 * joined. The membership checks compare company ids.
 */
import type { JointWaste, PriceRow } from '../../../src/api/market/jointRecycleApi'
import { Role } from '../../../src/utils/roles'
import { forbid } from '../core/access'
import { refuse, type Row, table, type Values } from '../core/engine'
import { type Account, companies } from './accounts'

const picture = (name: string) => `/static/images/demo/${name}.svg`

type Kind = [wasteName: string, alias: string, picture: string, products: [string, number][]]

/**
 * Ids are computed from positions in this list and in the product lists, so inserting or
 * reordering entries changes the ids of those that follow.
 */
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

/** The recycling warehouses. The third buys batteries only. */
export const jointWarehouses = [
  { wareId: '7000101', wareName: '城东再生仓' },
  { wareId: '7000102', wareName: '滨江再生仓' },
  { wareId: '7000103', wareName: '高新区再生仓' },
]

/** All recycling staff work at the first warehouse. */
export const ownJointWarehouse = jointWarehouses[0]!

const isMember = ({ company }: Account) => company.companyId === companies.marketplace.companyId

/**
 * Only the first role counts, and an account without roles is not staff.
 */
export const isJointStaff = (user: Account) => isMember(user) && !!user.roles[0]?.startsWith('dfck')

/** The endpoints that need no log-in find the scheme by its tenant code. */
export function checkTenant({ tenantCode }: Values): void {
  if (tenantCode !== 'qorbel') refuse('租户不存在')
}

/** Refuses anyone outside the marketplace, except the system administrator. */
export function checkMarketplace(user: Account): void {
  if (!isMember(user) && !user.roles.includes(Role.admin)) forbid()
}

export const jointWastes = table<Row & JointWaste>(() =>
  kinds.map(([wasteName, wasteAliasName, name], at) => ({
    id: String(7000201 + at),
    wasteId: String(7000201 + at),
    wasteName,
    wasteAliasName,
    wastePicture: picture(name),
  })),
)

/** The prices that each warehouse has published. */
export const recyclePrices = table<Row & PriceRow & { wasteId: string; wareId: string }>(() =>
  kinds.flatMap(([, , name, products], kind) =>
    jointWarehouses.slice(0, kind ? 2 : 3).flatMap(({ wareId }, ware) =>
      products.slice(ware).map(([wasteSpecsName, price], at) => {
        // A warehouse skips as many leading products as its index and charges 2% less per index,
        // so at + ware restores the product's position in the full list. The second warehouse's
        // first battery row costs 9.2 × 0.98 = 9.016, rounded to 9.02. Its id is 530111, and its
        // wasteSpecsId 53011 is the one this product has in the first warehouse too.
        const id = `${5301 + kind}${ware}${at + ware}`
        return {
          id,
          wasteProdDetailId: id,
          wasteId: String(7000201 + kind),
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
