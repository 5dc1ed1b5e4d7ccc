/*
 * Labels the states of monthly costs and builds the body that decides several of them at once.
 */
import type { MonthlyCostDecision } from '@/api/approval/approvalRecord'
import type { StatusStates } from '@/components/common/display/status'
import { appStore } from '@/store/user'
import type { Id } from '@/utils/serverData'

export const monthlyCostStates: StatusStates = {
  CH: { text: '已撤回', tone: 'plain' },
  BH: { text: '已驳回', tone: 'danger' },
  YWC: { text: '已完成', tone: 'theme' },
  '*': { text: '待审核', tone: 'warn' },
}

/**
 * Each row is reduced to its id, so its other fields are not sent. The acting role is read at the
 * time of the call.
 */
export const monthlyCostDecision = (
  rows: readonly { id: Id }[],
  isPass: boolean,
  remark: string,
): MonthlyCostDecision => ({
  list: rows.map(({ id }) => ({ id })),
  states: isPass ? 'TY' : 'BH',
  remark,
  role: appStore.actingRole,
})
