/*
 * Answers the oil server's calls about drums, the units that hold them, collection tasks and
 * collections. Reads go through `list`, which cuts a window from the rows; writes return a short
 * code, where '1' means done and other digits name a refusal. A unit's `operator` ties the writes
 * together: `gucollection` sets it, which makes the unit a collector's task, and a collection or a
 * release empties it. Collections start with `pay_status` '0', count against the collector's
 * prepayment, and are paid from the desk.
 */
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, move, round, when } from '../core/engine'
import { oil, type OilCall } from '../core/legacyServers'
import {
  agentName,
  collectors,
  drumsOf,
  isFull,
  isOfKind,
  oilAgents,
  type OilCollection,
  oilCollections,
  type OilDrum,
  oilDrums,
  oilPicture,
  oilRoutes,
  type OilUnit,
  oilUnits,
  readingsOf,
  regionNames,
  tasksOf,
  unpaidOf,
} from '../records/engineOil'

type Query = OilCall['query']

const tonnesPerBarrel = 0.18
/** Yuan that a collector's unpaid collections may add up to. */
const prepayment = 10000

/** Serves a list in windows. */
function list(path: string, rows: (call: OilCall) => Record<string, string | number>[]) {
  // The start is included and the end is not, so 0 and 10 give the first ten rows. Without
  // `endNum` the window is empty, because `slice` treats NaN as 0.
  oil(path, (call) =>
    rows(call).slice(Number(call.query['startNum']), Number(call.query['endNum'])),
  )
}

function fitsUnit(unit: OilUnit | undefined, query: Query): boolean {
  const { agent } = query
  // The unit register sends the agent as typed, the other lists send its id.
  if (agent && agent !== unit?.agent && !agentName(unit).includes(agent)) return false
  const matches = { companyName: 'has', provinceid: 'is', cityid: 'is', areaid: 'is' } as const
  // Wraps the unit in a one-row list to reuse the table filter. A drum without a unit becomes a
  // row with an empty id, so it can still appear when the query asks nothing about the unit.
  return filter([{ id: '', ...unit }], query, { ...matches, companyID: ['id', 'is'] }).length > 0
}

/**
 * Joining with line breaks keeps a search text from matching across the end of one field and the
 * start of the next.
 */
const mentions = ({ datadata = '' }: Query, ...texts: (string | undefined)[]) =>
  texts.join('\n').includes(datadata)
/**
 * The limit is inclusive. Without one everything passes; with one, a drum that has no unit fails.
 */
const isNear = (unit: OilUnit | undefined, { isnear }: Query) =>
  !isnear || (!!unit && unit.km <= Number(isnear))

const findUnits = (units: OilUnit[], query: Query) =>
  units.filter(
    (unit) =>
      fitsUnit(unit, query) && mentions(query, unit.companyName, unit.companyUser, unit.address),
  )

/**
 * Filters in three stages: the drum's own fields, the caller's test, then the unit's fields and
 * the free text. Returning an empty array inside `flatMap` drops the drum.
 */
function drumRows(query: Query, isWanted: (drum: OilDrum) => boolean) {
  return filter(oilDrums.rows, query, { iemi: 'has', sn: 'has' })
    .filter(isWanted)
    .flatMap((drum) => {
      const unit = oilUnits.find(drum.unitId)
      const fits =
        fitsUnit(unit, query) &&
        isNear(unit, query) &&
        mentions(query, drum.iemi, drum.sn, unit?.companyName)
      if (!fits) return []
      return {
        id: drum.id,
        iemi: drum.iemi,
        sn: drum.sn,
        agent: agentName(unit),
        ...regionNames(unit),
        unit: unit?.companyName ?? '',
        elect_count: drum.iemi && drum.volts,
        oil_count: drum.level,
        cumulative_oil: drum.tonnes,
        send_count: readingsOf(drum).length,
      }
    })
}

const taskRow = (unit: OilUnit) => ({
  unit: unit.id,
  unitname: unit.companyName,
  unituser: unit.companyUser,
  unitphone: unit.companyPhone,
  agent: agentName(unit),
  ...regionNames(unit),
  address: unit.address,
  Count1: drumsOf(unit.id).length,
  Count2: drumsOf(unit.id).filter(isFull).length,
  operator: unit.operator,
})

function collectionRow({ unitId, drumIds, ...collection }: OilCollection) {
  // Drums without an `iemi` are removed before both texts are built, so the two comma-separated
  // lists stay in step.
  const drums = drumIds.map((id) => oilDrums.get(id)).filter((drum) => drum.iemi)
  return {
    ...collection,
    unit: oilUnits.get(unitId).companyName,
    iemi: drums.map((drum) => drum.iemi).join(','),
    sn: drums.map((drum) => drum.sn).join(','),
    oil_count: collection.barrels,
    payimg_qrcode2d: '',
    payimg_img33d: '',
  }
}

