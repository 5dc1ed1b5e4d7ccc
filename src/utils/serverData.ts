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

/**
 * Notes what a form holds when a request starts, and returns a function that fills in the late
 * reply. It leaves alone what has changed since: a field, or a whole group of fields that belong
 * together, such as a unit and its licence. A field that agrees with the reply has not changed, and
 * what is filled in is noted in turn, so that a later reply may replace it. For defaults, note the
 * form when it opens, or a retry replaces what was typed after the failure. For a request that the
 * user can repeat, such as reading a picture, call `note` at each start.
 */
export function noteForm<T extends object>(
  form: () => T,
  ...groups: readonly (readonly (keyof T)[])[]
): ((reply: Partial<T>) => void) & { note: () => void } {
  const noted = new Map<keyof T, string | undefined>()

  function note() {
    for (const [key, value] of Object.entries(form()))
      noted.set(key as keyof T, JSON.stringify(value))
  }
  note()

  function fillIn(reply: Partial<T>) {
    const current = form()
    const isUnchanged = (key: keyof T) =>
      [noted.get(key), JSON.stringify(reply[key])].includes(JSON.stringify(current[key]))
    const groupOf = (key: keyof T) => groups.find((group) => group.includes(key)) ?? [key]
    const keys = Object.keys(reply) as (keyof T)[]
    const free = keys.filter((key) => groupOf(key).every(isUnchanged))
    for (const key of free) {
      current[key] = reply[key] as T[keyof T]
      noted.set(key, JSON.stringify(reply[key]))
    }
  }

  return Object.assign(fillIn, { note })
}
