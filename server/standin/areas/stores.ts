import type { Api } from '../api'
import type {
  FlowApprover,
  ShopRecycle,
  SocialStore,
  StoreKind,
  StoreOil,
} from '../../../src/api/socialStoreApi'
import {
  filter,
  move,
  newId,
  page,
  pick,
  refuse,
  Reply,
  round,
  table,
  today,
  when,
  type Moves,
} from '../engine'
import { qrPicture } from '../files'
import { clients, relationIds, relations } from '../wastes'
import type { Desk } from '../desk'

/** A store is kept under the id that other records know it by. */
export interface Store extends SocialStore {
  id: string
  cityCode: string
  districtCode: string
}

const places = [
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

const kinds: StoreKind[] = ['DC', 'FYDC', 'DC', 'FY']
const wasteOf: Record<StoreKind, string> = {
  DC: '243-001-31',
  FY: '900-214-08',
  FYDC: '243-001-31,900-214-08',
}

function store(companyName: string, at: number): Store {
  const place = places[at % places.length]!
  const accountType = kinds[at % kinds.length]!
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
    oilList: accountType === 'DC' ? [] : drums.slice((at * 2) % 6, ((at * 2) % 6) + 2),
    isDel: true,
    isPower: true,
  }
}

const drums: StoreOil[] = Array.from({ length: 8 }, (_, at) => ({
  oilId: String(7001 + at),
  oilIemi: `86000000000${String(1001 + at)}`,
  iccid: `898600000000000${String(10001 + at)}`,
  oilSn: `YT2026${String(101 + at)}`,
  oilCapacity: '200',
  oilCapacityLabel: '200升',
  oilHight: 88,
  oilQuantityType: '1',
  oilQuantityTypeLabel: '标准油桶',
  agent: '1',
  agentLabel: '绿源环保',
  status: '1',
  statusLabel: '在线',
  oilPositionList: [],
  remark: '',
}))

export const stores = table<Store>(() => names.map(store))

/** The registered drums; the smart-drum pages keep them. */
export const storeDrums = drums

const recycles: ShopRecycle[] = [
  { recycleTime: when(-12), total: 3, unitPrice: 12.5 },
  { recycleTime: when(-40), total: 2, unitPrice: 12 },
]

export const approvals = table<FlowApprover & { storeId: string; byRole: string }>(() => [])

const decide: Moves = { YTG: { from: ['DSP'], to: 'YTG' }, YBH: { from: ['DSP'], to: 'YBH' } }

const formFields = [
  'companyName',
  'cardType',
  'licenseNumber',
  'legalCard',
  'nickName',
  'phonenumber',
  'province',
  'city',
  'district',
  'businessAddress',
  'longitude',
  'latitude',
  'gatePhoto',
  'accountType',
  'wasteCode',
  'wasteRelationId',
] as const

const shown = (row: Store) => ({
  ...row,
  intelligentOilNum: row.oilList.length,
  wasteRelationList: row.wasteCode
    .split(',')
    .map((wasteCode, at) => ({ id: relationIds(row.wasteCode)[at]!, wasteCode })),
})

