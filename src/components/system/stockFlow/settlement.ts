import type {
  ServedSettlement,
  SettlementFees,
  SettlementVariety,
} from '@/api/stockFlow/stockIncomePaymentApi'
import { exact, type Numeric, sum } from '@/utils/decimal'
import { Role } from '@/utils/roles'
import type { Served } from '@/utils/serverData'
import { isOneOf } from '@/utils/serverData'

type Variety = Served<SettlementVariety>

const rounded = (value: ReturnType<typeof exact>) => value.round(2).toNumber()

/** The share of the price paid. Water above 3 % is deducted once, or twice when it exceeds 6 %. */
export function waterFactor(waterPercent: Numeric): ReturnType<typeof exact> {
  const water = exact(waterPercent)
  if (water.lt(3)) return exact(1)
  const beyond = water.div(100).minus(0.03)
  const left = exact(1).minus(water.gt(6) ? beyond.times(2) : beyond)
  return left.gt(0) ? left : exact(0)
}

const priceAfterWater = (price: Numeric, waterPercent: Numeric): number =>
  exact(price).times(waterFactor(waterPercent)).toNumber()

export function withDeduction<T extends Variety>(row: T, deductFee: Numeric): T {
  const settleTaxFee = exact(row.weight).times(exact(row.moveWaterPrice)).minus(exact(deductFee))
  const settled = settleTaxFee.round(2)
  const individualTax = settled.div(1.01).times(0.005).round(2)
  const taxes = [row.addedTax, row.additionalAddedTax, row.payedFee]
  return {
    ...row,
    deductFee,
    settleTaxFee: settled.toNumber(),
    individualTax: individualTax.toNumber(),
    actualPayedFee: rounded(
      taxes.reduce((left, one) => left.minus(exact(one)), settled.minus(individualTax)),
    ),
  }
}

export const withPrice = <T extends Variety>(row: T, price: Numeric): T =>
  withDeduction(
    {
      ...row,
      originTaxPrice: price,
      moveWaterPrice: priceAfterWater(price, row.waterPercent),
    },
    row.deductFee,
  )

/**
 * Returns the rows that a decision sends. A price or deduction that is not set stays so; one that
 * was emptied, which takes an editable settlement, counts as 0.
 */
export function decidedRows(rows: readonly Variety[], isEditable: boolean) {
  const sent = (figure: Numeric) => (isEditable && figure === '' ? 0 : figure)
  return rows.map(({ paymentId, deductFee, originTaxPrice, remark }) => ({
    paymentId,
    deductFee: sent(deductFee),
    originTaxPrice: sent(originTaxPrice),
    remark,
  }))
}

const summed = [
  'weight',
  'deductFee',
  'settleTaxFee',
  'addedTax',
  'additionalAddedTax',
  'individualTax',
  'payedFee',
  'actualPayedFee',
] as const satisfies (keyof SettlementFees)[]

export const settlementSums = (rows: readonly Served<SettlementFees>[]): SettlementFees =>
  Object.fromEntries(
    summed.map((field) => [field, sum(rows.map((row) => row[field]))]),
  ) as unknown as SettlementFees

/** Returns the settlement with the row at `at` replaced and the sums recomputed. */
export function withRow(settlement: ServedSettlement, at: number, row: Variety): ServedSettlement {
  const childList = (settlement.childList ?? []).map((one, index) => (index === at ? row : one))
  return { ...settlement, childList, ...settlementSums(childList) }
}

export type SettlementAction = 'push' | 'approve' | 'reject'

export function settlementActions(
  role: string,
  status: ServedSettlement['status'],
): SettlementAction[] {
  if (role === Role.marketingClerk) {
    return status === 'DQR' ? ['reject', 'approve'] : status === 'YBH' ? ['reject'] : []
  }
  const isWaiting = status === 'WTS' || status === 'YBH'
  return isOneOf(role, [Role.oilCollector, Role.batteryCollector, Role.warehouseKeeper]) &&
    isWaiting
    ? ['push']
    : []
}
