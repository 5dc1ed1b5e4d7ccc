import { ref, type ShallowRef, shallowRef, watch } from 'vue'
import { showToast } from '@/runtime/notices'

interface Reply {
  code?: number
  msg?: string
  data?: unknown
}

async function call<T>(path: string, init?: RequestInit): Promise<T> {
  const response = await fetch(`/desk/${path}`, init)
  const reply = (await response.json()) as Reply
  if (!response.ok || (reply.code ?? 200) !== 200) throw new Error(reply.msg ?? response.statusText)
  // The phone endpoints return bare data, without a response code.
  return (reply.code === undefined ? reply : reply.data) as T
}

const changes = ref(0)
setInterval(() => document.visibilityState === 'visible' && changes.value++, 2000)

/** Posts a desk action, then refreshes every panel. */
export async function post<T = unknown>(path: string, body: unknown = {}): Promise<T> {
  const headers = { 'Content-Type': 'application/json' }
  const reply = await call<T>(path, { method: 'POST', headers, body: JSON.stringify(body) })
  changes.value++
  return reply
}

/** Like `post`, but shows the result; for buttons. */
export async function act(path: string, body: unknown, done: string): Promise<boolean> {
  try {
    await post(path, body)
    showToast(done, { icon: 'success' })
    return true
  } catch (error) {
    showToast((error as Error).message, { icon: 'error' })
    return false
  }
}

/** Polls a `/desk/…` endpoint and returns its latest data. */
export function useLive<T>(path: string, atFirst: T): Readonly<ShallowRef<T>> {
  const value = shallowRef(atFirst)
  let known = ''
  const read = async () => {
    try {
      const reply = await call<T>(path)
      const text = JSON.stringify(reply)
      if (text !== known) value.value = reply
      known = text
    } catch {
      // The host is restarting; the next poll retries.
    }
  }
  watch(changes, read, { immediate: true })
  return value
}
