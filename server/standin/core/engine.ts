/**
 * The stand-in's engine: tables of records, query filters and state transitions, from which the
 * endpoints are built.
 */

export interface Row {
  id: string
}

export type Values = Record<string, unknown>

/** Reads a list out of a request body; anything else counts as an empty list. */
export const listOf = (value: unknown) => (Array.isArray(value) ? (value as Values[]) : [])

/** A rejected request; its message is shown to the user unchanged. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

export function refuse(message: string, code?: number): never {
  throw new Refusal(message, code)
}

const resets: (() => void)[] = []

/** Runs `work` now and after every reset. */
export function onReset(work: () => void): void {
  resets.push(work)
  work()
}

export function resetWorld(): void {
  for (const reset of resets) reset()
}

let lastId = 0
onReset(() => (lastId = 1000))

/** Ids are 19-digit strings, like the real server's. */
export const newId = () => `182071917${String(++lastId).padStart(10, '0')}`

/** An id that replies send as a number, in `id` and in every `…Id` field that refers to it. */
export const numericId = () => String(7_000_000 + ++lastId)

export const isNumericId = (value: unknown) => /^7\d{6}$/.test(String(value))

export const tables: { rows: Row[] }[] = []

/** Returns the fields of the table that a record was copied from, including those it lacks. */
export function unsetFields(record: Values): string[] {
  const isSource = (row: Row) =>
    row.id === record['id'] && Object.keys(row).every((field) => field in record)
  return tables.find(({ rows }) => rows.some(isSource))?.rows.flatMap(Object.keys) ?? []
}

export class Table<T extends Row> {
  rows: T[] = []

  constructor(
    seed: () => T[],
    private readonly nextId = newId,
  ) {
    tables.push(this)
    onReset(() => (this.rows = seed()))
  }

  find(id: unknown): T | undefined {
    return this.rows.find((row) => row.id === String(id))
  }

  get(id: unknown): T {
    return this.find(id) ?? refuse('数据不存在')
  }

  /** Inserts the row at the front, so rows are newest first. */
  add(row: Omit<T, 'id'> & { id?: string }): T {
    const added = { ...row, id: row.id ?? this.nextId() } as T
    this.rows.unshift(added)
    return added
  }

  remove(id: unknown): void {
    const row = this.get(id)
    this.rows.splice(this.rows.indexOf(row), 1)
  }
}

export const table = <T extends Row>(seed: () => T[], nextId?: () => string) =>
  new Table(seed, nextId)

/** Copies only the fields that a client may set. */
export function pick<T extends object, K extends keyof T & string>(
  body: unknown,
  fields: readonly K[],
): Partial<Pick<T, K>> {
  const given = (body ?? {}) as Partial<T>
  return Object.fromEntries(
    fields.filter((field) => given[field] !== undefined).map((field) => [field, given[field]]),
  ) as Partial<Pick<T, K>>
}

/**
 * How a query value filters a list: `has` by substring, `is` by equality, `in` by a comma-joined
 * list, `from` and `to` by day.
 */
export type Match = 'has' | 'is' | 'in' | 'from' | 'to'

const tests: Record<Match, (value: string, wanted: string) => boolean> = {
  has: (value, wanted) => value.includes(wanted),
  is: (value, wanted) => value === wanted,
  in: (value, wanted) => wanted.split(',').includes(value),
  from: (value, wanted) => value.slice(0, wanted.length) >= wanted,
  to: (value, wanted) => value.slice(0, wanted.length) <= wanted,
}

/** Keeps the rows that fit the query; `{ beginTime: ['createTime', 'from'] }` names another field. */
export function filter<T extends object>(
  rows: readonly T[],
  query: Values,
  matches: Record<string, Match | [keyof T & string, Match]>,
): T[] {
  const wanted = Object.entries(matches).flatMap(([key, match]) => {
    const value = query[key]
    if (value === undefined || value === null || value === '') return []
    const [field, how] = Array.isArray(match) ? match : [key, match]
    return [{ field, how, value: String(value) }]
  })
  return rows.filter((row) =>
    wanted.every(({ field, how, value }) =>
      tests[how](String((row as Values)[field] ?? ''), value),
    ),
  )
}

/** A response with custom fields beside or instead of `data`. */
export class Reply {
  constructor(readonly body: Values) {}
}

/** Returns the requested page of a list, plus any extra response fields. */
export function page<T>(rows: readonly T[], query: Values, more: Values = {}): Reply {
  const size = Math.max(1, Number(query['pageSize']) || 10)
  const start = (Math.max(1, Number(query['pageNum']) || 1) - 1) * size
  return new Reply({ rows: rows.slice(start, start + size), total: rows.length, ...more })
}

/** A file response, such as a spreadsheet, picture or document. */
export class FileReply {
  constructor(
    readonly data: Buffer,
    readonly type: string,
  ) {}
}

/** Redirects the client, for example to a file in the file store. */
export class Redirect {
  constructor(readonly address: string) {}
}

export type Moves = Record<string, { from: readonly string[]; to: string }>

/** Applies a state transition, or refuses if the record is not in its source state. */
export function move<T extends object>(row: T, field: keyof T, step: Moves[string]): void {
  if (!step.from.includes(String(row[field] ?? ''))) refuse('当前状态不允许该操作！')
  row[field] = step.to as T[keyof T]
}

const two = (value: number) => String(value).padStart(2, '0')

/** Returns the time `days` and `hours` from now, as "2026-12-26 08:30:00". */
export function when(days = 0, hours = 0): string {
  const date = new Date(Date.now() + hours * 3600000)
  // Where the clocks change, a day may have 23 or 25 hours.
  if (days) date.setDate(date.getDate() + days)
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`
}

export const today = (days = 0) => when(days).slice(0, 10)

/**
 * Returns a sample's time on the day `days` from today, up to `hours` (under 24) before the present
 * time of day. The hours shrink with the part of the day that has passed, so that the sample is on
 * the same day whenever the world is seeded.
 */
export function earlierOn(days: number, hours: number): string {
  const now = new Date()
  const passed = (now.getHours() * 3600 + now.getMinutes() * 60 + now.getSeconds()) / 86400
  const time = when(0, -hours * passed)
  return `${today(days)} ${time.startsWith(today()) ? time.slice(11) : '00:00:00'}`
}

export const round = (value: number, digits = 3) => Number(value.toFixed(digits))