/**
 * '4' means every status but '3'. '6' and '7' split status '1' by the repair flag: '7' wants drums
 * under repair, '6' the rest. Other values are compared as they are, and no value accepts every
 * drum.
 */
function hasStatus(drum: OilDrum, status = ''): boolean {
  if (status === '4') return drum.status !== '3'
  if (status === '6' || status === '7')
    return drum.status === '1' && drum.isRepair === (status === '7')
  return !status || drum.status === status
}

function serveLists() {
  list('/mobileoil!getFullList.do', ({ query }) =>
    drumRows(
      query,
      (drum) => isOfKind(drum, query['isxuni']) && drum.level >= Number(query['oilfull']),
    ),
  )
  list('/mobileoil!getAllList.do', ({ query }) =>
    drumRows(
      query,
      (drum) => hasStatus(drum, query['oil_status']) && (!query['isrepair'] || drum.isRepair),
    ),
  )
  list('/mobileoil!getStatusList.do', ({ query }) =>
    oilDrums.rows.filter((drum) => drum.iemi === query['iemi']).flatMap(readingsOf),
  )
  list('/mobileoil!getUnitList.do', ({ query }) =>
    findUnits(oilUnits.rows, query).map((unit) => ({
      CompanyID: unit.id,
      CompanyName: unit.companyName,
      CompanyUser: unit.companyUser,
      CompanyPhone: unit.companyPhone,
      ...regionNames(unit),
      address: unit.address,
    })),
  )
  list('/mobileoil!getMyTaskUnitList.do', ({ query, user }) =>
    findUnits(tasksOf(user), query).map(taskRow),
  )

  // Builds the handler for one kind of drum. A unit is listed as soon as one of its drums is of
  // that kind and reaches the level in `oil1`, or 1 if none is given.
  const nearby =
    (isxuni: string) =>
    ({ query }: OilCall) => {
      const holdsOil = (drum: OilDrum) =>
        isOfKind(drum, isxuni) && drum.level >= Number(query['oil1'] ?? 1)
      return findUnits(oilUnits.rows, query)
        .filter((unit) => isNear(unit, query) && drumsOf(unit.id).some(holdsOil))
        .map(taskRow)
    }
  list('/mobileoil!getNearOilUnitList.do', nearby('0'))
  list('/mobileoil!getNearXuniList.do', nearby('1'))

  list('/mobileoil!getCollectionList.do', ({ query, user }) =>
    filter(oilCollections.rows, query, { oil_status: ['pay_status', 'is'] })
      .filter((one) => !query['ismycreate'] || one.userId === user.id)
      .map(collectionRow),
  )

  list('/commonagent!getMapList.do', () => oilAgents)
  list('/commonroute!getMapList.do', () => oilRoutes)
  list('/commonvehicle!getMapList.do', ({ query }) => {
    // The set removes plates shared by several collectors, and the empty array drops collectors
    // without a vehicle.
    const plates = new Set(collectors().flatMap(({ carNum }) => carNum || []))
    return filter(
      [...plates].map((vehicleplate) => ({ vehicleplate })),
      query,
      { vehicleplate: 'has' },
    )
  })
  list('/commonaccountdata!getMapUser.do', () =>
    collectors().map(({ id, nickName }) => ({ UserId: id, UserName: nickName })),
  )
  list('/commoncompany!getMapList_ajax.do', ({ query }) =>
    findUnits(oilUnits.rows, query).map((unit) => ({
      CompanyId: unit.id,
      CompanyName: unit.companyName,
    })),
  )
}

/** Returns the amounts of a collection, or undefined when one is missing or malformed. */
function amountsOf({ barrels = '', price_oil = '', singlecopy = '', payimg_qrcode = '' }: Query) {
  // Barrels must be a whole number from 1 without leading zeros. The price takes at most two
  // decimals: 12.50 passes, 12.505 does not.
  const isValid = /^[1-9]\d*$/.test(barrels) && /^\d+(\.\d{1,2})?$/.test(price_oil) && payimg_qrcode
  return isValid ? { barrels, price_oil, singlecopy, payimg_qrcode } : undefined
}

/**
 * Records a collection for the given drums of one unit. All refusals come before the first write,
 * so a refused call changes nothing.
 */
