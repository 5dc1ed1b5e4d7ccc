/*
 * Serves the three papers that hang on one delivery: weigh ticket, settlement and warehouse order.
 * Lists start from the deliveries whose paper exists and which the user may read, then narrow them
 * by status, search text and date. Approvals of all three kinds meet in `decideAll`, which checks
 * access, records the decision and notifies whoever is next. Keepers can also amend a ticket
 * within limits, and approving a settlement can change its prices, after which its sums are
 * computed again.
 */
import type { PoundTicket } from '../../../src/api/stockFlow/poundListApi'
import type { StockOrder } from '../../../src/api/stockFlow/stockIncomeConfirmApi'
import type {
  Settlement,
  SettlementVariety,
} from '../../../src/api/stockFlow/stockIncomePaymentApi'
import {
  settlementSums,
  withDeduction,
  withPrice,
} from '../../../src/components/system/stockFlow/settlement'
import { Role } from '../../../src/utils/roles'
import { restricted } from '../core/access'
import type { Api, Call } from '../core/api'
import { filter, page, pick, refuse, round, type Values } from '../core/engine'
import { type Account, accounts, isCollectorStaff } from '../records/accounts'
import { dictionary } from '../records/dictionaries'
import {
  decide,
  type Decision,
  deliveries,
  isDue,
  mayRead,
  type PaperKind,
  tellNext,
} from '../records/stockFlow'
import { type Delivery, withTaxes } from '../records/stockPapers'

