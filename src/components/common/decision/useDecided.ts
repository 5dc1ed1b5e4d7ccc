import { ref } from 'vue'
import { type DataReply, isOk } from '@/api/request'
import { useLeaveLater } from '@/composables/useSubmit'
import { showToast } from '@/runtime/notices'

/** Ends a `SignedDecision`: shows the success, hides the buttons and leaves the page after `ms`. */
export function useDecided(ms: number) {
  const isDecided = ref(false)
  const leaveLater = useLeaveLater()

  function finish(
    reply: DataReply | undefined,
    { then, done = '提交成功' }: { then?: () => unknown; done?: string } = {},
  ): boolean {
    if (!reply || !isOk(reply)) return false
    showToast(done, { icon: 'success' })
    isDecided.value = true
    return leaveLater(ms, then)
  }

  return { isDecided, finish }
}
