import { approvers, priceSteps, Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { ApprovalChain, confirmCodes, type SeedOptions } from '../core/approvalChain'
import { newId, round, type Row, type Table, table, when } from '../core/engine'
import { accountOf } from './accounts'
import {
  type PriceKind,
  priceRounds,
  pricesInForce,
  type Quotation,
  quotations,
  roundStart,
  terminalPricesInForce,
  type TerminalQuotation,
  terminalQuotations,
  withTax,
} from './quotations'

/** A `priceTotal`: a warehousing set ("RKJ"), a terminal set ("ZDBJ") or a publication (null). */
export interface Bundle extends Row {
  priceType: 'RKJ' | 'ZDBJ' | null
  status?: string
  childStatus?: string | null
  createName: string
  createTime: string
  attachment: string
  warehousing: Quotation[]
  terminal: TerminalQuotation[]
  processRecordVoList?: object[]
}

export const priceKeepers = [
  Role.marketingClerk,
  Role.warehouseKeeper,
  Role.businessManager,
  Role.admin,
]

const closedStatus = { passed: 'YQR', rejected: 'YBH', withdrawn: 'YCH' }
const todos = {
  RKJ: { type: 'JGSP-RK', name: '入库价' },
  ZDBJ: { type: 'JGSP-ZD', name: '终端报价' },
}

/** Lines of seeded bundles are in their table already. */
function putInForce<T extends Row & { createTime: string }>(prices: Table<T>, lines: T[]): void {
  const added = lines.filter(({ id }) => !prices.find(id))
  prices.rows.unshift(...added.map((line) => ({ ...line, createTime: when() })))
}

export const priceChain = new ApprovalChain<Bundle>({
  chain: approvers.prices,
  codes: { ...confirmCodes, submit: 'YFQ' },
  historyKey: 'processRecordVoList',
  historyCodeKey: 'status',
  fields: ({ outcome, step }) => ({
    status: outcome === 'open' ? (step ? 'SPZ' : 'WTS') : closedStatus[outcome],
    childStatus: priceSteps[step]?.childStatus ?? null,
  }),
  mayWithdraw: (_, { role }, { step }) => role === Role.marketingClerk && step === 0,
  alsoPending: (_, { role }, { outcome, step }) =>
    outcome === 'open'
      ? role === Role.marketingClerk && step === 0
      : outcome !== 'passed' && isOneOf(role, priceKeepers),
  message: ({ priceType }) => (priceType ? todos[priceType] : undefined),
  onClose(bundle, outcome) {
    if (outcome !== 'passed') return
    putInForce(quotations, bundle.warehousing)
    putInForce(terminalQuotations, bundle.terminal)
  },
})

export function groupBy<T>(rows: readonly T[], keyOf: (row: T) => string): Record<string, T[]> {
  const groups = new Map<string, T[]>()
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row])
  return Object.fromEntries(groups)
}

export function proceedsOf({ invoiceThree, addedTax }: TerminalQuotation) {
  const recyclePrice = round(invoiceThree * addedTax, 2)
  return { recyclePrice, noTaxPrice: round(recyclePrice / 1.03, 2) }
}

/** Gathers terminal lines by unit. A unit's fees are those of its newest line. */
export const unitsOf = <T extends TerminalQuotation>(lines: readonly T[]) =>
  Object.values(groupBy(lines, (line) => `${line.type}/${line.companyName}`)).map((rows) => {
    const { companyName, type, isCalculateTax, shipFee, serviceFee, attachment } = rows[0]!
    const unit = { companyName, type, isCalculateTax, shipFee, serviceFee, attachment }
    return { ...unit, terminalQuotationList: rows }
  })

