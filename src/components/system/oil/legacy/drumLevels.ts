import type { fyDrumStatus } from '@/api/oil/oilOperationApi'
import { times } from '@/utils/decimal'
import { showsAsDash } from '@/utils/format'
import { type Id, isOneOf, textOf } from '@/utils/serverData'

type Reading = Partial<fyDrumStatus>

const percentBoards = ['2', '3', '4']
const stepPercents: Record<string, string> = { 0: '0', 1: '20', 2: '40', 3: '70', 4: '100' }

/** Returns the leading number of a text such as "70%", or 0. */
export const percentOf = (text: Id | null | undefined) => Number.parseFloat(textOf(text)) || 0

export function readingLevel({ oil_usr, monitor_status = '' }: Reading): string {
  return isOneOf(oil_usr, percentBoards)
    ? monitor_status
    : (stepPercents[monitor_status] ?? monitor_status)
}

export function readingState({ oil_usr, monitor_status, isrepair, buoy_status }: Reading) {
  if (isrepair === '1' || (oil_usr === '3' && buoy_status === '238')) return '检修'
  if (!isOneOf(oil_usr, percentBoards)) return monitor_status === '4' ? '满油' : '未满'
  if (percentOf(monitor_status) >= 90) return '满油'
  return isOneOf(buoy_status, ['0', '00']) ? '检修' : '未满'
}

export const isFullDrum = (tenths: string | undefined) => Number(tenths) >= 9

const tenthsText = (tenths: string | undefined) => `${times(tenths, 10)}%`

export const abnormalLevelText = (tenths: string | undefined) =>
  showsAsDash(tenths) ? '--' : `${tenthsText(tenths)}（${isFullDrum(tenths) ? '已满' : '未满'}）`

/** The full-drum list may leave the level out. */
export function fullLevelText(tenths: string | undefined): string {
  if (showsAsDash(tenths)) return '100%（满油）'
  return tenthsText(tenths) + (isFullDrum(tenths) ? '（满油）' : '')
}
