import { type Ref, watch } from 'vue'
import { type DataReply, silently } from '@/api/request'
import type { DecisionRequest } from '@/components/common/decision/SignedDecision.vue'
import { send } from '@/composables/send'
import { onRefresh, refreshPages } from '@/runtime/refreshPages'

interface DriverDecision<S> {
  status: S | 'YBH'
  signature: string
  remark: string
}

/**
 * A driver confirms a document by signing, which sets its status to `confirmed`, or rejects it. The
 * page stays open and shows the new status.
 */
export function useDriverDecision<T extends { status?: unknown }, S extends string>(
  dialog: Readonly<Ref<{ open: (request: DecisionRequest) => void; close: () => void } | null>>,
  paper: { record: Ref<T | undefined>; reload: () => Promise<void> },
  confirmed: S,
  request: (decision: DriverDecision<S>) => Promise<DataReply>,
) {
  const post =
    (status: S | 'YBH'): DecisionRequest['post'] =>
    async ({ opinion, signature }) => {
      const decision = { status, signature, remark: opinion }
      if (!(await send(() => request(decision), { done: '提交成功' }))) return false
      // The decision succeeded even if the reload fails.
      paper.record.value = { ...paper.record.value!, ...decision }
      refreshPages()
      return true
    }
  onRefresh(() => silently(paper.reload))
  // The decision may have been recorded although a gateway gave up on it.
  watch(
    () => paper.record.value?.status,
    () => dialog.value?.close(),
  )

  return {
    confirm: () => dialog.value?.open({ opinion: '同意', isSigned: true, post: post(confirmed) }),
    reject: () => dialog.value?.open({ post: post('YBH') }),
  }
}
