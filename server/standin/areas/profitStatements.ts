/*
 * Builds sample profit statements and serves them for listing, reading and approval. Each load is
 * worked out by disposed or recycled, which pass income and cost to margins for the columns they
 * share. The stages list gives the seeding options of each statement, and chain.seed receives them
 * with the finished row. The routes use that same chain, so the approval state in the rows and the
 * rights of the acting user are handled in one place.
 */
import { approvers } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { actorOf, ApprovalChain, type SeedOptions } from '../core/approvalChain'
import { filter, page, round, type Row, table, when } from '../core/engine'
import { accountOf } from '../records/accounts'
import { clients } from '../records/clients'

interface ProfitStatement extends Row {
  salesperson: string
  companyName: string
  applicationDate: string
  states?: string
  childNode?: number
  approvalProcessRecordVos?: object[]
  profitDetails: object[]
  recoveries: object[] | null
  costDetails: object[]
}

const states = { open: 'SPZ', passed: 'YWC', rejected: 'BH', withdrawn: 'CH' }

const chain = new ApprovalChain<ProfitStatement>({
  chain: approvers.profit,
  historyKey: 'approvalProcessRecordVos',
  // A rejected or withdrawn statement goes back to node 1, while an open or passed one takes the
  // node that the chain reports.
  fields: ({ outcome, node }) => ({
    states: states[outcome],
    childNode: outcome === 'open' || outcome === 'passed' ? node : 1,
  }),
  message: () => ({ type: 'profitStatement', name: '利润测算' }),
})

const costs = { disposalFreight: 800, returnFreight: 400, laborCostPerTruck: 300 }
/**
 * Freight comes to 800 + 400 = 1200, and labour of 300 brings totalCost to 1500.
 */
const totalFreightCost = costs.disposalFreight + costs.returnFreight
const totalCost = totalFreightCost + costs.laborCostPerTruck
/**
 * Two decimals are always written, so 1 of 8 reads 12.50%. The whole must not be zero, or the text
 * shows NaN or Infinity.
 */
const percent = (part: number, whole: number) => `${((part / whole) * 100).toFixed(2)}%`

/** The columns that both tables share, for a load with this income and this cost. */
function margins(totalWeight: number, income: number, cost: number, transportLaborCost: number) {
  // Taxes are 6% of the income and the service fee 1%, and both reduce the profit. Income 11025,
  // cost 6975 and transport 750 give 661.5 in taxes, a fee of 110.25 and a profit of 2528.25.
  const otherTaxes = round(income * 0.06, 2)
  const techServiceFee = round(income * 0.01, 2)
  const profit = round(income - cost - transportLaborCost - otherTaxes - techServiceFee, 2)
  return {
    totalWeight,
    transportLaborCost,
    otherTaxes,
    techServiceFee,
    profit,
    profitPerTon: round(profit / totalWeight, 2),
    grossMargin: percent(profit, income),
    serviceFeeProfitRatio: percent(techServiceFee, profit),
    serviceFeeContractRatio: percent(techServiceFee, income),
  }
}

/**
 * The quotation lies 1800 above the unit price: a weight of 2.25 at 3100 is quoted at 4900, for an
 * income of 11025 and a cost of 6975. Each load bears half of totalCost, 750, because a statement
 * has two of them.
 */
function disposed(materialName: string, code: string, weight: number, price: number) {
  const quotation = price + 1800
  const totalIncome = round(weight * quotation, 2)
  const disposalTotalCost = round(weight * price, 2)
  return {
    materialName,
    code,
    disposal: '清源危废处置',
    disposalUnitPrice: price,
    disposalTotalCost,
    quotation,
    totalIncome,
    ...margins(weight, totalIncome, disposalTotalCost, totalCost / 2),
  }
}

/**
 * Income and cost swap roles here: disposalUnitPrice brings money in and quotation is paid out. A
 * weight of 4 earns 13800 and costs 10400.
 */
function recycled(weight: number) {
  const [disposalUnitPrice, quotation] = [3450, 2600]
  const disposalTotalIncome = weight * disposalUnitPrice
  const totalRecoveryCost = weight * quotation
  return {
    materialName: '废矿物油 200升桶装',
    code: '900-214-08',
    disposal: '中再资源再生',
    disposalUnitPrice,
    disposalTotalIncome,
    quotation,
    totalRecoveryCost,
    ...margins(weight, disposalTotalIncome, totalRecoveryCost, 600),
  }
}

/**
 * One statement is made per entry, 25 in all, and the position of an entry also sets the age,
 * client and weights of its statement.
 */
const stages: SeedOptions[] = [
  { notifies: true },
  {},
  { passes: 1, notifies: true },
  { passes: 2, notifies: true },
  { passes: 1, end: 'rejected' },
  ...Array.from({ length: 20 }, () => ({ passes: Infinity })),
]

const statements = table<ProfitStatement>(() => {
  const salesperson = accountOf('13800000006')!
  return stages.map((options, at) => {
    // Statements lie three days apart: 1, 4, 7 days ago and so on, so the list starts with the
    // newest.
    const daysAgo = 1 + at * 3
    const row = {
      id: String(74001 + at),
      salesperson: salesperson.nickName,
      companyName: clients.rows[at % clients.rows.length]!.clientName,
      applicationDate: when(-daysAgo),
      profitDetails: [
        disposed('实验室废液 25升桶装', '900-047-49', 1.5 + (at % 4), 5200),
        disposed('废包装桶', '900-041-49', 2.25, 3100),
      ],
      recoveries: at % 2 ? null : [recycled(4 + (at % 3))],
      costDetails: [{ ...costs, totalFreightCost, totalCost }],
    }
    return chain.seed(row, salesperson, { ...options, daysAgo })
  })
})

/** Profit statements, which salespeople make on the desktop. */
export default function profitStatementArea(api: Api): void {
  const root = '/biz/profitStatement'
  api.get(`${root}/list`, ({ query, user }) => {
    const rows = chain.tab(statements.rows, query['states'], actorOf(user, query['role']))
    return page(filter(rows, query, { companyName: 'has' }), query)
  })
  api.get(`${root}/:id`, ({ params, user }) => chain.read(statements.get(params['id']), user))
  api.post(`${root}/approve`, ({ body, user }) => {
    const { id, role, states, remark } = body
    chain.decide(statements.get(id), actorOf(user, role), states, remark)
  })
}
