import type { TransitApplication } from '@/api/producerTransitApi'
import type { StatusStates } from '@/components/common/display/status'

export const applyStates: StatusStates = {
  DSQ: { text: '待申请', tone: 'warn' },
  YSQ: { text: '已申请', tone: 'theme' },
  YTH: { text: '已退回', tone: 'danger' },
}

/** How a request to withdraw or put off a transfer reads to its producer. */
export function returnState(status: number | string) {
  if (Number(status) === 0) return { text: '审核中', tone: 'warn' } as const
  if (Number(status) === 1) return { text: '已完成', tone: 'theme' } as const
  return { text: '申请已撤销', tone: 'danger' } as const
}

/** Joins the distinct values of a field with commas, in row order. */
export const joinDistinct = (
  rows: readonly TransitApplication[],
  field: 'wasteId' | 'wasteName' | 'wasteCode',
): string => [...new Set(rows.map((row) => String(row[field] ?? '')))].filter(Boolean).join(',')
