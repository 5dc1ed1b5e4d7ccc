/*
 * Turns the status codes of a return request into what its viewers see: the steps so far, the
 * active one, and who may decide or recall. `carrierProgress` covers the request up to the
 * transport company's decision, and `progressOf` adds the receiver's part to its result. The order
 * of the checks matters, because old times and codes can remain on the record after a later step.
 */
import type { ReturnOrder } from '@/api/waste/wasteCommonApi'
import type { StatusStates } from '@/components/common/display/status'
import { textOf } from '@/utils/serverData'

export const requestStates = {
  0: { text: '审核中', tone: 'warn' },
  1: { text: '已完成', tone: 'theme' },
  2: { text: '申请已撤回', tone: 'plain' },
} satisfies StatusStates

/**
 * Codes may arrive as numbers or strings. Without the conversion a "0" would be truthy and pass
 * for a decision; a missing code becomes 0.
 */
const codesOf = (request: ReturnOrder) => ({
  node: Number(request.node ?? 0),
  status: Number(request.status ?? 0),
  carrier: Number(request.ysAuditStatus ?? 0),
  producer: Number(request.fromAuditStatus ?? 0),
  receiver: Number(request.acceptAuditStatus ?? 0),
})

/** Whether a list card offers "撤回申请". */
export function canRecallFromList(request: ReturnOrder, viewType: string): boolean {
  const { node, status, carrier, producer, receiver } = codesOf(request)
  if (viewType === 'driver') return node <= 2 && !carrier && status !== 2
  // The company can recall its agreement only while neither the producer nor the receiver has
  // decided.
  return node === 3 && carrier === 1 && !producer && !status && !receiver
}

/** What the viewer may change before deciding. */
export function editableBy(request: ReturnOrder, viewType: string) {
  const { status, carrier, producer } = codesOf(request)
  return {
    date: viewType === 'hsadmin' && !status && carrier > 0,
    item: viewType === 'ysadmin' && !status && !producer,
  }
}

interface Step {
  title: string
  desc?: string | undefined
}

export interface Progress {
  steps: Step[]
  active: number
  /** The `viewType` that may decide now. */
  decider?: string
  /** The `viewType` that may recall now. */
  recaller?: string
}

const step = (who: string | undefined, what: string, desc?: string): Step => ({
  title: `${textOf(who)} ${what}`,
  desc,
})

/**
 * Marks the last step as active and names no decider or recaller, so nobody has a turn.
 */
const finished = (steps: Step[]): Progress => ({ steps, active: steps.length - 1 })

/** The request up to and including the transport company's turn. */
function carrierProgress(request: ReturnOrder): Progress & { isOver?: true } {
  const { node, status, carrier } = codesOf(request)
  const { driver, ysOperatorName: operator, recallTime, ysAuditTime } = request
  const raised = step(driver, '司机发起申请', request.returnTime)
  const waiting = step('', '运输单位审批', '待处理')
  // Shared by the first wait and the wait after a recall, since both put the request back before
  // the same company.
  const carrierTurn = { decider: 'ysadmin', recaller: 'driver' }

  if (node <= 2 && status === 2) {
    return { ...finished([raised, step(driver, '司机已撤销申请', recallTime)]), isOver: true }
  }
  // The recall time stays on the record after the company has agreed again.
  if (node === 3 && recallTime && (!carrier || recallTime > textOf(ysAuditTime))) {
    // Reached if no agreement stands or the recall is later than it: 11:00 counts after an
    // agreement at 10:00, 09:00 does not. The times are compared as text, so both need the same
    // year-first format.
    const recalled = step(operator, '运输单位已撤销申请', recallTime)
    return { steps: [raised, recalled, waiting], active: 2, ...carrierTurn }
  }
  if (node <= 2 && !carrier) return { steps: [raised, waiting], active: 1, ...carrierTurn }
  // Must follow the recall check, since a recalled request can still carry the code 1 of its
  // earlier agreement.
  if (node >= 2 && carrier === 1) {
    const opinion = `运输单位审批   意见：${textOf(request.ysCompanyOpinion)}`
    const steps = [raised, step(operator, opinion, ysAuditTime)]
    // Index 2 is not in `steps` yet; it is the receiver's waiting step that `progressOf` appends.
    return { steps, active: 2, decider: 'hsadmin', recaller: 'ysadmin' }
  }
  if (node === 4 && carrier === 2) {
    return { ...finished([raised, step(operator, '运输单位驳回申请', ysAuditTime)]), isOver: true }
  }
  // For other combinations of codes only the driver's step is certain, and nobody is given a turn.
  return { steps: [raised], active: 0 }
}

export function progressOf(request: ReturnOrder): Progress {
  // `isOver` is taken out here so that it does not reach the caller.
  const { isOver, ...progress } = carrierProgress(request)
  const { receiver } = codesOf(request)
  if (receiver === 1 || receiver === 2) {
    const decision =
      receiver === 1
        ? `收集单位审批   意见：${textOf(request.acceptCompanyOpinion)}`
        : '收集单位驳回申请'
    const decided = step(request.acceptOperatorName, decision, request.acceptAuditTime)
    // Replaces the carrier's turn: two steps so far plus these two make four, with index 3 active.
    return finished([...progress.steps, decided, { title: '申请处理完成' }])
  }
  // A withdrawn or rejected request gets no waiting step for the receiver.
  if (isOver) return progress
  return { ...progress, steps: [...progress.steps, step('', '收集单位审批', '待处理')] }
}
