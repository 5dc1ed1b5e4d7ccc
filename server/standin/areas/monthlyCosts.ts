import { approvers } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { actorOf, ApprovalChain, type ApprovalKind, type SeedOptions } from '../core/approvalChain'
import { filter, page, round, type Row, type Table, table, when } from '../core/engine'
import { pdf } from '../core/spreadsheet'
import { accountOf, companies } from '../records/accounts'

/** What commission tables and transport-cost settlements have in common. */
interface Statement extends Row {
  title: string
  preparer: string
  createTime: string
  /** Lists read `states`, the stamp of the details page reads `status`. */
  states?: string
  status?: string
  childNode?: number
  approvalProcessRecordVos?: object[]
}

interface Commission extends Statement {
  commissionMonth: string
  invoiceAmount: string
  commissionPaymentAmount: string
}

interface TransportCost extends Statement {
  month: string
  initiatorName: string
  transportationUnitName: string
  transportationSettlementPrice: string
}

const states = {
  open: { states: 'SBZ', status: 'SPZ' },
  passed: { states: 'YWC', status: 'YWC' },
  rejected: { states: 'BH', status: 'YBH' },
  withdrawn: { states: 'CH', status: 'YCH' },
}

const chainOf = (chain: readonly string[], message?: ApprovalKind<Statement>['message']) =>
  new ApprovalChain<Statement>({
    chain,
    historyKey: 'approvalProcessRecordVos',
    fields: ({ outcome, node }) => ({ ...states[outcome], childNode: node }),
    allowsEarly: true,
    message,
  })

const commissionChain = chainOf(approvers.commission)
const transportChain = chainOf(approvers.transportCost, () => ({
  type: 'transportationCost',
  name: '运输成本结算单',
}))

/** Returns the first day of the month `count` months ago. */
function monthsAgo(count: number): string {
  const now = new Date()
  return new Date(Date.UTC(now.getFullYear(), now.getMonth() - count)).toISOString().slice(0, 10)
}

/** `waiting` records at the first step, then one at each later step and one for each ending. */
const stages = (waiting: number): SeedOptions[] => [
  ...Array.from({ length: waiting }, () => ({})),
  ...[1, 2, 3, 4, 5, Infinity].map((passes) => ({ passes })),
  { passes: 1, end: 'rejected' },
  { end: 'withdrawn' },
]

function statement(id: number, phone: string, daysAgo: number) {
  const applicant = accountOf(phone)!
  const { nickName } = applicant
  const row = { id: String(id), title: nickName, preparer: nickName, createTime: when(-daysAgo) }
  return { applicant, row }
}

const commissions = table<Commission>(() =>
  stages(22).map((options, at) => {
    const daysAgo = 1 + at
    const { applicant, row } = statement(71001 + at, `138000000${at % 2 ? 17 : '07'}`, daysAgo)
    const invoiced = 186400.5 + ((at * 37) % 23) * 8150
    const commission: Commission = {
      ...row,
      commissionMonth: monthsAgo(1 + Math.floor(at / 2)),
      invoiceAmount: invoiced.toFixed(2),
      commissionPaymentAmount: round(invoiced * 0.025, 2).toFixed(2),
    }
    commissionChain.seed(commission, applicant, { ...options, daysAgo })
    return commission
  }),
)

const transportCosts = table<TransportCost>(() =>
  stages(3).map((options, at) => {
    const daysAgo = 1 + at
    const { applicant, row } = statement(72001 + at, '13800000004', daysAgo)
    const cost: TransportCost = {
      ...row,
      initiatorName: row.preparer,
      month: monthsAgo(1 + Math.floor(at / 2)),
      transportationUnitName: at % 2 ? '京运特种物流有限公司' : companies.transport.companyName,
      transportationSettlementPrice: (23860.5 + ((at * 29) % 13) * 1240).toFixed(2),
    }
    transportChain.seed(cost, applicant, { ...options, daysAgo, notifies: at >= 2 })
    return cost
  }),
)

/** Monthly commission tables and transport-cost settlements, which are made on the desktop. */
export default function monthlyCostArea(api: Api): void {
  function serve<T extends Statement>(
    root: string,
    records: Table<T>,
    chain: ApprovalChain<Statement>,
    print: (row: T) => Parameters<typeof pdf>,
  ) {
    api.get(`${root}/list`, ({ query, user }) => {
      const rows = chain.tab(records.rows, query['status'], actorOf(user, query['role']))
      return page(filter(rows, query, { preparer: 'has' }), query)
    })
    api.get(`${root}/:id`, ({ params, user }) => chain.read(records.get(params['id']), user))
    api.get(`${root}/downloadPdf`, ({ query, user }) => {
      const row = records.get(query['id'])
      chain.read(row, user)
      return pdf(...print(row))
    })
    api.post(`${root}/auditBatch`, ({ body, user }) => {
      const { list, role, states, remark } = body
      chain.decideAll(records.rows, list, actorOf(user, role), states, remark)
    })
  }

  serve('/crmApp/commissionMain', commissions, commissionChain, (row) => [
    '业务提成计算表',
    [
      `计算月份：${row.commissionMonth.slice(0, 7)}`,
      `制表人：${row.preparer}`,
      `含税发票金额：${row.invoiceAmount}元`,
      `提成发放金额：${row.commissionPaymentAmount}元`,
    ],
  ])
  serve('/biz/transportationCostMain', transportCosts, transportChain, (row) => [
    '运输成本结算单',
    [
      `结算月份：${row.month.slice(0, 7)}`,
      `运输单位：${row.transportationUnitName}`,
      `运输结算金额：${row.transportationSettlementPrice}元`,
      `发起人：${row.initiatorName}`,
    ],
  ])
}
