/*
 * Takes a producer's stored waste from the transfer application through scanning and departure to
 * the weighbridge ticket. The Package record is the shared state: applyStatus tells whether a
 * transfer was applied for, place moves between ZK, YSM and YCK, and a ticket is opened on
 * departure. Steps from packageMoves drive these changes through move, and a haul with the
 * package's id follows along. The api routes that touch packages find them through own, which
 * keeps to the caller's company, while the desk actions search all packages.
 */
import type { DeliveryOrder } from '../../../src/api/deliveryOrderApi'
import type { TransitForm, TransitInfo } from '../../../src/api/producerTransitApi'
import type { ReturnOrder } from '../../../src/api/wasteCommonApi'
import type { WeightList } from '../../../src/api/weightListApi'
import { companies, type Account } from '../records/accounts'
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, move, page, refuse, Reply, round, table, today, when } from '../core/engine'
import { total } from '../core/sums'
import { packageMoves, packages, transitOf, type Package } from '../records/producers'
import { hauls, moves as haulMoves } from '../records/transportHome'

/** Units that take waste, with their licences. */
const receivers = [
  { ...companies.disposal, licence: 'BJ110112402', codes: ['09', '49', '34'], weight: 60 },
  { ...companies.recycler, licence: 'BJ110111401', codes: ['17', '49'], weight: 25 },
]

/**
 * The last two characters of a waste code decide: one ending in 49 suits both receivers, one
 * ending in 17 only the recycler, and one ending in 08 neither.
 */
const mayTake = (receiver: (typeof receivers)[number], code: string) =>
  receiver.codes.includes(code.slice(-2))

/**
 * Up to three return orders are derived from packages that are applied for and still in store. The
 * limit of three belongs with the three node values below; a fourth row would find no node. The
 * assertions on transit count on its fields being filled for every applied-for package.
 */
const returns = table<ReturnOrder>(() =>
  packages.rows
    .filter((row) => row.applyStatus === 'YSQ' && row.place === 'ZK')
    .slice(0, 3)
    .map((row, at) => {
      const { transit } = row
      // The first two orders stay open with status 0. The third has status 1 and its acceptor's
      // audit set to 1.
      const isOpen = at < 2
      return {
        id: `TD${row.id}`,
        code: transit.transitCode!,
        applyItem: at % 2 ? '2' : '1',
        returnReason: at % 2 ? '车辆年检，申请延后两天。' : '道路封闭，无法按时到达。',
        driver: transit.driver!,
        driverPhone: transit.driverPhone!,
        returnTime: when(-at, -2),
        fromCompanyName: companies.producer.companyName,
        fromOperatorName: '何建平',
        fromContactPhone: '13800000021',
        acceptCompanyName: transit.receiveCompanyName!,
        acceptOperatorName: transit.receiveUserName!,
        acceptContactPhone: transit.receiveUserPhonenumber!,
        hsContactUser: transit.receiveUserName!,
        wasteName: row.wasteName,
        wasteType: row.wasteType,
        storageWeight: row.weight,
        transitTime: transit.transitTime!,
        node: [1, 3, 4][at]!,
        status: isOpen ? 0 : 1,
        ysAuditStatus: at ? 1 : 0,
        acceptAuditStatus: isOpen ? 0 : 1,
        fromAuditStatus: 0,
      }
    }),
)

