/*
 * Seeds the stores from which waste is collected and answers two questions about them: whether a
 * store lies in an area, and whether a caller's company takes part in collecting. Every store is
 * derived from its name's position in a list, so a reset gives the same stores again.
 */
import type { SocialStore, StoreKind } from '../../../src/api/socialStore/socialStoreApi'
import type { Call } from '../core/api'
import { round, table, type Values } from '../core/engine'
import { companies } from './accounts'
import { relationIds } from './wastes'

/** A store, keyed by the id that other records refer to; its drums have their own table. */
export interface Store extends Omit<SocialStore, 'oilList'> {
  /**
   * Also used as userId and as the end of unitCode.
   */
  id: string
  cityCode: string
  districtCode: string
}

/**
 * Each position is longitude first, then latitude; store shifts it slightly so that stores in one
 * district do not all share a point.
 */
export const places = [
  {
    city: '北京市',
    district: '朝阳区',
    cityCode: '110100',
    districtCode: '110105',
    at: [116.4435, 39.9219],
  },
  {
    city: '北京市',
    district: '海淀区',
    cityCode: '110100',
    districtCode: '110108',
    at: [116.2982, 39.9593],
  },
  {
    city: '北京市',
    district: '丰台区',
    cityCode: '110100',
    districtCode: '110106',
    at: [116.2871, 39.8585],
  },
] as const

/**
 * The position in this list fixes a store's id, district, kind and licence, so inserting a name
 * anywhere but at the end changes all the stores after it.
 */
const names = [
  '朝阳汽车维修服务部',
  '鑫达电动车行（人民路店）',
  '顺风轮胎养护中心',
  '恒通汽配批发部',
  '宏运电动车维修',
  '便民摩托修理店',
  '途安汽车养护（国贸店）',
  '老李修车铺',
  '新能源电池服务站',
  '京北汽车快修',
  '五环车业',
  '路路通汽修',
  '天润4S店',
  '平安电瓶大全',
  '诚信电动三轮车行',
  '大成汽车美容',
  '万里行轮胎',
  '星火机械加工厂',
  '永盛叉车维修',
  '金马车行',
  '众诚汽修厂',
  '科达仪器厂',
  '德友汽车服务',
  '飞驰车业A&B店',
]

/**
 * Repeats every four stores, which makes half of them DC.
 */
const kinds: StoreKind[] = ['DC', 'FYDC', 'DC', 'FY']
/**
 * A store of both kinds has its two codes joined by a comma, and relationIds is given that joined
 * text.
 */
const wasteOf: Record<StoreKind, string> = {
  DC: '243-001-31',
  FY: '900-214-08',
  FYDC: '243-001-31,900-214-08',
}

/**
 * The remainders of the position vary the fields independently: position 4 gets the second
 * district, the first kind, and an identity card in place of a licence.
 */
function store(companyName: string, at: number): Store {
  const place = places[at % places.length]!
  const accountType = kinds[at % kinds.length]!
  // Ids run from 3001 in list order.
  const id = String(3001 + at)
  const wasteCode = wasteOf[accountType]
  return {
    id,
    userId: id,
    unitCode: `MD2026${id}`,
    companyName,
    cardType: at % 5 === 4 ? 'SFZ' : 'YYZZ',
    licenseNumber: at % 5 === 4 ? '' : `91110105MA01${String(10000 + at)}X`.slice(0, 18),
    legalCard: at % 5 === 4 ? '110105198503074218' : '',
    nickName: ['李建国', '王秀兰', '张伟', '刘洋', '陈静'][at % 5]!,
    phonenumber: `1390000${String(1000 + at)}`,
    province: '北京市',
    city: place.city,
    district: place.district,
    cityCode: place.cityCode,
    districtCode: place.districtCode,
    businessAddress: `${place.city}${place.district}建设路${at * 3 + 1}号`,
    longitude: round(place.at[0] + (at % 7) * 0.004, 6),
    latitude: round(place.at[1] + (at % 5) * 0.003, 6),
    gatePhoto: at === 3 ? '' : '/static/images/demo/gate.svg',
    socialType: '01',
    accountType,
    wasteCode,
    wasteRelationId: relationIds(wasteCode).join(','),
  }
}

/**
 * Array.map passes the index as the second argument, which is the position that store expects.
 */
export const stores = table<Store>(() => names.map(store))

/** Without its trailing zeros, a region's code is the prefix of every code within it. */
export const isInArea = (row: Store | undefined, { cityCode, districtCode }: Values) =>
  [cityCode, districtCode].every((code) =>
    (row?.districtCode ?? '').startsWith(String(code ?? '').replace(/(00)+$/, '')),
  )

/** Producers and the marketplace take no part in collecting from stores. */
export const isInCollection = ({ user: { company } }: Call) =>
  company.companyType !== 'CF' && company.companyId !== companies.marketplace.companyId