/** Weigh tickets, settlements and warehouse orders of the collection business. */
export default function stockFlowArea(server: Api): void {
  const api = restricted(server, isCollectorStaff)
  // Single lookup for reading and deciding: a delivery the user may not read is refused as if it
  // did not exist.
  const own = (id: unknown, user: Account): Delivery => {
    const delivery = deliveries.get(id)
    return mayRead(user, delivery) ? delivery : refuse('数据不存在')
  }
  const withPaper = (user: Account, kind: PaperKind) =>
    deliveries.rows.filter((one) => one[kind] && mayRead(user, one))

  /** "DCL" is pending for the acting role; "YQR" is handled by the user. */
  const office = (kind: PaperKind, { user, role, query }: Call) =>
    withPaper(user, kind).filter((one) => {
      // A paper that has come back to the user counts as pending only, even when the user's name
      // is already in its history. Any status other than "DCL" selects the handled papers.
      const waits = isDue(one, kind, role)
      const history = one[kind]?.processRecordVoList ?? []
      return query['status'] === 'DCL'
        ? waits
        : !waits && history.some((step) => step.createName === user.nickName)
    })

  // Matches the ticket number or the other party's name, which is `companyName` on some papers and
  // `supplierName` on the rest. Without search text the empty string matches every paper.
  const found = (query: Values, paper: PoundTicket | Settlement | StockOrder) =>
    [paper.poundId, 'companyName' in paper ? paper.companyName : paper.supplierName].some((text) =>
      text.includes(String(query['query'] ?? '')),
    )

  const decideAll = (kind: PaperKind, ids: unknown, user: Account, decision: Decision) => {
    // All ids are resolved before the first decision, so one unreadable delivery stops the batch
    // while nothing has changed. A value that is not an array counts as an empty selection.
    const all = (Array.isArray(ids) ? ids : []).map((id) => own(id, user))
    if (!all.length) refuse('请选择数据！')
    for (const delivery of all) {
      // The decision comes first so that `tellNext` sees the delivery in its new state.
      decide(delivery, kind, user, decision)
      tellNext(delivery)
    }
  }

  // Weigh tickets.

  const tickets = (rows: Delivery[], query: Values) =>
    page(
      filter(
        rows.map((one) => one.ticket).filter((one) => found(query, one)),
        query,
        { beginTime: ['createTime', 'has'] },
      ),
      query,
    )
  // Shows every readable ticket, optionally of one ticket status, whereas the `list` route below
  // sorts them into pending and handled for the acting role.
  api.get('/biz/poundList/getPoundList', ({ query, user }) => {
    const wanted = (one: Delivery) => !query['status'] || one.ticket.status === query['status']
    return tickets(withPaper(user, 'ticket').filter(wanted), query)
  })
  api.get('/biz/poundList/list', (call) => tickets(office('ticket', call), call.query))
  api.get('/biz/poundList/:id', ({ params, user }) => own(params['id'], user).ticket)

  // Despite its singular name, `poundId` must hold an array of ids here; in `updateData` it is a
  // single id.
  const approveTicket = ({ body, user }: Call) =>
    decideAll('ticket', body['poundId'], user, decisionOf(body))
  api.post('/biz/poundList/approve', approveTicket)
  api.post('/bizpc/poundList/approve', approveTicket)

  api.post('/bizpc/poundList/updateData', ({ body, user, role }) => {
    const { ticket } = own(body['poundId'], user)
    if (role !== Role.warehouseKeeper) refuse('当前操作没有权限', 403)
    if (!['WTS', 'YBH', 'YCH'].includes(ticket.status)) refuse('当前状态不允许该操作！')
    // Only the listed fields are taken from the body. Details of the company, vehicle and driver
    // can be changed just for tickets of type ZZRK.
    const given = pick<PoundTicket, keyof PoundTicket>(body, [
      'grossWeight',
      'tareWeight',
      'childList',
      ...(ticket.inOutType === 'ZZRK'
        ? (['companyName', 'palteNum', 'driverName', 'cardId', 'phoneId'] as const)
        : []),
    ])
    const rows = given.childList ?? []
    const net = round(Number(given.grossWeight) - Number(given.tareWeight), 2)
    const whole = round(
      rows.reduce((sum, row) => sum + Number(row.netWeight ?? 0), 0),
      2,
    )
    // The net weight is fixed once recorded; gross and tare may only move together. With a net of
    // 8.3, changing 12.5 and 4.2 to 12.6 and 4.3 is accepted, but changing the gross alone is
    // refused.
    if (net !== Number(ticket.netWeight)) refuse('净重与入库时不一致')
    // The varieties must add up to the same net weight, compared after both were rounded to two
    // decimals. The check applies only when rows were sent.
    if (rows.length && whole !== net) refuse('合计净重与净重不一致')
    Object.assign(ticket, given, { totalWeight: whole })
    if (ticket.inOutType !== 'ZZRK') return
    // The driver's name stands in when the company name is empty, which is why this uses `||` and
    // not `??`. Supplier, title and user name are then rewritten so that they agree with the
    // edited ticket.
    const supplierName = ticket.companyName || ticket.driverName
    Object.assign(ticket, {
      companyName: supplierName,
      supplierName,
      title: `${supplierName}过磅单`,
      userName: ticket.driverName,
    })
  })

  // Settlements.

  const settlements = (rows: Delivery[], query: Values) =>
    page(
      filter(
        rows.map((one) => one.payment!).filter((one) => found(query, one)),
        query,
        { date: ['receiptTime', 'has'] },
      ).map(({ childList, ...row }) => {
        // The page shows one flat row per settlement, so the first variety's payment id, price,
        // deduction and remark are lifted out of the child list. With no varieties the remark is
        // empty and the others stay undefined.
        const { paymentId, originTaxPrice, deductFee, remark = '' } = childList?.[0] ?? {}
        return { ...row, paymentId, originTaxPrice, deductFee, remark }
      }),
      query,
    )
  api.get('/biz/stockIncomePayment/list', (call) =>
    settlements(office('payment', call), call.query),
  )
  api.get('/biz/stockIncomePayment/getListBySalesmanMain', ({ query, user }) => {
    const wanted = (one: Delivery) => !query['status'] || one.payment?.status === query['status']
    return settlements(withPaper(user, 'payment').filter(wanted), query)
  })
  api.get(
    '/biz/stockIncomePayment/getInfoByPoundId',
    ({ query, user }) => own(query['poundId'], user).payment,
  )
  api.post('/biz/stockIncomePayment/approveByPoundId', ({ body, user }) =>
    decideAll('payment', body['poundIds'], user, decisionOf(body)),
  )

  /**
   * The office may correct price, deduction and remark when approving; the server recomputes the
   * sums.
   */
  const correct = (payment: Settlement, given: Partial<SettlementVariety>[]) => {
    // Rows are matched by payment id; a variety without a submitted change is kept as it is.
    payment.childList = payment.childList?.map((row) => {
      const change = given.find((one) => one.paymentId === row.paymentId)
      if (!change) return row
      const { originTaxPrice, deductFee, remark = row.remark } = change
      // Compared as numbers, so a price sent back as "5.00" for a stored 5 does not trigger
      // repricing.
      const isNew = Number(originTaxPrice) !== Number(row.originTaxPrice)
      const priced = isNew ? withPrice(row, originTaxPrice) : row
      // The order matters: the deduction works on the repriced row, and taxes are taken from the
      // result of both.
      return { ...withTaxes(withDeduction(priced, deductFee)), remark }
    })
    // Runs after the rows are replaced, because the totals must come from the corrected varieties.
    Object.assign(payment, settlementSums(payment.childList ?? []))
  }
  api.post('/bizpc/stockIncomePayment/approve', ({ body, user }) => {
    // Each entry stands for one variety, so several entries can belong to the same settlement.
    const given = body['incomeConfirmIds'] as (Partial<SettlementVariety> & { poundId?: string })[]
    const { status, signature, approvalOpinion: remark } = body
    const ofRow = (paymentId: unknown) =>
      deliveries.rows.find((one) =>
        one.payment?.childList?.some((row) => row.paymentId === paymentId),
      )
    // The set reduces varieties to deliveries: two payment ids of one settlement lead to one
    // decision, not two. An id found in no settlement refuses the request before anything is
    // decided.
    const all = [...new Set(given.map((one) => ofRow(one.paymentId) ?? refuse('数据不存在')))]
    // The search above covers all deliveries; the user's right to each one is checked when
    // `decideAll` looks it up by id.
    decideAll(
      'payment',
      all.map((one) => one.id),
      user,
      {
        status,
        signature,
        remark,
        // Corrections take effect only with the status YQR; for any other status the submitted
        // prices are ignored. Every settlement receives the full list and picks its own rows by
        // payment id.
        amend: ({ payment }) => status === 'YQR' && correct(payment!, given),
      },
    )
  })

  // Warehouse orders.

  api.get('/biz/stockIncomeConfirm/list', (call) => {
    const { query } = call
    // A missing operation type counts as 0. Both sides of the later comparison are turned into
    // numbers, so a boolean `isOut` would match 0 or 1.
    const type = Number(query['operationType'] ?? 0)
    const rows = office('receipt', call)
      .filter((one) => Number(one.isOut) === type)
      .filter(({ ticket }) => isOfKind(ticket, query))
      .filter((one) => !query['affWarehouseId'] || one.warehouseId === query['affWarehouseId'])
      .map((one) => one.receipt!)
      .filter((one) => found(query, one))
    return page(rows, query)
  })
  api.get(
    '/biz/stockIncomeConfirm/getInfoByPoundId',
    ({ query, user }) => own(query['poundId'], user).receipt,
  )
  api.get('/bizpc/stockIncomeConfirm/getNodeInfo', () => {
    // Only the first role of an account counts, the one that switching roles moves to the front.
    // Someone who holds the wanted role further down the list is not named.
    const withRole = (...roles: string[]) =>
      accounts.rows
        .filter((one) => roles.includes(one.roles[0] ?? ''))
        .map(({ nickName, userName }) => ({ nickName, userName }))
    return {
      poundList: withRole(Role.warehouseKeeper),
      paymentList: withRole(Role.batteryCollector, Role.oilCollector),
      confirmList: withRole(Role.warehouseKeeper),
    }
  })
  api.post('/bizpc/stockIncomeConfirm/approve', ({ body, user }) => {
    const { status, approvalOpinion: remark, nodeReturn } = body
    decideAll('receipt', body['poundIds'], user, { status, remark, nodeReturn })
  })
}

/**
 * Passes on just these three values, so other body fields never reach `decide` through it.
 */
const decisionOf = ({ status, remark, signature }: Values): Decision => ({
  status,
  remark,
  signature,
})

/** A kind of waste, and one of its varieties when the codes differ. */
function isOfKind(ticket: PoundTicket, { ylRegisterType: kind, specsCode: code }: Values): boolean {
  // Without a kind no filter applies, and a variety code alone has no effect.
  if (!kind) return true
  const varieties = ['social_source_battery_type', 'social_source_oil_type'].flatMap(dictionary)
  // The ticket stores the variety's label, not its code, so the code is translated through both
  // dictionaries. A code found in neither leaves the variety undefined, and then the kind alone
  // decides.
  const variety = varieties.find((one) => one.dictValue === code)?.dictLabel
  const specs = ticket.childList?.map((row) => row.specs) ?? []
  return ticket.ylRegisterType === kind && (!variety || specs.includes(variety))
}