function collect({ query, user }: OilCall, unitId: string | undefined, drumIds: string[]): string {
  const unit = oilUnits.find(unitId)
  const drums = drumsOf(unitId ?? '').filter((drum) => drumIds.includes(drum.id))
  const amounts = amountsOf(query)
  const { licenseplate, payimg_img22, payimg_img33 } = query
  // Only drums of this unit were kept above, so a differing length reveals an unknown id, a drum
  // from another unit or an id sent twice.
  if (!unit || drums.length !== drumIds.length) return '0'
  if (!amounts || !licenseplate || !payimg_img22 || !payimg_img33) return '0'
  // A unit without an operator may be collected by anyone; a reserved one only by its operator.
  if (unit.operator && unit.operator !== user.id) return '2'
  // A very recent collection that shares a drum blocks this one, so a request sent twice is not
  // recorded twice. Comparing the times as text requires a format that sorts chronologically.
  const recent = oilCollections.rows.filter((one) => one.create_time > when(0, -2 / 60))
  if (recent.some((one) => one.drumIds.some((id) => drumIds.includes(id)))) return '3'
  // The new price counts too: with 9500 unpaid, 500 more reaches the limit and passes, while 501
  // is refused.
  const owed = [amounts, ...unpaidOf(user)].reduce((sum, one) => sum + Number(one.price_oil), 0)
  if (owed > prepayment) return '7'

  oilCollections.add({
    ...amounts,
    unitId: unit.id,
    drumIds,
    userId: user.id,
    create_time: when(),
    licenseplate,
    pay_status: '0',
    pay_create_username: '',
    pay_create_time: '',
    payimg_img22d: '',
  })
  // The drums are emptied and share the amount equally: 3 barrels from 2 drums add 3 × 0.18 / 2 =
  // 0.27 tonnes to each.
  for (const drum of drums) {
    drum.level = 0
    drum.tonnes = round(drum.tonnes + (Number(amounts.barrels) * tonnesPerBarrel) / drums.length)
  }
  unit.operator = ''
  return '1'
}

function release(unit: OilUnit | undefined): string {
  if (!unit?.operator) return '0'
  unit.operator = ''
  return '1'
}

function serveWrites() {
  oil('/oilcollect!gocollectionyes.do', (call) => {
    const { dataid = '' } = call.query
    return collect(call, oilDrums.find(dataid)?.unitId, [dataid])
  })
  oil('/oilcollect!gocollectionyes_all.do', (call) =>
    collect(call, call.query['unit'], (call.query['alldataid'] ?? '').split(',')),
  )
  // The search covers only the caller's unpaid collections, so a paid one can no longer be
  // altered. All amount fields are replaced together.
  oil('/oilcollect!updatecollection.do', ({ query, user }) => {
    const collection = unpaidOf(user).find(({ id }) => id === query['dataid'])
    const amounts = amountsOf(query)
    if (!collection || !amounts) return '0'
    Object.assign(collection, amounts)
    return '1'
  })
  // Reserves a unit for a collector. '0' means that one of them is unknown, '2' that the unit is
  // already taken or has no full drum of the requested kind.
  oil('/oilinfo!gucollection.do', ({ query }) => {
    const unit = oilUnits.find(query['unit'])
    const collector = collectors().find(({ id }) => id === query['operator'])
    if (!unit || !collector) return '0'
    const hasFullDrum = drumsOf(unit.id).some(
      (drum) => isOfKind(drum, query['isxuni']) && isFull(drum),
    )
    if (unit.operator || !hasFullDrum) return '2'
    unit.operator = collector.id
    return '1'
  })
  oil('/oilinfo!guretrieve.do', ({ query }) => release(oilUnits.find(query['unit'])))
  // Unlike `guretrieve`, this gives back only a unit among the caller's own tasks, and only with a
  // text in `datadata`.
  oil('/oilcollect!gocollection_backall.do', ({ query, user }) =>
    query['datadata'] ? release(tasksOf(user).find(({ id }) => id === query['unit'])) : '0',
  )
  oil(
    '/oillog!addoildatalog.do',
    ({ query: { dataid, data_type: type = '', data_data: text } }) => {
      const drum = oilDrums.find(dataid)
      if (!drum || !/^[1-4]$/.test(type) || !text) return '0'
      drum.logs.push({ type, text })
      return '1'
    },
  )
}

export default function engineOilArea(_api: Api, desk: Desk): void {
  serveLists()
  serveWrites()

  desk.get('oil-collections', () => oilCollections.rows.map(collectionRow))
  desk.post('oil-collections/pay', ({ id }) => {
    const collection = oilCollections.get(id)
    // '0' is the sole starting state passed here; the payment details are filled in after the
    // move.
    move(collection, 'pay_status', { from: ['0'], to: '1' })
    Object.assign(collection, {
      pay_create_username: '陈芳',
      pay_create_time: when(),
      payimg_img22d: oilPicture('付款凭证'),
    })
  })
}
