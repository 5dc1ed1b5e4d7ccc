/** Servers send ids and codes as text or as numbers. Compare them with `sameId`. */
export type Id = string | number

type ServedValue<V> = V extends readonly (infer Item)[]
  ? ServedValue<Item>[]
  : V extends object
    ? Served<V>
    : V

/**
 * A record as a server really sends it: every field, at any depth, may be null or absent, except
 * the keys named in `Always`.
 */
export type Served<T, Always extends keyof T = never> = Pick<T, Always> & {
  [K in keyof T as Exclude<K, Always>]?: ServedValue<T[K]> | null
}

/** A `Served` record that always has its `id`. */
export type ServedRow<T> = Served<Omit<T, 'id'>> & { id: Id }

export const isMissing = (value: unknown): value is null | undefined | '' =>
  value === null || value === undefined || value === ''

/** The value as text; empty for null and undefined. */
export const textOf = (value: Id | null | undefined): string => String(value ?? '')

/** Compares two ids or codes as text. A missing value matches nothing, not even another one. */
export const sameId = (a: unknown, b: unknown): boolean =>
  !isMissing(a) && !isMissing(b) && String(a) === String(b)

export const isOneOf = (code: unknown, codes: readonly Id[]): boolean =>
  codes.some((one) => sameId(one, code))

/** Copies the named fields, leaving out those that are null or absent. */
export function pickFields<T extends object, K extends keyof T>(
  source: T | null | undefined,
  keys: readonly K[],
): { [P in K]?: NonNullable<T[P]> } {
  const entries = keys.map((key) => [key, source?.[key]] as const)
  return Object.fromEntries(
    entries.filter(([, value]) => value !== null && value !== undefined),
  ) as {
    [P in K]?: NonNullable<T[P]>
  }
}

/**
 * Fills a form from a server record; without a record it is the blank form. Only the form's own
 * fields are copied. A text field takes a number as text, and is empty where the record has no
 * value: the defaults of a new record do not apply to a stored one.
 */
export function fillForm<T extends object>(
  blank: T,
  source: { [K in keyof T]?: unknown } | null | undefined,
): T {
  const form = { ...blank }
  if (!source) return form
  for (const key of Object.keys(blank) as (keyof T)[]) {
    const isText = typeof blank[key] === 'string'
    const value = source[key] ?? (isText ? '' : blank[key])
    form[key] = (isText && typeof value === 'number' ? String(value) : value) as T[keyof T]
  }
  return form
}

/** Returns an edit as it is sent: a field that had no value and is still empty goes as it came. */
export function keepNulls<T extends object>(
  form: T,
  stored: { [K in keyof T]?: unknown } | null | undefined,
): T {
  if (!stored) return form
  const entries = Object.entries(form).map(([key, value]) => {
    const original: unknown = stored[key as keyof T]
    return [key, value === '' && isMissing(original) ? original : value]
  })
  return Object.fromEntries(entries) as T
}