/** Stored waste on its way out: applied for, scanned, gone, and weighed by whoever received it. */
export default function producerTransitArea(api: Api, desk: Desk): void {
  // Limits a lookup to the caller's company, so a package of another company looks the same as one
  // that does not exist.
  const own = ({ company }: Account) =>
    packages.rows.filter((row) => row.companyId === company.companyId)
  const byCode = ({ user }: Pick<Call, 'user'>, code: unknown) =>
    own(user).find((row) => row.figureCode === code)
  // One matching text is enough, and a null or undefined text counts as no match.
  const has = (word: unknown, ...texts: (string | null | undefined)[]) =>
    texts.some((text) => text?.includes(String(word ?? '')))

  // Transfers.
  const listed = ({ transit, place, createTime, ...row }: Package) => ({
    ...row,
    receiptTime: createTime,
    receiveCompanyName: transit.receiveCompanyName,
    transitTime: transit.transitTime,
    know: place === 'YCK' ? 'Y' : 'N',
  })
  const transit = '/biz/waste/transitOrder'
  api.post(`${transit}/applyList`, ({ body, query, user }) => {
    const rows = filter(own(user), body, { status: ['applyStatus', 'in'] }).filter((row) =>
      has(body['code'], row.wasteName, row.wasteCode, row.figureCode),
    )
    // The sum covers all that the company still holds, whatever the search; only the rows follow
    // the filters.
    const stock = own(user).filter((row) => row.place !== 'YCK')
    return new Reply({
      rows: { code: 200, ...page(rows.map(listed), query).body },
      sum: total(stock),
    })
  })
  api.get(`${transit}/genGetOrgList`, ({ query }) => {
    // One receiver must take every code in the comma-separated list. Codes ending in 17 and 49
    // together leave only the recycler; 17 and 34 together leave nobody.
    const codes = String(query['wasteCode'] ?? '').split(',')
    return receivers
      .filter((one) => codes.every((code) => mayTake(one, code)))
      .map((one) => ({
        text: `${one.companyName}（${one.licence}）`,
        value: one.licence,
        address: '北京市大兴区机电路8号危废间门口',
        children: [
          {
            value: `HT-${one.licence}`,
            children: codes.map((value) => ({ value, contractWeight: one.weight })),
          },
        ],
      }))
  })
  api.post(`${transit}/cfApplyTransit`, (call) => {
    const form = call.body as unknown as TransitForm
    const receiver =
      receivers.find((one) => one.licence === form.cfLicenseNumber) ?? refuse('请选择危废去向')
    // Dates are compared as text, and today itself is accepted.
    if (!form.transitTime || form.transitTime < today()) refuse('请选择今天以后的拉运日期')
    if (!form.address) refuse('请填写收运地点')
    // An unknown code refuses the whole form, and so does a code that the receiver cannot take.
    // Both checks come before the loop, so such a form changes no package.
    const rows = form.transitListVoList.map(
      (one) => byCode(call, one.figureCode) ?? refuse('数据不存在'),
    )
    if (!rows.length) refuse('请选择需要转运的危废')
    if (rows.some((row) => !mayTake(receiver, row.wasteCode))) refuse('该单位不能接收所选危废')
    for (const row of rows) {
      // The status moves first: if that throws, this package keeps its old transit data and gets
      // no haul.
      move(row, 'applyStatus', packageMoves.apply)
      row.transit = transitOf(receiver.companyName, form.transitTime, when())
      const { id, wasteName, weight } = row
      // The haul shares the package's id, which is how verify finds it again on departure.
      hauls.add({ id, wasteName, weight, day: form.transitTime, state: 'YPC' })
    }
  })
  api.get(`${transit}/getTranitInfo`, (call) => {
    const row = byCode(call, call.query['figureCode']) ?? refuse('数据不存在')
    const { figureCode, wasteName, wasteType, wasteCode, weight, createTime } = row
    return {
      figureCode,
      wasteName,
      wasteType,
      wasteCode,
      weight,
      receiveTime: createTime,
      ...row.transit,
    } satisfies TransitInfo
  })
  api.post(`${transit}/editTranit`, (call) => {
    const row = byCode(call, call.body['figureCode']) ?? refuse('数据不存在')
    const transitTime = String(call.body['transitTime'] ?? '')
    // The date can change only between application and departure. The check also supports the
    // assertion on the next line, since applying is what fills in transitTime.
    if (row.applyStatus !== 'YSQ' || row.place === 'YCK') refuse('当前状态不允许该操作！')
    // Keeping the same date is refused as well as moving to an earlier one.
    if (transitTime <= row.transit.transitTime!) refuse('新的日期必须晚于原预约日期')
    // The spread carries over the receiver, vehicle and the other transit fields, so that only the
    // date changes.
    row.transit = { ...row.transit, transitTime }
  })
  // Without a type it lists who may receive waste.
  api.get('/biz/app/company/getList', ({ query }) =>
    (query['companyType']
      ? filter(Object.values(companies), query, { companyType: 'is' })
      : receivers
    ).map(({ companyId, companyName }) => ({
      id: companyId,
      companyName,
      address: '北京市房山区循环产业园2号',
    })),
  )

  // The transport company's name is in the list for each row, so that company sees every return
  // order, while others see those they send or accept.
  const returned = ({ company }: Account) =>
    returns.rows.filter((row) =>
      [row.fromCompanyName, row.acceptCompanyName, companies.transport.companyName].includes(
        company.companyName,
      ),
    )
  api.get('/biz/returnOrder/list', ({ query, user }) =>
    page(
      filter(returned(user), query, {
        status: 'is',
        wasteName: 'has',
        fromCompanyName: 'has',
        acceptCompanyName: 'has',
        driver: 'has',
        returnTime: 'has',
      }),
      query,
    ),
  )
  // The search runs over the orders visible to the caller, so the id of somebody else's order
  // finds nothing.
  api.get('/biz/returnOrder/:id', ({ params, user }) =>
    returned(user).find((row) => row.id === params['id']),
  )

  // The way out of the store.
  const delivery = (row: Package): DeliveryOrder => ({
    id: row.id,
    figureCode: row.figureCode,
    wasteName: row.wasteName,
    wasteType: row.wasteType,
    wasteCode: row.wasteCode,
    receiveCompanyName: row.transit.receiveCompanyName ?? '',
    trackingNumber: row.transit.transitCode ?? '',
    carNumber: row.transit.trackCarNumber ?? '',
    weight: row.weight,
    ...(row.place === 'YCK' && {
      checkWeight: row.checkWeight!,
      remark: row.remark ?? '',
      deliveryTime: row.deliveryTime!,
    }),
  })
  const deliveries = '/biz/waste/deliveryOrder'
  // The place selects the stage: ZK for packages still in store, YSM for scanned ones, YCK for
  // those gone. The search comes after the mapping because carNumber and trackingNumber are names
  // that delivery gives to transit fields.
  const waiting = ({ user, query }: Pick<Call, 'user' | 'query'>, place: Package['place']) =>
    own(user)
      .filter((row) => row.place === place && row.applyStatus === 'YSQ')
      .map(delivery)
      .filter((row) => has(query['value'], row.wasteName, row.carNumber, row.trackingNumber))

  // The scanned packages are returned whole, with their number as the total, while the other two
  // lists are paged.
  api.get(`${deliveries}/loadSweep`, (call) => {
    const data = waiting(call, 'YSM')
    return new Reply({ data, total: data.length })
  })
  api.get(`${deliveries}/manual`, (call) => page(waiting(call, 'ZK'), call.query))
  // Sorted by latest departure. Only this list can be, because delivery adds deliveryTime to YCK
  // rows alone.
  api.get(`${deliveries}/getDeliveryInfo`, (call) =>
    page(
      waiting(call, 'YCK').sort((a, b) => b.deliveryTime!.localeCompare(a.deliveryTime!)),
      call.query,
    ),
  )
  api.post(`${deliveries}/sweep`, (call) => {
    // Only the first posted code is handled, so each request scans one package.
    const [given] = call.body as unknown as { figureCode: string }[]
    const row = byCode(call, given?.figureCode) ?? refuse('没有找到该二维码对应的危废！')
    // A package that has already left is reported in failList, whereas an unknown code or a
    // missing application ends the call with a refusal.
    if (row.place === 'YCK') return { okList: [], failList: [given] }
    if (row.applyStatus !== 'YSQ') refuse('该危废还没有转运申请，请先发起转运申请！')
    move(row, 'place', packageMoves.scan)
    return { okList: [delivery(row)], failList: [] }
  })
  // Takes a package back off the scanned list. It is named by its id here, while sweep expects the
  // figureCode.
  api.post(`${deliveries}/sweepDeletePitch`, ({ body, user }) =>
    move(
      own(user).find((row) => row.id === body['id']) ?? refuse('数据不存在'),
      'place',
      packageMoves.putBack,
    ),
  )
  api.post(`${deliveries}/verify`, ({ body, user }) => {
    // The whole batch is checked before any package moves, so a row that fails a check here keeps
    // the entire batch in store.
    const given = (body as unknown as DeliveryOrder[]).map((one) => {
      const row = own(user).find(({ id }) => id === one.id) ?? refuse('数据不存在')
      const checkWeight = Number(one.checkWeight)
      if (row.applyStatus !== 'YSQ' || row.place === 'YCK') refuse('当前状态不允许该操作！')
      // The negated form also catches text that is no number: 'abc' becomes NaN, and NaN > 0 is
      // false.
      if (!(checkWeight > 0)) refuse('出库重量必须大于0')
      // A stored weight of 2 checked out as 1.9 needs a remark; checked out as 2 it needs none.
      if (checkWeight !== row.weight && !one.remark) refuse('请填写出入库重量偏差说明！')
      return { row, checkWeight, remark: one.remark ?? '' }
    })
    if (!given.length) refuse('请选择出库数据')
    for (const { row, checkWeight, remark } of given) {
      move(row, 'place', packageMoves.leave)
      // Departure opens the ticket at DFQ. The weigh and cfEdit steps later move the status of
      // this same object.
      Object.assign(row, { checkWeight, remark, deliveryTime: when(), ticket: { status: 'DFQ' } })
      const haul = hauls.find(row.id)
      // A package may have no haul, in which case it leaves on its own.
      if (haul) move(haul, 'state', haulMoves.leave)
    }
  })
  // Offers just the packages that sweep can move on: applied for, but not yet scanned.
  desk.codes('产废标签', () =>
    packages.rows
      .filter((row) => row.applyStatus === 'YSQ' && row.place === 'ZK')
      .map((row) => ({ name: `${row.wasteName} ${row.weight}吨`, code: row.figureCode })),
  )

  // Weighbridge tickets.
  const ticket = ({ ticket, ...row }: Package): WeightList & { wasteId: string } => ({
    id: row.id,
    wasteId: row.wasteId,
    status: 'DFQ',
    ...ticket,
    cfFigureCode: row.figureCode,
    wasteName: row.wasteName,
    wasteType: row.wasteType,
    cfDeliveryWeight: row.checkWeight!,
    hsCompanyName: row.transit.receiveCompanyName!,
    trackingCompanyName: row.transit.trackingCompanyName!,
    deliveryTime: row.deliveryTime!,
  })
  const tickets = '/biz/waste/weightList'
  // Packages without a ticket are dropped before the mapping, which would otherwise give them the
  // default status DFQ.
  api.get(`${tickets}/cfGetList`, ({ query, user }) =>
    page(
      filter(
        own(user)
          .filter((row) => row.ticket)
          .map(ticket),
        query,
        { cfFigureCode: 'is', wasteId: 'is', status: 'in' },
      ),
      query,
    ),
  )
  api.put(`${tickets}/cfEdit`, ({ body, user }) => {
    const ids = (body as unknown as { id: string }[]).map((one) => one.id)
    // Ids outside the caller's own packages are passed over, and the call is refused only when
    // none remain.
    const rows = own(user).filter((row) => ids.includes(row.id))
    if (!rows.length) refuse('请选择数据')
    for (const row of rows) move(row.ticket!, 'status', packageMoves.agree)
  })
  // The plant weighs what has arrived and sends its ticket.
  desk.post('waste/weigh', ({ figureCode, weight, remark }) => {
    // The search covers every company's packages, as a desk action has no producer's account to go
    // by.
    const row = packages.rows.find((one) => one.figureCode === figureCode)
    if (!row?.ticket) refuse('没有这张磅单')
    move(row.ticket, 'status', packageMoves.weigh)
    // When no weight is given, the producer's checkWeight stands in for it. A given 0 is kept,
    // since ?? replaces only null and undefined.
    row.ticket.hsReceiptWeight = round(Number(weight ?? row.checkWeight))
    row.ticket.remark = String(remark ?? '')
  })
}
