import Big from 'big.js'

export type Numeric = number | string | null | undefined

Big.NE = -30
Big.PE = 30

const trimmed = (value: Numeric) => String(value ?? '').trim()

function parse(value: Numeric): Big | undefined {
  try {
    return new Big(trimmed(value))
  } catch {
    return undefined
  }
}

/**
 * Converts any typed or received value for exact arithmetic; missing, blank and non-numeric values
 * count as 0. Check with `validateFigures` before sending a result.
 */
export const exact = (value: Numeric): Big => parse(value) ?? new Big(0)

export const isNumber = (value: Numeric): boolean => parse(value) !== undefined

/**
 * Names the first figure of `row` that holds text which is no number, such as "9,980" or "面议", or
 * returns "". The keys of `figures` are their labels. Empty figures pass.
 */
export function validateFigures(row: Numeric, figures: Record<string, Numeric>): string {
  const wrong = Object.entries(figures).find(([, value]) => trimmed(value) && !isNumber(value))
  if (!wrong) return ''
  return `${trimmed(row) && `【${row}】的`}${wrong[0]}“${wrong[1]}”不是有效数字，请核对！`
}

/** Returns the first message that `validate` gives for a row, or "". */
export const validateEach = <T>(
  rows: readonly T[],
  validate: (row: T, at: number) => string,
): string => rows.map(validate).find(Boolean) ?? ''

const total = (values: readonly Numeric[]): Big =>
  values.reduce<Big>((whole, value) => whole.plus(exact(value)), new Big(0))

export const sum = (values: readonly Numeric[]): number => total(values).toNumber()

/** Returns the exact sum as a string. */
export const sumText = (values: readonly Numeric[]): string => total(values).toFixed()

export const minus = (a: Numeric, b: Numeric): number => exact(a).minus(exact(b)).toNumber()

/** Returns a whole result as a number and any other as exact text, as net weights are sent. */
export const wholeOrText = (result: Big): number | string =>
  result.eq(result.round(0, Big.roundDown)) ? result.toNumber() : result.toFixed()

/** Returns gross minus tare, in the form in which it is sent. */
export const netOf = (gross: Numeric, tare: Numeric): number | string =>
  wholeOrText(exact(gross).minus(exact(tare)))

export const times = (a: Numeric, b: Numeric): number => exact(a).times(exact(b)).toNumber()

/** Rounded half up to `digits` decimals, as text. */
export const fixed = (value: Numeric, digits = 2): string => exact(value).toFixed(digits)

/** Formats a number without an exponent or floating-point noise. */
export function plainText(value: number): string {
  return new Big(value.toPrecision(15)).toFixed()
}

/**
 * Normalises a number for sending: "5." becomes "5", and a bare point or sign becomes "". Stored
 * text that is no number stays as it is.
 */
export const sentText = (value: Numeric): string =>
  parse(value)?.toFixed() ?? trimmed(value).replace(/^-?\.?$/, '')

/** Rounds a number to two decimals while it is typed. Shorter input, such as "5.", stays as it is. */
export const roundTyped = (typed: string): string =>
  /\.\d{3}/.test(typed) ? exact(typed).round(2).toFixed() : typed

/** Returns quantity × unit price, rounded half up to two decimals. */
export const amountOf = (quantity: Numeric, unitPrice: Numeric): string =>
  exact(quantity).times(exact(unitPrice)).toFixed(2)
