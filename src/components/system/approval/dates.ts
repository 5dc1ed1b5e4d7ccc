import { type DisplayValue, withoutZone } from '@/utils/format'
import { formatDate } from '@/utils/ranvo'

/** Returns "YYYY-MM-DD", or "". Without a zone, the parts are cut from the text. */
export function dayOf(date: DisplayValue): string {
  const parts = /^(\d{4})(?:\D(\d\d?)(?:\D(\d\d?))?|(\d\d)(\d\d)?$)/.exec(
    withoutZone(String(date ?? '')),
  )
  if (!parts) return formatDate(date)
  const [year, month, day = '1'] = parts.slice(1).filter(Boolean)
  return [year, month!.padStart(2, '0'), day.padStart(2, '0')].join('-')
}

/** Returns "2024年03月", or "". */
export const monthOf = (date: DisplayValue): string =>
  dayOf(date).replace(/^(\d+)-(\d+).*/, '$1年$2月')
