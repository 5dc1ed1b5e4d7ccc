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
  // What the phone itself asks of the desk comes bare.
  return (answer.code === undefined ? answer : answer.data) as T
}

const changes = ref(0)
setInterval(() => document.visibilityState === 'visible' && changes.value++, 2000)

/** Does something at the desk; every panel reads anew after it. */
export async function post<T = unknown>(path: string, body: unknown = {}): Promise<T> {
  const headers = { 'Content-Type': 'application/json' }
  const answer = await call<T>(path, { method: 'POST', headers, body: JSON.stringify(body) })
  changes.value++
  return answer
}

/** The same for a button: says what came of it. */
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

/** What the host answers under `/desk/…`, kept up to date. */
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
      // The host is being started anew; the next beat asks again.
    }
  }
  watch(changes, read, { immediate: true })
  return value
}
