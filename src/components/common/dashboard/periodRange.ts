import { daysInMonth } from '@/utils/dateParts'
import { formatDate } from '@/utils/ranvo'

export type RunningPeriod = 'day' | 'month' | 'year'

/** First and last day of the day, month or year that contains `now`. */
export function periodRange(period: RunningPeriod, now = new Date()): [string, string] {
  const lastDay = daysInMonth(now.getFullYear(), now.getMonth() + 1)
  const ends = {
    day: ['yyyy-MM-dd', 'yyyy-MM-dd'],
    month: ['yyyy-MM-01', `yyyy-MM-${lastDay}`],
    year: ['yyyy-01-01', 'yyyy-12-31'],
  } as const
  const [first, last] = ends[period]
  return [formatDate(now, first), formatDate(now, last)]
}
