import { dateText, splitDate } from './dateParts'

/** Returns the date range of the last `count` days, including today. */
export function lastDays(count: number, now = new Date()): [string, string] {
  const first = new Date(now.getFullYear(), now.getMonth(), now.getDate() - count + 1)
  return [dateText('day', first), dateText('day', now)]
}

/** Returns the number of whole days between two dates. */
export const daysBetween = (from: string, to: string) =>
  (Date.parse(to) - Date.parse(from)) / 86400000

/** Returns the date `days` after the given one. */
export function dayAfter(day: string, days = 1): string {
  const [year = 0, month = 1, date = 1] = splitDate('day', day).map(Number)
  return dateText('day', new Date(year, month - 1, date + days))
}
