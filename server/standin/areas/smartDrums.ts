/*
 * Manages smart oil drums and the electronic boards in them: searching by place and fill level,
 * binding to stores, swapping boards and logging. Boards and drums are rows of the same `drums`
 * table, told apart by `status` and `storeId`. A board in stock either is bound to a store or
 * gives its identifiers to an existing drum and disappears. Lists join each drum with its store,
 * and `storesNear` supplies the distance and order for the searches by location. Access needs
 * `isInCollection`; unbinding also needs an operator role.
 */
import type { Board, DrumEdit } from '../../../src/api/oil/storeOilApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { forbid, restricted } from '../core/access'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, move, newId, page, refuse, round, table, type Values, when } from '../core/engine'
import {
  bindDrums,
  currentDrums,
  type Drum,
  drums,
  drumsOf,
  hasLowVoltage,
  inStock,
  kilogramsIn,
  labelled,
  newBoard,
  offline,
  online,
  readingsOf,
  report,
  unbindDrum,
  voided,
} from '../records/drums'
import { isInArea, isInCollection, type Store, stores } from '../records/stores'
import { kilometres } from '../records/tracks'

const operatorRoles = [Role.oilCollector, Role.businessManager, Role.drumMaintainer, Role.admin]

const logs = table<{ id: string; oilId: string; type: string; content: string; time: string }>(
  () => [],
)

/**
 * A drum without a store yields the same keys with undefined values, so callers need no separate
 * case.
 */
const storeFields = (store: Store | undefined) => ({
  storeId: store?.id,
  unitCode: store?.unitCode,
  companyName: store?.companyName,
  address: store?.businessAddress,
  latitude: store?.latitude,
  longitude: store?.longitude,
  nickName: store?.nickName,
  userName: store?.phonenumber,
})

/**
 * `status` has to stay last: it replaces the text status from the drum with a number.
 */
const shown = (drum: Drum) => ({
  ...labelled(drum),
  ...storeFields(stores.find(drum.storeId)),
  status: Number(drum.status),
})

/**
 * A drum counts as full from 90 percent, so levels of 89, 90 and 95 give a `fullOil` of 2.
 */
const counts = (list: readonly Drum[]) => ({
  sumOil: list.length,
  fullOil: list.filter((drum) => drum.capacityPercentage >= 90).length,
  estimateKg: kilogramsIn(list),
})

/** The stores within the query's radius and area, the nearest first. */
function storesNear(query: Values) {
  const from: [number, number] = [Number(query['longitude']), Number(query['latitude'])]
  // A missing, zero or unreadable radius means no limit.
  const radius = Number(query['kilometre']) || Infinity
  // Without two usable coordinates no distance is worked out; it then counts as 0, so every store
  // in the area passes and the order stays that of the table. Distances are rounded before the
  // comparison, so 5.004 km still lies within a radius of 5.
  return stores.rows
    .filter((store) => isInArea(store, query))
    .map((store) => ({
      store,
      distance: from.every(Boolean)
        ? round(kilometres(from, [Number(store.longitude), Number(store.latitude)]), 2)
        : undefined,
    }))
    .filter(({ distance = 0 }) => distance <= radius)
    .sort((a, b) => (a.distance ?? 0) - (b.distance ?? 0))
}

/** A store reaches a bound with its fullest drum; a negative bound asks for stores below it. */
function fitsLevel(list: readonly Drum[], bound: number) {
  // The list must not be empty: the maximum of nothing is -Infinity, which would satisfy any
  // negative bound. `getSmartList` therefore tests the length first.
  const fullest = Math.max(...list.map((drum) => drum.capacityPercentage))
  // With drums at 30 and 85 percent, a bound of 80 fits because 85 reaches it, while -80 does not
  // because 85 is not below 80.
  return bound < 0 ? fullest < -bound : fullest >= bound
}

const identifiers = ['oilIemi', 'iccid', 'oilSn'] as const