/** Sets each terminal quotation against the warehousing price of its specification. */
export function compare({ terminal, warehousing }: Pick<Bundle, 'terminal' | 'warehousing'>) {
  const entries = terminal.map((line) => {
    // Oil may be quoted as a whole, under the code of its kind.
    const bought = warehousing.find(
      (row) => row.variety === line.specificationName || row.type === line.specificationCode,
    )
    const noTaxRevenue = proceedsOf(line).noTaxPrice
    const tax = bought && line.isCalculateTax === 'Y' ? bought.price - bought.noTaxPrice : 0
    const costs = tax + (line.shipFee ?? 0) + (line.serviceFee ?? 0)
    return {
      specificationName: line.specificationName,
      companyName: line.companyName,
      noTaxRevenue,
      maxPrice: bought?.maxPrice,
      minPrice: bought?.minPrice,
      noTaxPrice: bought?.noTaxPrice,
      price: bought?.price,
      tax: round(tax, 2),
      shipFee: line.shipFee,
      serviceFee: line.serviceFee,
      gross: bought && round(noTaxRevenue - bought.noTaxPrice - costs, 2),
      remark: line.remark || bought?.remark,
    }
  })
  return groupBy(entries, (entry) => entry.specificationName)
}

function seed(warehousing: Quotation[], terminal: TerminalQuotation[], options: SeedOptions) {
  const applicant = accountOf('13800000007')!
  const bundle: Bundle = {
    id: newId(),
    priceType: !terminal.length ? 'RKJ' : warehousing.length ? null : 'ZDBJ',
    createName: applicant.nickName,
    createTime: when(-options.daysAgo!),
    attachment: (warehousing[0] ?? terminal[0])!.attachment,
    warehousing,
    terminal,
  }
  return priceChain.seed(bundle, applicant, { notifies: true, ...options })
}

/** Seeds a set of each kind, priced `rise` yuan above the current prices. */
function seedProposals(type: PriceKind, rise: number, options: SeedOptions): Bundle[] {
  const renewed = <T>(row: T) => ({ ...row, id: newId(), createTime: when(-options.daysAgo!) })
  const warehousing = () =>
    pricesInForce()
      .filter((row) => row.type === type)
      .map((row) => ({ ...renewed(row), noTaxPrice: row.noTaxPrice + rise }))
      .map((row) => ({ ...row, price: withTax(type, row.noTaxPrice) }))
  const terminal = () =>
    terminalPricesInForce()
      .filter((row) => row.type === type)
      .map((row) => ({ ...renewed(row), invoiceThree: row.invoiceThree + rise }))
  return [
    seed(warehousing(), [], options),
    seed([], terminal(), options),
    seed(warehousing(), terminal(), options),
  ]
}

function seedConfirmed(daysAgo: number, type: PriceKind): Bundle[] {
  const isOfRound = (row: Quotation | TerminalQuotation) =>
    row.type === type && row.createTime === roundStart(daysAgo)
  const options = { passes: Infinity, daysAgo: daysAgo + 1 }
  const warehousing = quotations.rows.filter(isOfRound)
  const terminal = terminalQuotations.rows.filter(isOfRound)
  if (!terminal.length) return [seed(warehousing, [], options)]
  const sets = [seed(warehousing, [], options), seed([], terminal, options)]
  return daysAgo > 1 ? [...sets, seed(warehousing, terminal, options)] : sets
}

// The open seeds are older than the current prices, so the price lists start without a watermark.
export const bundles = table<Bundle>(() =>
  [
    ...seedProposals('DC', 20, { daysAgo: 2 }),
    ...seedProposals('FY', 30, { daysAgo: 3, passes: 1 }),
    ...seedProposals('DC', 40, { daysAgo: 4, passes: 2 }),
    ...seedProposals('FY', 50, { daysAgo: 5, passes: 3 }),
    ...seedProposals('DC', 300, { daysAgo: 6, passes: 1, end: 'rejected' }),
    ...seedProposals('FY', 200, { daysAgo: 7, end: 'withdrawn' }),
    ...priceRounds.flatMap(({ daysAgo }) => [
      ...seedConfirmed(daysAgo, 'DC'),
      ...seedConfirmed(daysAgo, 'FY'),
    ]),
  ].sort((a, b) => b.createTime.localeCompare(a.createTime)),
)
