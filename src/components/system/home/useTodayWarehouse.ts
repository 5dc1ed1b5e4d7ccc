import { ref } from 'vue'
import { updateBinding as bind } from '@/api/socialSourceDriverApi'
import { send } from '@/composables/send'

/**
 * Holds today's receiving warehouse for a host of `indexHousen`. Pass that component's event to
 * `updateBinding` and its `getQueryWareHousen` as `reload`. Choices are sent in order, and count
 * only once the server has accepted them.
 */
export function useTodayWarehouse(reload: (bound: string) => Promise<unknown> | undefined) {
  const storeId = ref('')
  let waiting = 0
  let sent: Promise<unknown> = Promise.resolve()

  async function choose(wareHouseId: string) {
    if (await send(() => bind({ wareHouseId }))) storeId.value = wareHouseId
    // The row may show a stale binding or a refused choice.
    if (--waiting === 0) await reload(storeId.value)
  }

  function updateBinding(id: string | undefined, isChoice = false): void {
    if (!isChoice) {
      if (!waiting) storeId.value = id ?? ''
    } else if (id) {
      waiting++
      sent = sent.then(() => choose(id))
    }
  }

  return { storeId, updateBinding }
}