export default function storeArea(api: Api, desk: Desk): void {
  const byCode = (unitCode: unknown) => stores.rows.find((row) => row.unitCode === unitCode)

  api.get('/system/socialStore/getStoreList', ({ query }) => {
    const matching = filter(stores.rows, query, {
      companyName: 'has',
      nickName: 'has',
      cityCode: 'is',
      districtCode: 'is',
      accountType: 'has',
    }).map(shown)
    return page(matching, query, {
      oilTotal: matching.reduce((total, row) => total + row.intelligentOilNum, 0),
    })
  })

  api.get('/system/socialStore/getStoreInfo', ({ query }) =>
    shown(byCode(query['unitCode']) ?? refuse('门店不存在')),
  )
  api.get('/system/socialStore/getStoreInfoNew', ({ query }) => {
    const found = byCode(query['unitCode'])
    return found && shown(found)
  })

  api.post('/system/socialStore/gather', ({ body }) => {
    if (!body['companyName'] || !body['gatePhoto']) refuse('请完善门店信息')
    if (stores.rows.some((row) => row.companyName === body['companyName'])) refuse('该门店已登记')
    const id = newId()
    const unitCode = `MD${today().replaceAll('-', '')}${id.slice(-4)}`
    const place = places.find((one) => one.district === body['district']) ?? places[0]
    stores.add({
      ...store('', 0),
      ...pick<Store, (typeof formFields)[number]>(body, formFields),
      id,
      userId: id,
      unitCode,
      cityCode: place.cityCode,
      districtCode: place.districtCode,
      oilList: (body['oilList'] ?? []) as StoreOil[],
    })
    return { qrCode: qrPicture(unitCode) }
  })

  api.post('/system/socialStore/updateStore', ({ body }) => {
    const row = stores.get(body['userId'])
    Object.assign(row, pick<Store, (typeof formFields)[number]>(body, formFields))
    const oilList = (body['oilList'] ?? []) as StoreOil[]
    // An empty list means that the form did not touch the drums.
    if (oilList.length) row.oilList = oilList
  })

  api.post('/system/socialStore/delStore', ({ body, role, user }) => {
    const row = stores.get(body['userId'])
    const sourceCause = String(body['delCause'] ?? '').trim()
    if (!sourceCause) refuse('请填写删除原因')
    if (role !== 'dc' && role !== 'fy') return stores.remove(row.id)
    if (approvals.rows.some((one) => one.storeId === row.id && one.approverStatus === 'DSP')) {
      refuse('该门店已有待审批的删除申请')
    }
    const wasteName =
      relations.find((one) => row.wasteCode.includes(one.wasteCode))?.wasteName ?? ''
    approvals.add({
      title: `${user.nickName}提交的门店删除申请`,
      sourceName: user.nickName,
      sourceCause,
      createTime: when(),
      approverStatus: 'DSP',
      storeId: row.id,
      byRole: role,
      storeVo: { ...row, wasteName },
    })
  })

  const suggestions = (field: 'companyName' | 'nickName') => (query: Record<string, unknown>) => {
    const wanted = String(query['query'] ?? '')
    const values = [...new Set(stores.rows.map((row) => row[field]))]
    return page(
      values.filter((value) => value.includes(wanted)).map((value) => ({ [field]: value })),
      query,
    )
  }
  api.get('/system/socialStore/getQueryList', ({ query }) => suggestions('companyName')(query))
  api.get('/system/socialStore/getQueryNickNameList', ({ query }) => suggestions('nickName')(query))

  api.get('/biz/storeOil/getShopOilList', ({ query }) =>
    page(
      (stores.find(query['storeId'])?.oilList ?? []).map((oil, at) => ({
        ...oil,
        capacityPercentage: at % 2 ? 46 : 100,
        heartTime: when(0, -at - 1),
      })),
      query,
    ),
  )
  api.get('/biz/storeOil/getShopRecycleList', ({ query }) =>
    page(stores.find(query['storeId'])?.oilList.length ? recycles : [], query),
  )

  api.get('/biz/wasteCompanyRelation/getPageWasteCodeInfo', ({ query }) => {
    const kind = String(query['ylRegisterType'] ?? '')
    const subtypes = Object.entries(query).flatMap(([key, value]) =>
      key.startsWith('subtypes') ? [String(value)] : [],
    )
    const rows = relations
      .filter((one) => !kind || kind.includes(one.ylRegisterType))
      .filter((one) => !subtypes.length || subtypes.includes(one.subtype ?? ''))
      .map((one) => ({
        ...one,
        // The second client has signed for one kind of waste only.
        isContract: query['storeName'] === clients[1]!.clientName && one.id !== '9003' ? 1 : 0,
      }))
    return page(filter(rows, query, { wasteCode: 'has' }), { pageSize: 999, ...query })
  })

  api.get('/crmApp/clientInfo/getList', ({ query }) => {
    const { rows, total } = page(filter(clients, query, { clientName: 'has' }), query).body
    return new Reply({ data: rows, total })
  })

  api.get('/system/flowApprover/list', ({ query, user, role }) => {
    const tabs: Record<string, (row: (typeof approvals.rows)[number]) => boolean> = {
      DCL: (row) => row.approverStatus === 'DSP' && role === 'ywjl',
      YCL: (row) => row.approverStatus !== 'DSP' && row.approver === user.nickName,
      YFQ: (row) => row.sourceName === user.nickName,
    }
    const wanted = String(query['applyContent'] ?? '')
    const rows = approvals.rows
      .filter(tabs[String(query['status'])] ?? (() => true))
      .filter((row) => `${row.storeVo.companyName}${row.sourceName}`.includes(wanted))
    return page(rows, query)
  })
  api.get('/system/flowApprover/:id', ({ params }) => approvals.get(params['id']))

  const approve = (id: unknown, status: unknown, opinion: unknown, approver: string) => {
    const request = approvals.get(id)
    move(request, 'approverStatus', decide[String(status)] ?? refuse('审批结果不正确'))
    Object.assign(request, {
      approver,
      approverTime: when(),
      approverFollow: String(opinion ?? ''),
    })
    if (request.approverStatus === 'YTG' && stores.find(request.storeId))
      stores.remove(request.storeId)
  }
  api.post('/system/flowApprover/approve', ({ body, role, user }) => {
    if (role !== 'ywjl') refuse('当前操作没有权限', 403)
    approve(body['id'], body['approverStatus'], body['approverFollow'], user.nickName)
  })
  desk.codes('门店卡', () =>
    stores.rows.map(({ companyName, unitCode }) => ({ name: companyName, code: unitCode })),
  )
  desk.get('places', () =>
    stores.rows.map(({ companyName, province, city, district, businessAddress, ...row }) => ({
      name: companyName,
      place: {
        latitude: row.latitude,
        longitude: row.longitude,
        address: { province, city, district, street: businessAddress, poiName: companyName },
      },
    })),
  )
  desk.get('store-deletions', () => approvals.rows)
  desk.post('store-deletions', ({ id, status }) => approve(id, status, '工作台审批', '吴国栋'))

  const districts = [
    {
      areaName: '北京市',
      areaCode: '110000',
      list: [
        {
          areaName: '北京市',
          areaCode: '110100',
          list: places.map(({ district, districtCode }) => ({
            areaName: district,
            areaCode: districtCode,
          })),
        },
      ],
    },
  ]
  api.get('/system/area/getDistrictList', () => districts)
}
