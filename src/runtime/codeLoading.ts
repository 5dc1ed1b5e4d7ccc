/**
 * Reloads the app to get the current build; the page stack is preserved. Checks the host first,
 * because reloading offline would replace the app with the browser's error page.
 */
export async function reloadIfOnline(): Promise<void> {
  const request = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(8000) } as const
  const response = navigator.onLine && (await fetch('/', request).catch(() => undefined))
  if (response && response.ok) window.location.reload()
}

let isRetrying = false

/** Marks the lazy components that load next as the user's retry. */
export const markRetry = () => void (isRetrying = true)

/** Loads a lazy component's code, and reloads the app when the user's retry fails too. */
export async function loadCode<T>(load: () => Promise<T>): Promise<T> {
  const isRetry = isRetrying
  try {
    return await load()
  } catch (error) {
    if (isRetry) void reloadIfOnline()
    throw error
  } finally {
    isRetrying = false
  }
}

/** Runs `work` when the browser has nothing else to do. Safari cannot tell, so there it waits. */
export function whenIdle(work: () => void): void {
  if (typeof requestIdleCallback === 'function') requestIdleCallback(work)
  else setTimeout(work, 300)
}
