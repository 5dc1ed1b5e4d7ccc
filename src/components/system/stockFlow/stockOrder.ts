/*
 * Works out from a role, the kind of a stock order and its status what the user may do, without
 * calling the server. One forward action is chosen by role and kind, and the status then decides
 * whether that action and the rejection are offered on a single order. The nodes that a rejection
 * may return to are a separate choice, made by operation type and role.
 */
import type {
  ReturnNode,
  ServedStockOrder,
  StockOrderStatus,
} from '@/api/stockFlow/stockIncomeConfirmApi'
import type { FlowNodes } from '@/api/stockFlow/stockIncomePaymentApi'
import { Role } from '@/utils/roles'
import { isOneOf, sameId, type Served, textOf } from '@/utils/serverData'

/** Inbound and outbound orders have different approvers. */
type StockOrderKind = 'in' | 'out'

/**
 * A role missing here looks up `undefined`, which equals neither kind, so `batchAction` gives it
 * no action.
 */
const firstApprovers: Record<string, StockOrderKind> = {
  [Role.marketingClerk]: 'in',
  [Role.safetyManager]: 'out',
}

export interface StockOrderAction {
  text: '推送' | '审核' | '驳回'
  status: StockOrderStatus
}

const push: StockOrderAction = { text: '推送', status: 'SPZ' }
const reject: StockOrderAction = { text: '驳回', status: 'YBH' }

/** Returns a role's batch action on its pending orders. */
export function batchAction(role: string, kind: string): StockOrderAction | undefined {
  if (role === Role.warehouseKeeper) return push
  if (role === Role.finance) return { text: '审核', status: 'YQR' }
  return firstApprovers[role] === kind ? { text: '审核', status: 'DQR' } : undefined
}

/**
 * The statuses in which a role may act. Finance may still reject at YQR, the status its own
 * approval sets, but is not offered the approval again. A role without an entry uses `first`.
 */
const waiting: Record<string, { main: StockOrderStatus[]; reject: StockOrderStatus[] }> = {
  [Role.warehouseKeeper]: { main: ['WTS', 'YBH', 'YCH'], reject: [] },
  [Role.finance]: { main: ['DQR'], reject: ['DQR', 'YQR'] },
}
const first = { main: ['SPZ', 'YCH'], reject: ['SPZ'] }

/** The actions of a role on one order, rejection first. */
export function orderActions(
  role: string,
  kind: string,
  status: ServedStockOrder['status'],
): StockOrderAction[] {
  // A role without a forward action cannot reject either: the marketing clerk gets nothing on an
  // "out" order, even at SPZ.
  const main = batchAction(role, kind)
  if (!main) return []
  const states = waiting[role] ?? first
  return [
    ...(isOneOf(status, states.reject) ? [reject] : []),
    ...(isOneOf(status, states.main) ? [main] : []),
  ]
}

const nodes: Record<ReturnNode, { title: string; list: keyof FlowNodes }> = {
  BD: { title: '过磅单申请', list: 'poundList' },
  JSD: { title: '结算单申请', list: 'paymentList' },
  RKD: { title: '入库单申请', list: 'confirmList' },
}

/** The earlier applications that a rejection may return to. The last one is preselected. */
export function returnNodes(
  role: string,
  operationType: unknown,
  users?: Served<FlowNodes> | null,
) {
  // The operation type is tested before the role, so with type 1 finance is offered RKD alone.
  const codes: ReturnNode[] = sameId(operationType, 1)
    ? ['RKD']
    : role === Role.finance
      ? ['BD', 'JSD']
      : ['JSD']
  return codes.map((value) => {
    const { title, list } = nodes[value]
    const names = (users?.[list] ?? []).map(
      ({ nickName, userName }) => `${textOf(nickName)}(${textOf(userName)})`,
    )
    return { value, title, users: names.join('，') }
  })
}

/** The two companies swap roles between inbound and outbound. */
export const stockOrderParties = (
  { companyName, receiveName }: Pick<ServedStockOrder, 'companyName' | 'receiveName'>,
  kind: string,
) =>
  kind === 'in'
    ? { supplier: companyName, collector: receiveName }
    : { supplier: receiveName, collector: companyName }
