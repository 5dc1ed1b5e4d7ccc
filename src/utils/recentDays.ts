import { dateText } from './dateParts'

/** So many days up to today, as a range of written dates. */
export function lastDays(count: number, now = new Date()): [string, string] {
  const first = new Date(now.getFullYear(), now.getMonth(), now.getDate() - count + 1)
  return [dateText('day', first), dateText('day', now)]
}

/** Whole days from the first written date to the last. */
export const daysBetween = (from: string, to: string) =>
  (Date.parse(to) - Date.parse(from)) / 86400000

/** The written date so many days after another. */
export function dayAfter(day: string, days = 1): string {
  const [year = 0, month = 1, date = 1] = day.slice(0, 10).split('-').map(Number)
  return dateText('day', new Date(year, month - 1, date + days))
}
