import type { VisitAuthor } from '@/api/crmVisitPlanApi'
import { appStore } from '@/store/user'

/** The list knows its purposes by these codes, whatever the server's dictionary says. */
export const visitPurposes = [
  { value: '0', text: '客情维系' },
  { value: '1', text: '合同签订' },
  { value: '2', text: '业务服务' },
  { value: '3', text: '培训' },
]

/** Whoever saves a plan or a result signs it. */
export function visitAuthor(): VisitAuthor {
  const { userId = '', nickName = '' } = appStore.loginUserInfo?.user ?? {}
  return { userId, nickName }
}
