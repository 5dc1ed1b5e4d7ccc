import { shallowRef } from 'vue'
import { isOk, type DataReply } from '@/api/request'

/**
 * Prefetches data that a form needs on submit, such as the driver's vehicle. `isKnown` waits for
 * the response and retries a failed request; it resolves false, after notifying the user, if the
 * data is still missing.
 */
export function usePrefetched<T>(load: () => Promise<DataReply<T>>) {
  const value = shallowRef<T>()

  async function request(): Promise<boolean> {
    const reply = await load().catch(() => undefined)
    if (!reply || !isOk(reply)) return false
    value.value = reply.data
    return true
  }
  let pending = request()

  async function isKnown(): Promise<boolean> {
    if (await pending) return true
    pending = request()
    return pending
  }

  return { value, isKnown }
}