/** Returns a board's identifiers; only the boards of `owners` may already use them. */
function identityOf(body: Partial<Board>, ...owners: Drum[]) {
  const entries = identifiers.map((field) => {
    // Blank text is refused after trimming, so the stored identifiers have no surrounding spaces
    // and compare reliably.
    const text = String(body[field] ?? '').trim() || refuse('IMEI、ICCID和SN不能为空')
    const isTaken = drums.rows.some((drum) => !owners.includes(drum) && drum[field] === text)
    return [field, isTaken ? refuse(`${text}已存在`) : text]
  })
  return Object.fromEntries(entries) as Omit<Board, 'oilId'>
}

/**
 * Without a position list the result is undefined, which `Object.assign` ignores, so the stored
 * pictures remain. Entries without an id receive a new one.
 */
const picturesOf = ({ oilPositionList }: Partial<DrumEdit>) =>
  oilPositionList && {
    oilPositionList: oilPositionList.map(({ id, position }) => ({ id: id || newId(), position })),
  }

/**
 * Defaults to boards in stock. The name may be part of any of the three identifiers, and an empty
 * name matches all boards.
 */
function boardsOf({ status = inStock, queryName = '' }: Values) {
  return drums.rows
    .filter((drum) => drum.status === String(status))
    .filter((drum) => identifiers.some((field) => drum[field].includes(String(queryName))))
}

function bind({ storeId, oilList }: Values) {
  if (!Array.isArray(oilList) || !oilList.length) refuse('请选择油桶')
  const store = stores.get(storeId)
  // The store must take waste oil, marked by `FY`, before any drum is bound to it.
  if (!store.accountType.includes('FY')) refuse('该门店不回收废油')
  bindDrums(store.id, oilList)
}

