import { exact, fixed } from './decimal'

/** A field as a server may send it. */
export type DisplayValue = string | number | null | undefined

export const placeholder = '--'

const missingTexts = ['', placeholder, 'null', 'undefined', 'NaN', 'Infinity', '-Infinity']

/** Returns true when there is nothing to show. Zero is a value. */
export const showsAsDash = (value: DisplayValue): boolean =>
  missingTexts.includes(String(value).trim())

export const orDash = (value: DisplayValue): string =>
  showsAsDash(value) ? placeholder : String(value)

/** Returns "4.2吨", or "--" without the unit. */
export const withUnit = (value: DisplayValue, unit: string | null | undefined): string =>
  showsAsDash(value) ? placeholder : `${value}${unit ?? ''}`

/** Rounds half up to a fixed number of decimals. Anything but a number gives "--", never 0. */
export const decimals = (value: DisplayValue, digits: number): string =>
  showsAsDash(value) || Number.isNaN(Number(value)) ? placeholder : fixed(value, digits)

/** Returns the number without trailing zeros: "1.500" gives "1.5". */
export const plainNumber = (value: DisplayValue): string =>
  showsAsDash(value) || Number.isNaN(Number(value)) ? placeholder : exact(value).toFixed()

export const money = (value: DisplayValue): string => decimals(value, 2)

/** Formats a unit price with at least two decimals. It is never rounded, so it explains its amount. */
export function unitPrice(value: DisplayValue): string {
  const rounded = money(value)
  return exact(rounded).eq(exact(value)) ? rounded : plainNumber(value)
}

/** Returns "¥8.6", or "--". */
export const yuan = (value: DisplayValue): string =>
  showsAsDash(value) ? placeholder : `¥${value}`

/** Joins the parts that have a value, or returns "--". */
export const joined = (parts: readonly DisplayValue[], separator = ' '): string =>
  orDash(parts.filter((part) => !showsAsDash(part)).join(separator))
