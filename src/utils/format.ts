import { exact, fixed } from './decimal'

/** A field as a server may send it. */
export type DisplayValue = string | number | null | undefined

export const placeholder = '--'

const missingTexts = ['', placeholder, 'null', 'undefined', 'NaN', 'Infinity', '-Infinity']

/** Returns true when there is nothing to show. Zero is a value. */
export const showsAsDash = (value: DisplayValue): boolean =>
  missingTexts.includes(String(value).trim())

/** A whole server time. A typed "14:00-16:00" has no zone. */
const timeWithZone = /^\d{4}-\d\d-\d\d[T ]\d\d:\d\d[\d:.]*(Z|\+\d\d:?\d\d)$/

/** A date that came with a zone, as China's time without one. Any other text is returned as it is. */
export function withoutZone(text: string): string {
  const time = timeWithZone.test(text) ? Date.parse(text.replace(' ', 'T')) : NaN
  if (Number.isNaN(time)) return text
  return new Date(time + 8 * 3600_000).toISOString().slice(0, 19).replace('T', ' ')
}

/** The text to show, or "". A date with a zone is shown in China's time, and midnight as the day alone. */
export const displayText = (value: DisplayValue): string => {
  if (showsAsDash(value)) return ''
  const text = withoutZone(String(value))
  return text === value ? text : text.replace(/ 00:00:00$/, '')
}

export const orDash = (value: DisplayValue): string => displayText(value) || placeholder

/** Returns "4.2吨", or "--" without the unit. */
export const withUnit = (value: DisplayValue, unit: string | null | undefined): string =>
  showsAsDash(value) ? placeholder : `${displayText(value)}${unit ?? ''}`

/** Rounds half up to a fixed number of decimals. Anything but a number gives "--", never 0. */
export const decimals = (value: DisplayValue, digits: number): string =>
  showsAsDash(value) || Number.isNaN(Number(value)) ? placeholder : fixed(value, digits)

/** Returns the number without trailing zeros: "1.500" gives "1.5". */
export const plainNumber = (value: DisplayValue): string =>
  showsAsDash(value) || Number.isNaN(Number(value)) ? placeholder : exact(value).toFixed()

export const money = (value: DisplayValue): string => decimals(value, 2)

/** Formats a unit price. One with up to four decimals stays exact, so that it explains its amount. */
export function unitPrice(value: DisplayValue): string {
  const exactly = plainNumber(value)
  return /\.\d{3,4}$/.test(exactly) ? exactly : money(value)
}

/** Returns "¥8.6", or "--". */
export const yuan = (value: DisplayValue): string =>
  showsAsDash(value) ? placeholder : `¥${value}`

/** Joins the parts that have a value, or returns "--". */
export const joined = (parts: readonly DisplayValue[], separator = ' '): string =>
  parts.map(displayText).filter(Boolean).join(separator) || placeholder
