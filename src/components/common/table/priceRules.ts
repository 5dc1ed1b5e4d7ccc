import { formatPriceNumber } from '@/utils/common'
import { exact, type Numeric, times } from '@/utils/decimal'

/** A recycling unit's quotation for one specification. */
export interface TerminalPrice {
  invoiceThree?: Numeric
  addedTax?: Numeric
  recyclePrice?: Numeric
  noTaxPrice?: Numeric
}

/** What the warehouses pay for one variety. */
export interface WarehousingPrice {
  type?: string | null
  noTaxPrice?: Numeric
  price?: Numeric
}

/** Computes the proceeds, and from their rounded value the price without tax. */
export function priceTerminal(row: TerminalPrice): void {
  row.recyclePrice = formatPriceNumber(times(row.invoiceThree, row.addedTax))
  row.noTaxPrice = formatPriceNumber(exact(row.recyclePrice).div(1.03).toNumber())
}

const taxFactors: Record<string, number> = { FY: 1.005, DC: 1.0156 }

/** Returns the price with tax for the warehousing form: rounded half up, always two decimals. */
export function priceWithTax(type: string, noTaxPrice: Numeric): string {
  if (exact(noTaxPrice).eq(0)) return '0'
  const factor = taxFactors[type === 'DC' ? 'DC' : 'FY']!
  return exact(noTaxPrice).times(factor).plus(1).toFixed(2)
}

/**
 * Computes the price with tax for a publication. It is rounded as a floating-point number, so it
 * can be 0.01 below `priceWithTax`.
 */
export function priceWarehousing(row: WarehousingPrice): void {
  const factor = taxFactors[row.type ?? '']
  if (factor) row.price = formatPriceNumber(exact(row.noTaxPrice).times(factor).plus(1).toNumber())
}

/** Returns the value of a drum of oil at a price per tonne. */
export const drumPrice = (noTaxPrice: Numeric) => exact(noTaxPrice).div(5.55).toFixed(2)
