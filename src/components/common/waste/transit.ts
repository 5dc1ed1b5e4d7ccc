import type { TransitApplication } from '@/api/producerTransitApi'

/** How an application for a transfer stands. */
const applyStates = {
  DSQ: { text: '待申请', tone: 'warn' },
  YSQ: { text: '已申请', tone: 'theme' },
  YTH: { text: '已退回', tone: 'danger' },
} as const

export const applyState = (status: string) => applyStates[status as keyof typeof applyStates]

/** How a request to withdraw or put off a transfer reads to its producer. */
export function returnState(status: number | string) {
  if (Number(status) === 0) return { text: '审核中', tone: 'warn' } as const
  if (Number(status) === 1) return { text: '已完成', tone: 'theme' } as const
  return { text: '申请已撤销', tone: 'danger' } as const
}

/** The different values of a field, in the order of the rows, as one text. */
export const joinDistinct = (
  rows: readonly TransitApplication[],
  field: 'wasteId' | 'wasteName' | 'wasteCode',
): string => [...new Set(rows.map((row) => row[field]))].join(',')
