import Big from 'big.js'

export type Numeric = number | string | null | undefined

Big.NE = -30
Big.PE = 30

/**
 * The one gate between typed or served values and exact arithmetic: nothing, blanks and texts that
 * are no number count as 0.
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

/** The sum with all its decimals, written out. */
export const sumText = (values: readonly Numeric[]): string => total(values).toFixed()

export const minus = (a: Numeric, b: Numeric): number => exact(a).minus(exact(b)).toNumber()

export const times = (a: Numeric, b: Numeric): number => exact(a).times(exact(b)).toNumber()

/** Rounded half up to `digits` decimals, as text. */
export const fixed = (value: Numeric, digits = 2): string => exact(value).toFixed(digits)

/** The number as it is written out, without an exponent and without floating-point noise. */
export function plainText(value: number): string {
  return new Big(value.toPrecision(15)).toFixed()
}

/** A typed number as it is sent: "5." is 5, and what holds no digit is an empty text. */
export const sentText = (typed: Numeric): string =>
  /\d/.test(String(typed ?? '')) ? exact(typed).toFixed() : ''
