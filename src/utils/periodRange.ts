import dayjs from 'dayjs'

export type RunningPeriod = 'day' | 'month' | 'year'

/** First and last day of the day, month or year that contains `now`. */
export function periodRange(period: RunningPeriod, now = new Date()): [string, string] {
  const day = dayjs(now)
  return [day.startOf(period).format('YYYY-MM-DD'), day.endOf(period).format('YYYY-MM-DD')]
}
