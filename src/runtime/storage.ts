/** Local key-value storage; values are stored as JSON. */

/** Values that a full or blocked storage rejects are kept in memory. */
const kept = new Map<string, string>()

function read(key: string): string | null {
  try {
    return kept.get(key) ?? localStorage.getItem(key)
  } catch {
    return null
  }
}

export function getStored<T = unknown>(key: string): T | undefined {
  const text = read(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return text as T
  }
}

export function setStored(key: string, value: unknown): void {
  const text = JSON.stringify(value) as string | undefined
  if (text === undefined) return removeStored(key)
  try {
    localStorage.setItem(key, text)
    kept.delete(key)
  } catch {
    // The older value must not come back after a restart.
    removeStored(key)
    kept.set(key, text)
  }
}

export function removeStored(key: string): void {
  kept.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Storage is blocked, so there is nothing to remove.
  }
}

/**
 * Calls `check` when another tab changes the storage, and when this one comes back: a frozen tab
 * misses those changes.
 */
export function onStorageChange(check: () => void): void {
  window.addEventListener('storage', check)
  window.addEventListener('pageshow', check)
  document.addEventListener('visibilitychange', check)
}
