import type { StatusStates } from '@/components/common/display/status'

/** The states of a request to delete a store; any other has no label. */
export const deletionStates: StatusStates = {
  DSP: { text: '待审批', tone: 'warn' },
  YBH: { text: '已驳回', tone: 'danger' },
  YTG: { text: '已同意', tone: 'theme' },
}

/** The last two characters of a name: drivers know each other by their given names. */
export const nameBadge = (name?: string | null) => name?.slice(-2) ?? ''
