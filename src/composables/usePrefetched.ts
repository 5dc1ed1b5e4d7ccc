import { shallowRef } from 'vue'
import { isOk, type DataReply } from '@/api/request'

/**
 * Something that a form asks for when it opens and needs when it is sent, such as the driver's
 * vehicle. `isKnown` waits for the answer, and asks again for one that did not come; it is false
 * when there is still none, and the user has been told.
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
