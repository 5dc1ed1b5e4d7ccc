/*
 * Labels and stamps a contract's state, works out which actions a role is offered, and sends a
 * decision or a withdrawal. `contractActions` depends only on the contract and role it is given,
 * while `useContractDecision` does the sending. Both requests identify the contract by the same
 * pair of ids.
 */
import { type Contract, postContractAudit, postContractWithdraw } from '@/api/crm/crmContractApi'
import type { Stamp } from '@/components/common/decision/stamps'
import { type DecisionSettings, useDecision } from '@/components/common/decision/useDecision'
import type { StatusStates } from '@/components/common/display/status'
import { appStore } from '@/store/user'
import { Role } from '@/utils/roles'
import { isMissing, isOneOf, textOf } from '@/utils/serverData'

export const approvalStates: StatusStates = {
  YFQ: { text: '待审核', tone: 'warn' },
  YWC: { text: '已完成', tone: 'theme' },
  CH: { text: '已撤回', tone: 'plain' },
  BH: { text: '已驳回', tone: 'danger' },
  '*': { text: '审核中', tone: 'warn' },
}

const stamps: Record<string, Stamp> = {
  YFQ: 'pending',
  YWC: 'completed',
  CH: 'withdrawn',
  BH: 'rejected',
}

/**
 * A state outside the map, such as `SBZ`, gets the `review` stamp.
 */
export const contractStamp = (contract?: Contract) => stamps[textOf(contract?.sstatus)] ?? 'review'

export const approvalTitle = (contract?: Contract) =>
  `${textOf(contract?.salesmanName)}提交的合同审批申请`

/**
 * Returns the buttons that the details page shows a role. The server still authorises each action.
 */
export function contractActions(contract: Contract | undefined, role: string) {
  // Without a contract or its id there is nothing to act on, so callers must expect every flag to
  // be absent.
  if (!contract || isMissing(contract.contractId)) return {}
  const { driverInfo, sstatus } = contract
  // Driver info changes who owns the contract: the warehouse keeper and business manager with it,
  // the salesperson without it.
  const isOwner = driverInfo
    ? isOneOf(role, [Role.warehouseKeeper, Role.businessManager])
    : role === Role.salesperson
  // With driver info the owners also decide. Without it, every role but the salesperson is offered
  // the decision, even on a withdrawn or rejected contract, as only `YWC` rules it out.
  return {
    withdraw: isOwner && isOneOf(sstatus, ['YFQ', 'SBZ']),
    edit: isOwner && !driverInfo && sstatus === 'CH',
    decide: (driverInfo ? isOwner : !isOwner) && sstatus !== 'YWC',
  }
}

const keysOf = ({ contractId, customerId }: Contract) => ({ contractId, customerId })

/** Deciding and withdrawing a contract, under one lock. */
export function useContractDecision(
  after: DecisionSettings<Contract>['after'],
  afterWithdrawal: () => unknown,
) {
  const decision = useDecision<Contract>({
    post: ({ isPass, opinion, subject }) =>
      postContractAudit({
        ...keysOf(subject),
        states: isPass ? 'TY' : 'BH',
        role: appStore.actingRole,
        result: opinion,
      }),
    passOpinion: '已同意',
    after,
  })

  // Going through `decision.run` makes a withdrawal share the lock with decisions, yet it has its
  // own message and follow-up.
  const withdraw = (contract: Contract) =>
    decision.run(() => postContractWithdraw(keysOf(contract)), {
      done: '撤回成功！',
      after: afterWithdrawal,
    })

  return { decision, withdraw }
}
