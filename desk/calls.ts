import { ref, shallowRef, watch, type ShallowRef } from 'vue'
import { showToast } from '@/runtime/notices'

interface Answer {
  code?: number
  msg?: string
  data?: unknown
}

async function call<T>(path: string, init?: RequestInit): Promise<T> {
  const reply = await fetch(`/desk/${path}`, init)
  const answer = (await reply.json()) as Answer
  if (!reply.ok || (answer.code ?? 200) !== 200) throw new Error(answer.msg ?? reply.statusText)
  // The phone endpoints return bare data, without a response code.
  return (answer.code === undefined ? answer : answer.data) as T
}

const changes = ref(0)
setInterval(() => document.visibilityState === 'visible' && changes.value++, 2000)

/** Posts a desk action, then refreshes every panel. */
export async function post<T = unknown>(path: string, body: unknown = {}): Promise<T> {
  const headers = { 'Content-Type': 'application/json' }
  const answer = await call<T>(path, { method: 'POST', headers, body: JSON.stringify(body) })
  changes.value++
  return answer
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
      const answer = await call<T>(path)
      const text = JSON.stringify(answer)
      if (text !== known) value.value = answer
      known = text
    } catch {
      // The host is restarting; the next poll retries.
    }
  }
  watch(changes, read, { immediate: true })
  return value
}
