/*
 * Keeps the register of collection stores, from registration and editing to removal, together with
 * the lookups their forms need. A store and its drums are linked through the store id, so both are
 * handled together when a store is saved or removed. Collectors cannot remove a store directly:
 * their request waits in `approvals` until a business manager decides, while other roles remove it
 * at once. The desk routes use the same tables and the same approval function as the app.
 */
import type { FlowApprover, ShopRecycle } from '../../../src/api/socialStore/socialStoreApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import {
  filter,
  move,
  type Moves,
  newId,
  page,
  pick,
  refuse,
  Reply,
  table,
  today,
  type Values,
  when,
} from '../core/engine'
import { qrPicture } from '../core/files'
import { clients } from '../records/clients'
import { isUnderContract } from '../records/customerContracts'
import { bindDrums, drumsOf, labelled, unbindDrum } from '../records/drums'
import { orders } from '../records/orders'
import { cities } from '../records/staff'
import { isInArea, isInCollection, places, type Store, stores } from '../records/stores'
import { relationIds, relations } from '../records/wastes'

type DeletionRequest = FlowApprover & { storeId: string; byRole: string }

/**
 * Copies the store into the request, so the list can still show its name and details after
 * approval has removed the store itself.
 */
function requestFor(row: Store, sourceName: string, byRole: string, sourceCause: string) {
  // `wasteCode` may hold several codes separated by commas; the first relation whose code occurs
  // in that text supplies the name.
  const wasteName = relations.find((one) => row.wasteCode.includes(one.wasteCode))?.wasteName ?? ''
  return {
    title: `${sourceName}提交的门店删除申请`,
    sourceName,
    sourceCause,
    createTime: when(),
    approverStatus: 'DSP' as FlowApprover['approverStatus'],
    storeId: row.id,
    byRole,
    storeVo: { ...row, wasteName },
  }
}

/**
 * Starts with one open and one rejected request. The fields after each spread replace the values
 * `requestFor` has just set, such as the creation time.
 */
export const approvals = table<DeletionRequest>(() => [
  {
    ...requestFor(stores.get('3020'), '刘建军', Role.oilCollector, '车行已停业，油桶已经收回'),
    id: '3901',
    createTime: when(-1, -2),
  },
  {
    ...requestFor(stores.get('3015'), '王志强', Role.batteryCollector, '重复登记'),
    id: '3902',
    createTime: when(-6),
    approverStatus: 'YBH',
    approver: '吴国栋',
    approverTime: when(-5),
    approverFollow: '两家门店地址不同，请保留',
  },
])

/**
 * Both decisions start from DSP only, so a request that was already approved or rejected has no
 * permitted move left.
 */
const decide: Moves = { YTG: { from: ['DSP'], to: 'YTG' }, YBH: { from: ['DSP'], to: 'YBH' } }

/**
 * The only store fields a form may write. Identity fields such as `id`, `userId` and `unitCode`
 * are left out, so a submitted body cannot replace them.
 */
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

const formOf = (body: Values) =>
  pick<Store, (typeof formFields)[number]>(body, formFields) as Pick<
    Store,
    (typeof formFields)[number]
  >

const placeOf = (district: unknown) => {
  // A district that is not in the list falls back to the first place, so a store always gets a
  // pair of codes.
  const { cityCode, districtCode } = places.find((one) => one.district === district) ?? places[0]
  return { cityCode, districtCode }
}

/**
 * Only an open request counts. After a rejection the store can be put forward for deletion again.
 */
const isLeaving = (id: string) =>
  approvals.rows.some((one) => one.storeId === id && one.approverStatus === 'DSP')

/** Drivers may change only stores of their own kind of waste; the office may change any. */
const mayChange = (row: Store, role: string) =>
  role === Role.batteryCollector || role === Role.oilCollector
    ? row.accountType.includes(role.toUpperCase())
    : true

/**
 * Adds what the pages need but the row does not store. While a deletion is pending `isDel` turns
 * false, yet `isPower` still allows editing. An empty role is treated like the office and gets
 * full rights in the flags.
 */
const shown = (row: Store, role = '') => ({
  ...row,
  oilList: drumsOf(row.id).map(labelled),
  intelligentOilNum: drumsOf(row.id).length,
  isDel: mayChange(row, role) && !isLeaving(row.id),
  isPower: mayChange(row, role),
  wasteRelationList: row.wasteCode
    .split(',')
    .map((wasteCode, at) => ({ id: relationIds(row.wasteCode)[at]!, wasteCode })),
})

