/** Local key-value storage; values travel as JSON. */

export function getStored<T = unknown>(key: string): T | undefined {
  const text = localStorage.getItem(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return text as T
  }
}

export function setStored(key: string, value: unknown): void {
  if (value === undefined) removeStored(key)
  else localStorage.setItem(key, JSON.stringify(value))
}

export function removeStored(key: string): void {
  localStorage.removeItem(key)
}
