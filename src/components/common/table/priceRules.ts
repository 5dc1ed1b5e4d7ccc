import { cal, formatPriceNumber } from '@/utils/common'
import { fixed, type Numeric } from '@/utils/decimal'

/** What a disposal company quotes for one kind of goods. */
export interface TerminalPrice {
  invoiceThree?: Numeric
  addedTax?: Numeric
  recyclePrice?: Numeric
  noTaxPrice?: Numeric
}

/** What the warehouses pay for it. */
export interface WarehousingPrice {
  type?: string
  noTaxPrice?: Numeric
  price?: Numeric
}

export function priceTerminal(row: TerminalPrice): void {
  row.recyclePrice = formatPriceNumber(cal.cheng(row.invoiceThree, row.addedTax))
  row.noTaxPrice = formatPriceNumber(cal.chu(row.recyclePrice, 1.03))
}

const taxFactors: Record<string, number> = { FY: 1.005, DC: 1.0156 }

export function priceWarehousing(row: WarehousingPrice): void {
  const factor = taxFactors[row.type ?? '']
  if (factor) row.price = formatPriceNumber(cal.jia(cal.cheng(row.noTaxPrice, factor), 1))
}

/** What a drum of oil is worth at a price per tonne. */
export const drumPrice = (noTaxPrice: Numeric) => fixed(cal.chu(noTaxPrice, 5.55))
