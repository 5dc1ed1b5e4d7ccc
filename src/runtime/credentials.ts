/**
 * Protected storage for remembered credentials, encrypted with a non-extractable key. Without such
 * a key the values are kept in memory only.
 */
const fallback = new Map<string, unknown>()

interface Sealed {
  iv: Uint8Array<ArrayBuffer>
  data: ArrayBuffer
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const request = indexedDB.open('credentials', 1)
    request.onupgradeneeded = () => request.result.createObjectStore('items')
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error ?? new Error('credentials: no database'))
  })
}

async function items<T>(
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const database = await openDatabase()
  try {
    return await new Promise<T>((resolve, reject) => {
      const request = work(database.transaction('items', mode).objectStore('items'))
      request.onsuccess = () => resolve(request.result)
      request.onerror = () => reject(request.error ?? new Error('credentials: request failed'))
    })
  } finally {
    database.close()
  }
}

async function sealingKey(): Promise<CryptoKey> {
  const known = await items<CryptoKey | undefined>('readonly', (store) => store.get('#key'))
  if (known) return known
  const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  await items('readwrite', (store) => store.put(key, '#key'))
  return key
}

const isProtected = () => 'indexedDB' in globalThis && !!globalThis.crypto?.subtle

export async function readCredential<T>(name: string): Promise<T | undefined> {
  if (!isProtected()) return fallback.get(name) as T | undefined
  try {
    const sealed = await items<Sealed | undefined>('readonly', (store) => store.get(name))
    if (!sealed) return undefined
    const plain = await crypto.subtle.decrypt(
      { name: 'AES-GCM', iv: sealed.iv },
      await sealingKey(),
      sealed.data,
    )
    return JSON.parse(new TextDecoder().decode(plain)) as T
  } catch {
    return fallback.get(name) as T | undefined
  }
}

export async function writeCredential(name: string, value: unknown): Promise<void> {
  fallback.set(name, value)
  if (!isProtected()) return
  try {
    const iv = crypto.getRandomValues(new Uint8Array(12))
    const plain = new TextEncoder().encode(JSON.stringify(value))
    const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, await sealingKey(), plain)
    await items('readwrite', (store) => store.put({ iv, data } satisfies Sealed, name))
  } catch {
    // IndexedDB is blocked; the in-memory copy lasts until the page closes.
  }
}
