import type { Ref } from 'vue'
import { isOk, type DataReply } from '@/api/request'
import type { DecisionRequest } from '@/components/common/decision/SignedDecision.vue'
import { emitEvent } from '@/runtime/events'
import { showToast } from '@/runtime/notices'

interface Answer {
  signature: string
  remark: string
}

/**
 * A driver's word on a paper of his delivery: confirmed with his signature, or rejected with an
 * opinion. The record stays open and shows its new state; the lists beneath read their rows again.
 */
export function useDriverDecision(
  dialog: Readonly<Ref<{ open: (request: DecisionRequest) => void } | null>>,
  record: { reload: () => Promise<void> },
  send: (isConfirmed: boolean, answer: Answer) => Promise<DataReply>,
) {
  const post =
    (isConfirmed: boolean): DecisionRequest['post'] =>
    async ({ opinion, signature }) => {
      if (!isOk(await send(isConfirmed, { signature, remark: opinion }))) return false
      showToast('提交成功')
      emitEvent('refreshPage')
      // The dialog closes over the new state, which has nothing more to decide.
      await record.reload()
      return true
    }

  return {
    confirm: () => dialog.value?.open({ opinion: '同意', isSigned: true, post: post(true) }),
    reject: () => dialog.value?.open({ post: post(false) }),
  }
}
