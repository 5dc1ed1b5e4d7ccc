import type { TransitApplication, TransitReply } from '@/api/waste/producerTransitApi'
import { stateOf, type StatusStates } from '@/components/common/display/status'

export const applyStates: StatusStates = {
  DSQ: { text: '待申请', tone: 'warn' },
  YSQ: { text: '已申请', tone: 'theme' },
  YTH: { text: '已退回', tone: 'danger' },
}

export const orderStates: StatusStates = {
  DSP: { text: '待确认', tone: 'warn' },
  DZY: { text: '待转运', tone: 'warn' },
  YZY: { text: '已转运', tone: 'theme' },
  YTH: { text: '已退回', tone: 'danger' },
}

/** The viewer of a withdraw or delay request: the producer or the receiver. */
export type ReturnViewType = 'cfadmin' | 'hsadmin'

/** The label of an undecided request. */
export const pendingWords = { cfadmin: '审核中', hsadmin: '待审核' }

export const returnStates = (viewType: ReturnViewType): StatusStates => ({
  0: { text: pendingWords[viewType], tone: 'warn' },
  1: { text: '已完成', tone: 'theme' },
  '*': { text: '申请已撤销', tone: 'danger' },
})

/** Unwraps the nested page of a package list, which has a code of its own. */
export const applicationPage = ({ code, rows, sum }: TransitReply) => ({
  ...rows,
  code: rows?.code ?? code,
  sum,
})

/** Converts selected packages to the application's request format. */
export const postedPackages = (rows: readonly TransitApplication[]) =>
  rows.map((row) => ({
    ...row,
    statusName: stateOf(applyStates, row.applyStatus)?.text ?? '',
    isCheck: true,
  }))

/** Joins the distinct values of a field in row order. */
export const joinDistinct = (
  rows: readonly TransitApplication[],
  field: 'wasteId' | 'wasteName' | 'wasteCode',
  separator = ',',
): string =>
  [...new Set(rows.map((row) => String(row[field] ?? '')))].filter(Boolean).join(separator)
