import type { VisitAuthor } from '@/api/crm/crmVisitPlanApi'
import type { StatusStates } from '@/components/common/display/status'
import { useFilters } from '@/composables/useFilters'
import { appStore } from '@/store/user'

/** The list uses these fixed labels, not the server's dictionary. */
export const visitPurposes = [
  { value: '0', text: '客情维系' },
  { value: '1', text: '合同签订' },
  { value: '2', text: '业务服务' },
  { value: '3', text: '培训' },
]

export const visitStates: StatusStates = {
  0: { text: '未拜访', tone: 'warn' },
  1: { text: '已拜访', tone: 'theme' },
}

/** The date filter of the visit lists; `params` returns it as query parameters. */
export function useVisitDays() {
  const filters = useFilters(() => ({ days: [] as string[] }))
  function params() {
    const [startTime, endTime] = filters.applied.value.days
    return { startTime, endTime }
  }
  return { ...filters, params }
}

export type VisitDays = ReturnType<typeof useVisitDays>

/** Returns the signed-in user as the author of a plan or result. */
export function visitAuthor(): VisitAuthor {
  const user = appStore.loginUserInfo?.user
  return { userId: user?.userId ?? '', nickName: user?.nickName ?? '' }
}
