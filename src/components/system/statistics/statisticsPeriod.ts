import { dateText, daysInMonth } from '@/utils/dateParts'
import { exact, fixed, type Numeric } from '@/utils/decimal'

export interface Period {
  /** Days up to today; 0 for a custom range. */
  dateType: number
  startTime: string
  endTime: string
}

/** Today, the days since the same weekday, or since the same day of last month. */
export function periodUpToToday(dateType: number, now = new Date()): Period {
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const first =
    dateType === 30
      ? new Date(year, month - 1, Math.min(day, daysInMonth(year, month)))
      : new Date(year, month, dateType === 7 ? day - 7 : day)
  return { dateType, startTime: dateText('day', first), endTime: dateText('day', now) }
}

/** A custom range; an empty one falls back to today. */
export const periodOfRange = ([startTime, endTime]: readonly string[]): Period =>
  startTime && endTime ? { dateType: 0, startTime, endTime } : periodUpToToday(1)

/** Formats a weight with one decimal; zero and negative weights show as "0". */
export const tonnesShown = (weight: Numeric): string =>
  exact(weight).gt(0) ? fixed(weight, 1) : '0'
