import Big from 'big.js'

export type Numeric = number | string | null | undefined

Big.NE = -30
Big.PE = 30

/**
 * Converts any typed or received value for exact arithmetic; missing, blank and non-numeric values
 * count as 0.
 */
export function exact(value: Numeric): Big {
  const text = String(value ?? '').trim()
  try {
    return new Big(text || 0)
  } catch {
    return new Big(0)
  }
}

const total = (values: readonly Numeric[]): Big =>
  values.reduce<Big>((whole, value) => whole.plus(exact(value)), new Big(0))

export const sum = (values: readonly Numeric[]): number => total(values).toNumber()

/** Returns the exact sum as a string. */
export const sumText = (values: readonly Numeric[]): string => total(values).toFixed()

export const minus = (a: Numeric, b: Numeric): number => exact(a).minus(exact(b)).toNumber()

export const times = (a: Numeric, b: Numeric): number => exact(a).times(exact(b)).toNumber()

/** Rounded half up to `digits` decimals, as text. */
export const fixed = (value: Numeric, digits = 2): string => exact(value).toFixed(digits)

/** Formats a number without an exponent or floating-point noise. */
export function plainText(value: number): string {
  return new Big(value.toPrecision(15)).toFixed()
}

/** Normalises a typed number for sending: "5." becomes "5", and input without digits becomes "". */
export const sentText = (typed: Numeric): string =>
  /\d/.test(String(typed ?? '')) ? exact(typed).toFixed() : ''

/** Rounds a number to two decimals while it is typed. Shorter input, such as "5.", stays as it is. */
export const roundTyped = (typed: string): string =>
  /\.\d{3}/.test(typed) ? exact(typed).round(2).toFixed() : typed

/** Returns quantity × unit price, rounded half up to two decimals. */
export const amountOf = (quantity: Numeric, unitPrice: Numeric): string =>
  exact(quantity).times(exact(unitPrice)).toFixed(2)
