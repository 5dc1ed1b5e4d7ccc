import { getCurrentScope, onScopeDispose } from 'vue'

export function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms))
}

/** Rejects when `work` takes longer than `ms`: a stalled connection may never fail by itself. */
export const inTime = <T>(work: Promise<T>, ms = 30000): Promise<T> =>
  Promise.race([work, wait(ms).then(() => Promise.reject(new Error('timeout')))])

/** Timers that are cleared when the calling component unmounts. */
export function useTimers() {
  const running = new Set<() => void>()
  let hasEnded = false
  if (getCurrentScope()) {
    onScopeDispose(() => {
      hasEnded = true
      running.forEach((stop) => stop())
    })
  }

  function start(set: () => ReturnType<typeof setTimeout>, clear: (id: never) => void) {
    // A late response may start a timer after unmount.
    if (hasEnded) return () => {}
    const id = set()
    const stop = () => {
      clear(id as never)
      running.delete(stop)
    }
    running.add(stop)
    return stop
  }

  return {
    /** Runs `work` once after `ms`; the returned function cancels it. */
    after(ms: number, work: () => void): () => void {
      const stop = start(
        () =>
          setTimeout(() => {
            running.delete(stop)
            work()
          }, ms),
        clearTimeout,
      )
      return stop
    },
    /** Runs `work` every `ms` until the returned function is called. */
    every(ms: number, work: () => void): () => void {
      return start(() => setInterval(work, ms), clearInterval)
    },
  }
}