export default function smartDrumArea(open: Api, desk: Desk): void {
  const api = restricted(open, isInCollection)

  api.get('/biz/storeOil/getSmartList', ({ query }) => {
    const found = storesNear(query)
      .filter(({ store }) => store.companyName.includes(String(query['queryName'] ?? '')))
      .map((one) => ({ ...one, own: drumsOf(one.store.id) }))
      .filter(({ own }) => own.length && fitsLevel(own, Number(query['capacityScope'] ?? 0)))
    const rows = found.map(({ store, distance, own }) => ({
      ...storeFields(store),
      ...counts(own),
      unitname: store.companyName,
      distance,
    }))
    // The totals cover all the stores found, while the list holds only the requested page.
    return {
      ...counts(found.flatMap(({ own }) => own)),
      howMany: rows.length,
      wmsStoreOilVoList: page(rows, query).body,
    }
  })

  api.get('/biz/storeOil/getOilList', ({ query }) => {
    const store = stores.get(query['storeId'])
    const own = drumsOf(store.id)
    return { ...storeFields(store), ...counts(own), wmsStoreOilListVoList: page(own, query).body }
  })

  api.get('/biz/storeOil/getShopOilList', ({ query }) => page(drumsOf(query['storeId']), query))

  api.get('/biz/storeOil/getOilListByIMEIOrSn', ({ query }) => {
    // Unbound drums have an empty store id, so this asks for the free ones; voided boards are also
    // unbound and must be taken out.
    const free = drumsOf('').filter((drum) => drum.status !== voided)
    return page(filter(free, query, { oilSn: 'has', oilIemi: 'has' }).map(labelled), query)
  })

  api.get('/biz/storeOil/getOilInfo', ({ query }) => {
    const drum = currentDrums().find(({ id }) => id === query['oilId']) ?? refuse('油桶不存在')
    // For `curVoltagePercent`, 0.006 V is one percent of the 0.6 V range: 3.3 V gives 0.3 / 0.006
    // = 50.
    return {
      ...shown(drum),
      oilCapacity: drum.oilCapacityLabel,
      oilQuantityType: drum.oilQuantityTypeLabel,
      curCapacityPercent: drum.capacityPercentage,
      // The battery is flat at 3 V and full at 3.6 V.
      curVoltagePercent: Math.round((drum.curVoltage - 3) / 0.006),
      oilInfoList: page(readingsOf(drum), query).body,
    }
  })

  api.get('/biz/storeOil/list', ({ query }) => {
    const rows = currentDrums()
      .filter((drum) => [online, offline].includes(drum.status))
      .filter((drum) => isInArea(stores.find(drum.storeId), query))
      .map((drum) => {
        // Store and label fields are joined before filtering, since the query may search by
        // company name and address, which come from the store.
        const row = shown(drum)
        const sendCount = readingsOf(drum).length
        return { ...row, statusText: row.statusLabel, unitName: row.companyName, sendCount }
      })
    const matching = filter(rows, query, {
      oilSn: 'has',
      oilIemi: 'has',
      iccid: 'has',
      companyName: 'has',
      address: 'has',
      oilCapacity: 'is',
      status: 'is',
    })
    return page(matching, query)
  })

  api.get('/biz/storeOil/getNearbyOilList', ({ query }) => {
    // `voltageState` asks for low voltage, whether or not the drum is online. Otherwise the
    // offline status selects offline drums alone, and any other value selects drums that are
    // offline or low.
    const isWanted = (drum: Drum) => {
      if (query['voltageState']) return hasLowVoltage(drum)
      return drum.status === offline || (query['status'] !== offline && hasLowVoltage(drum))
    }
    const rows = storesNear(query).flatMap(({ store, distance }) =>
      drumsOf(store.id)
        .filter(isWanted)
        .map((drum) => ({ ...shown(drum), distance, oilCurCapacity: drum.capacityPercentage })),
    )
    return page(rows, query)
  })

  api.put('/biz/storeOil/oilUntie/:id', ({ params, user }) => {
    if (!user.roles.some((role) => isOneOf(role, operatorRoles))) forbid()
    const drum = drums.get(params['id'])
    if (!drum.storeId) refuse('该油桶未绑定门店')
    unbindDrum(drum)
  })

  api.post('/biz/storeOil/add', ({ body }) => bind(body))

  api.put('/biz/storeOil', ({ body }) => {
    const drum = drums.get(body['oilId'])
    if (drum.status === voided) refuse('该电板已作废')
    // One route serves two requests: with `oilList` it binds those drums to a store, without it it
    // edits the identifiers and pictures of this drum.
    if (body['oilList']) bind(body)
    else Object.assign(drum, identityOf(body, drum), picturesOf(body))
  })

  api.post('/biz/storeOil/replace', ({ body }) => {
    const drum = drums.get(body['oilId'])
    const given = (body['wmsStoreOilVo'] ?? {}) as Partial<Board>
    const board = drums.get(given.oilId)
    // The replacement must be another row that is still in stock; using the drum itself would
    // delete it below.
    if (board.status !== inStock || board === drum) refuse('该电板不在库')
    // The drum keeps its id, store and fill level and takes over the new identifiers. The board's
    // row still holds these at this point, so both rows are passed as owners; otherwise they would
    // be refused as already in use.
    Object.assign(drum, identityOf(given, board, drum), picturesOf(body))
    drum.curVoltage = board.curVoltage
    // Removing the board's row leaves the identifiers with one owner, the drum.
    drums.remove(board.id)
    if (drum.storeId) report(drum, drum.capacityPercentage)
  })

  api.get('/biz/storeOil/getList', ({ query, user }) =>
    page(
      boardsOf(query).map((drum) => ({ ...shown(drum), cityName: user.city })),
      query,
    ),
  )
  // Uses the same selection as `getList`, so the total agrees with that list for an equal query.
  api.get('/biz/storeOil/getElectricTotal', ({ query }) => boardsOf(query).length)

  api.post('/biz/storeOil', ({ body }) => {
    // With no owners given, an identifier found on any existing row refuses the new board.
    drums.add({ ...newBoard(newId()), ...identityOf(body) })
  })

  // Only a board in stock can be voided, so a bound drum has to be released first.
  api.post('/biz/storeOil/cancellation', ({ body }) =>
    move(drums.get(body['oilId']), 'status', { from: [inStock], to: voided }),
  )

  api.post('/biz/oilDrumLog', ({ body: { oilId, type, content } }) => {
    if (!type || !content) refuse('请完善日志信息')
    const entry = { type: String(type), content: String(content), time: when() }
    logs.add({ oilId: drums.get(oilId).id, ...entry })
  })

  desk.get('drums/logs', () => logs.rows)
  desk.codes('新电板', () =>
    [1, 2, 3].map((at) => ({ name: `电板${at}`, code: `86000000000900${at},V2,2026` })),
  )
}
