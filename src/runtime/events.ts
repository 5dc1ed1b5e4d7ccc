import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (payload?: unknown) => void

const listeners = new Map<string, Set<Listener>>()

/** Subscribes until the calling component unmounts or the returned function is called. */
export function onEvent(name: string, listener: Listener): () => void {
  const set = listeners.get(name) ?? new Set()
  listeners.set(name, set.add(listener))
  const off = () => void set.delete(listener)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

export function emitEvent(name: string, payload?: unknown): void {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(payload)
}
