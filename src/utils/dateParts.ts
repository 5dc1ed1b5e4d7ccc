import { withoutZone } from './format'
import { formatDate } from './ranvo'

/** The precision of a date field, which sets its format: "2026", "2026-Q3", "2026-09", … */
export type DateKind = 'year' | 'quarter' | 'month' | 'day' | 'time'

type Part = 'year' | 'quarter' | 'month' | 'day' | 'hour' | 'minute'

interface Column {
  text: string
  value: string
}

const partsOf: Record<DateKind, readonly Part[]> = {
  year: ['year'],
  quarter: ['year', 'quarter'],
  month: ['year', 'month'],
  day: ['year', 'month', 'day'],
  time: ['year', 'month', 'day', 'hour', 'minute'],
}

const formats: Record<Exclude<DateKind, 'quarter'>, string> = {
  year: 'yyyy',
  month: 'yyyy-MM',
  day: 'yyyy-MM-dd',
  time: 'yyyy-MM-dd HH:mm:00',
}

const quarters = ['第一季度', '第二季度', '第三季度', '第四季度']
const units: Record<Exclude<Part, 'quarter'>, string> = {
  year: '年',
  month: '月',
  day: '日',
  hour: '时',
  minute: '分',
}

export function dateText(kind: DateKind, date: Date = new Date()): string {
  if (kind !== 'quarter') return formatDate(date, formats[kind])
  return `${date.getFullYear()}-Q${Math.floor(date.getMonth() / 3) + 1}`
}

/** Returns the number of days in a month (1 to 12). */
export const daysInMonth = (year: number, month: number) => new Date(year, month, 0).getDate()

/** Splits a date string into the parts that `kind` needs, ignoring finer ones. */
export function splitDate(kind: DateKind, text: string): string[] {
  const values = withoutZone(text).split(/\D+/).filter(Boolean).slice(0, partsOf[kind].length)
  return kind === 'quarter' ? values : values.map((value) => value.padStart(2, '0'))
}

export function joinDate(kind: DateKind, values: readonly string[]): string {
  const [year = '', second = '', day = '', hour = '', minute = ''] = values
  if (kind === 'quarter') return `${year}-Q${second}`
  const date = [year, second, day].filter(Boolean).join('-')
  return kind === 'time' ? `${date} ${hour}:${minute}:00` : date
}

/** Formats a date for display. */
export function showDate(kind: DateKind, text: string | undefined | null): string {
  if (!text) return ''
  const values = splitDate(kind, text)
  if (kind === 'quarter') return `${values[0]}年${quarters[Number(values[1]) - 1] ?? ''}`
  if (kind === 'year') return `${values[0]}年`
  return kind === 'time' ? joinDate(kind, values).slice(0, -3) : joinDate(kind, values)
}

/** First and last month of a quarter: "2026-Q3" is "2026-07" to "2026-09". */
export function quarterMonths(text: string): [string, string] {
  const [year, quarter] = splitDate('quarter', text)
  const month = (at: number) => `${year}-${String(Number(quarter) * 3 - at).padStart(2, '0')}`
  return [month(2), month(0)]
}

const lowest: Record<Part, number> = { year: 0, quarter: 1, month: 1, day: 1, hour: 0, minute: 0 }

function highest(part: Part, values: readonly string[]): number {
  if (part === 'day') return daysInMonth(Number(values[0]), Number(values[1]))
  return { year: 0, quarter: 4, month: 12, hour: 23, minute: 59 }[part]
}

const range = (first: number, last: number) =>
  Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => first + index)

/** The years within the limits. Without a limit: 20 years around today and each given date. */
function yearsOf([from]: string[], [to]: string[], [stored]: string[]): number[] {
  if (from && to) return range(Number(from), Number(to))
  const centres = [dateText('year'), from, to, stored].filter(Boolean).map(Number)
  return centres
    .flatMap((year) => range(year - 20, year + 20))
    .filter((year) => year >= Number(from ?? 1) && year <= Number(to ?? 9999))
}

function optionOf(part: Part, number: number): Column {
  if (part === 'quarter') return { text: quarters[number - 1] ?? '', value: String(number) }
  const value = String(number).padStart(part === 'year' ? 4 : 2, '0')
  return { text: value + units[part], value }
}

/**
 * Returns the picker columns. A limit applies to a part only while the earlier parts equal the
 * limit's. The `stored` date is always on offer, but does not open up others beyond a limit.
 */
export function dateColumns(
  kind: DateKind,
  values: readonly string[],
  { min = '', max = '', stored = '' }: Partial<Record<'min' | 'max' | 'stored', string>>,
): Column[][] {
  const from = splitDate(kind, min)
  const to = splitDate(kind, max)
  const kept = splitDate(kind, stored)
  const chosen: string[] = []
  let isBeyondLimit = false
  return partsOf[kind].map((part, at) => {
    const partOf = (date: readonly string[]) =>
      chosen.every((value, index) => value === date[index]) ? date[at] : undefined
    const first = Number(partOf(from) ?? lowest[part])
    const last = Number(partOf(to) ?? highest(part, chosen))
    const inLimits = part === 'year' ? yearsOf(from, to, kept) : range(first, last)
    const allowed = isBeyondLimit ? [] : inLimits
    const numbers = new Set(partOf(kept) ? [...allowed, Number(partOf(kept))] : allowed)
    if (!numbers.size) numbers.add(first)

    const column = [...numbers].sort((a, b) => a - b).map((number) => optionOf(part, number))
    const own = column.find((option) => option.value === values[at]) ?? column[0]
    chosen.push(own?.value ?? '')
    isBeyondLimit = !allowed.includes(Number(own?.value))
    return column
  })
}
