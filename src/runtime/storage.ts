/** Local key-value storage; values travel as JSON. */

/** What a full or forbidden storage does not take lasts until the app closes. */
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
    // Forbidden: there is nothing to remove.
  }
}
