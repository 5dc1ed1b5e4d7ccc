import { ref } from 'vue'
import { isOk } from '@/api/request'
import { updateBinding as bind } from '@/api/socialSourceDriverApi'

/**
 * Keeps which warehouse today's collections go to, for a host of `indexHousen`: its event
 * "updateBinding" goes to `updateBinding`, `reload` is its `getQueryWareHousen`. Choices are sent
 * one after the other, and only what the server has taken counts.
 */
export function useTodayWarehouse(reload: (bound: string) => Promise<unknown> | undefined) {
  const storeId = ref('')
  let waiting = 0
  let sent: Promise<unknown> = Promise.resolve()

  async function choose(wareHouseId: string) {
    const reply = await bind({ wareHouseId }).catch(() => undefined)
    if (isOk(reply)) storeId.value = wareHouseId
    // The row may have been read while the choice was on its way, or show one that was refused.
    if (--waiting === 0) await reload(storeId.value)?.catch(() => {})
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
