import { ref } from 'vue'
import { updateBinding as bind } from '@/api/socialSources/socialSourceDriverApi'
import { send } from '@/composables/send'
import { showLoading } from '@/runtime/notices'

/**
 * Holds today's receiving warehouse for a host of `indexHousen`. Pass that component's event to
 * `updateBinding` and its `getQueryWareHousen` as `reload`. A loaded binding is renewed on the
 * server. Requests are sent in order, and a choice counts only once the server has accepted it.
 */
export function useTodayWarehouse(reload: (bound: string) => Promise<unknown> | undefined) {
  const loading = '切换中...'
  const storeId = ref('')
  let waiting = 0
  let isReadingBack = false
  let sent: Promise<unknown> = Promise.resolve()

  async function choose(wareHouseId: string) {
    if (await send(() => bind({ wareHouseId }), { loading })) storeId.value = wareHouseId
    if (--waiting > 0) return
    // The row may show a stale binding or a refused choice.
    isReadingBack = true
    await reload(storeId.value)
    isReadingBack = false
  }

  function updateBinding(id: string | undefined, isChoice = false): void {
    if (isChoice && id) {
      waiting++
      // An order that is sent before the server has the choice would go to the old warehouse.
      storeId.value = ''
      showLoading(loading)
      sent = sent.then(() => choose(id))
    }
    // A binding that was read before a choice reached the server would undo that choice.
    if (isChoice || waiting) return
    storeId.value = id ?? ''
    if (id && !isReadingBack) sent = sent.then(() => send(() => bind({ wareHouseId: id })))
  }

  return { storeId, updateBinding }
}
