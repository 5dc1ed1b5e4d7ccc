import { ref } from 'vue'
import { isOk, type DataReply } from '@/api/request'
import { refreshPages } from '@/composables/refreshPages'
import { showToast } from '@/runtime/notices'
import { goBack, useLeaveLater } from '@/composables/useSubmit'
import { onPageUnload } from '@/runtime/pages'

/** Ends a `SignedDecision`: shows the success, hides the buttons and leaves the page after `ms`. */
export function useDecided(ms: number) {
  const isDecided = ref(false)
  const leaveLater = useLeaveLater()
  let owesRefresh = false
  // The user may go back before the delay is over.
  onPageUnload(() => owesRefresh && refreshPages())

  function finish(reply: DataReply | undefined, then: () => unknown = goBack): boolean {
    if (!reply || !isOk(reply)) return false
    showToast('提交成功', { icon: 'success' })
    isDecided.value = owesRefresh = true
    return leaveLater(() => {
      owesRefresh = false
      return then()
    }, ms)
  }

  return { isDecided, finish }
}