function removeStore(id: string) {
  stores.remove(id)
  // Frees the drums that were bound to the store; they are found by its id, so this works although
  // the row is already gone.
  drumsOf(id).forEach(unbindDrum)
}

export default function storeArea(open: Api, desk: Desk): void {
  const api = restricted(open, isInCollection)
  const byCode = (unitCode: unknown) => stores.rows.find((row) => row.unitCode === unitCode)

  api.get('/system/socialStore/getStoreList', ({ query, role }) => {
    // The whole match list is built before paging because the drum total covers all matching
    // stores, not just the page being shown.
    const matching = filter(stores.rows, query, {
      companyName: 'has',
      nickName: 'has',
      accountType: 'has',
    })
      .filter((row) => isInArea(row, query))
      .map((row) => shown(row, role))
    return page(matching, query, {
      oilTotal: matching.reduce((total, row) => total + row.intelligentOilNum, 0),
    })
  })

  // An unknown code is an error on this route, while `getStoreInfoNew` below answers it with no
  // store.
  api.get('/system/socialStore/getStoreInfo', ({ query, role }) =>
    shown(byCode(query['unitCode']) ?? refuse('门店不存在'), role),
  )
  api.get('/system/socialStore/getStoreInfoNew', ({ query }) => {
    const found = byCode(query['unitCode'])
    return found && shown(found)
  })

  api.post('/system/socialStore/gather', ({ body }) => {
    if (!body['companyName'] || !body['gatePhoto']) refuse('请完善门店信息')
    // Names are compared exactly, so a different spelling counts as a new store.
    if (stores.rows.some((row) => row.companyName === body['companyName'])) refuse('该门店已登记')
    const id = newId()
    // Joins MD, the day without dashes and the last four characters of the id; an id of 13907
    // contributes 3907.
    const unitCode = `MD${today().replaceAll('-', '')}${id.slice(-4)}`
    // The drums are bound before the store is added, so an error raised there leaves no store
    // behind.
    bindDrums(id, body['oilList'])
    stores.add({
      ...formOf(body),
      ...placeOf(body['district']),
      id,
      userId: id,
      unitCode,
      socialType: '01',
    })
    return { qrCode: qrPicture(unitCode) }
  })

  api.post('/system/socialStore/updateStore', ({ body, role }) => {
    const row = stores.get(body['userId'])
    if (!mayChange(row, role)) refuse('当前操作没有权限', 403)
    // An empty list of drums means that the form did not touch them.
    bindDrums(row.id, body['oilList'])
    // The district codes are written along with the form so that they stay in step with the
    // district.
    Object.assign(row, formOf(body), placeOf(body['district']))
  })

  api.post('/system/socialStore/delStore', ({ body, role, user }) => {
    const row = stores.get(body['userId'])
    const sourceCause = String(body['delCause'] ?? '').trim()
    if (!sourceCause) refuse('请填写删除原因')
    if (!mayChange(row, role)) refuse('当前操作没有权限', 403)
    // Roles other than the two collectors stop here with the store removed; the lines below only
    // serve collectors.
    if (role !== Role.batteryCollector && role !== Role.oilCollector) return removeStore(row.id)
    if (isLeaving(row.id)) refuse('该门店已有待审批的删除申请')
    // The nickname stored as source is what later lets the collector find this request in the
    // lists.
    approvals.add(requestFor(row, user.nickName, role, sourceCause))
  })

  const suggestions = (field: 'companyName' | 'nickName') => (query: Record<string, unknown>) => {
    const wanted = String(query['query'] ?? '')
    // `|| []` makes `flatMap` drop empty names, and the set keeps one entry per name.
    const values = [...new Set(stores.rows.flatMap((row) => row[field] || []))]
    return page(
      values.filter((value) => value.includes(wanted)).map((value) => ({ [field]: value })),
      query,
    )
  }
  api.get('/system/socialStore/getQueryList', ({ query }) => suggestions('companyName')(query))
  api.get('/system/socialStore/getQueryNickNameList', ({ query }) => suggestions('nickName')(query))

  api.get('/biz/storeOil/getShopRecycleList', ({ query }) => {
    // Only orders of kind FY that belong to the store and have been acknowledged count as
    // collections.
    const collected = orders.rows.filter(
      (order) =>
        order.kind === 'FY' &&
        order.tripartiteId === query['storeId'] &&
        order.cfAckTime !== undefined,
    )
    // Quantities are summed over all lines, with a missing one as 0, but the price is the first
    // line's. Lines of 3 and 2 packs give a total of 5.
    return page(
      collected.map(({ createTime, lines }): ShopRecycle => ({
        recycleTime: createTime,
        total: lines.reduce((sum, line) => sum + Number(line.packQuantity ?? 0), 0),
        unitPrice: Number(lines[0]?.wastePrice ?? 0),
      })),
      query,
    )
  })

  api.get('/biz/wasteCompanyRelation/getPageWasteCodeInfo', ({ query }) => {
    const kind = String(query['ylRegisterType'] ?? '')
    // The subtypes arrive as separate query keys sharing a prefix, such as `subtypes[0]` and
    // `subtypes[1]`, so they are gathered by key name.
    const subtypes = Object.entries(query).flatMap(([key, value]) =>
      key.startsWith('subtypes') ? [String(value)] : [],
    )
    // The kind is tested as text, so one query value can name several kinds. In the result, 0
    // marks a code under contract with the named store and null one that is not.
    const rows = relations
      .filter((one) => !kind || kind.includes(one.ylRegisterType))
      .filter((one) => !subtypes.length || subtypes.includes(one.subtype ?? ''))
      .map((one) => ({
        ...one,
        isContract: isUnderContract(query['storeName'], one.wasteCode) ? 0 : null,
      }))
    // 999 is only a default; a page size in the query comes later in the spread and wins.
    return page(filter(rows, query, { wasteCode: 'has' }), { pageSize: 999, ...query })
  })

  api.get('/crmApp/clientInfo/getList', ({ query }) => {
    // The password is blanked on a copy, so the client record keeps its value while the answer
    // never carries it.
    const found = filter(clients.rows, query, { clientName: 'has' }).map((client) => ({
      ...client,
      solidWastePwd: null,
    }))
    // This route delivers its list under `data`, so the result of `page` is unpacked and wrapped
    // again.
    const { rows, total } = page(found, query).body
    return new Reply({ data: rows, total })
  })

  // Business managers and admins see all requests; everyone else sees those they filed or decided
  // themselves.
  const requestsOf = ({ user, role }: Call) =>
    approvals.rows.filter(
      (row) =>
        isOneOf(role, [Role.businessManager, Role.admin]) ||
        [row.sourceName, row.approver].includes(user.nickName),
    )
  api.get('/system/flowApprover/list', (call) => {
    const { query, user, role } = call
    // The pending tab stays empty for every role except the business manager. A status without an
    // entry here shows all requests visible to the user.
    const tabs: Record<string, (row: (typeof approvals.rows)[number]) => boolean> = {
      DCL: (row) => row.approverStatus === 'DSP' && role === Role.businessManager,
      YCL: (row) => row.approverStatus !== 'DSP' && row.approver === user.nickName,
      YFQ: (row) => row.sourceName === user.nickName,
    }
    const wanted = String(query['applyContent'] ?? '')
    const rows = requestsOf(call)
      .filter(tabs[String(query['status'])] ?? (() => true))
      .filter((row) => `${row.storeVo.companyName}${row.sourceName}`.includes(wanted))
    return page(rows, query)
  })
  api.get('/system/flowApprover/:id', (call) => {
    // Uses the same visibility rule as the list, so a request the user could not find there is
    // refused here too.
    const request = approvals.get(call.params['id'])
    return requestsOf(call).includes(request) ? request : refuse('数据不存在')
  })

  const approve = (id: unknown, status: unknown, opinion: unknown, approver: string) => {
    const request = approvals.get(id)
    // Must come before the other fields are written: a bad status is refused here, before an
    // approver or opinion is recorded.
    move(request, 'approverStatus', decide[String(status)] ?? refuse('审批结果不正确'))
    Object.assign(request, {
      approver,
      approverTime: when(),
      approverFollow: String(opinion ?? ''),
    })
    // The store may have disappeared since the request was filed, because the office can delete it
    // directly.
    if (request.approverStatus === 'YTG' && stores.find(request.storeId)) {
      removeStore(request.storeId)
    }
  }
  api.post('/system/flowApprover/approve', ({ body, role, user }) => {
    if (role !== Role.businessManager) refuse('当前操作没有权限', 403)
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
  // The desk decides through the same function, with a fixed approver and opinion, so an approval
  // there also removes the store.
  desk.post('store-deletions', ({ id, status }) => approve(id, status, '工作台审批', '吴国栋'))

  // A tree of province, city and district. The first branch is built from `places`, so the
  // districts offered match those `placeOf` can turn into codes; it takes the place of the first
  // entry in `cities`.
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
    ...cities.slice(1),
  ]
  // Registered on `open` and not on `api`, so the collection restriction does not apply to the
  // district list.
  open.get('/system/area/getDistrictList', () => districts)
}
