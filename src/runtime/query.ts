export type Query = Record<string, string>
export type QueryInput = Record<string, unknown>

const isEmpty = (value: unknown) => value === undefined || value === null

export function encodeQuery(query: QueryInput): string {
  return Object.entries(query)
    .filter(([, value]) => !isEmpty(value))
    .map(([key, value]) => {
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(key)}=${encodeURIComponent(text)}`
    })
    .join('&')
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function decodeQuery(text: string): Query {
  const query: Query = {}
  for (const pair of text.split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    const key = at < 0 ? pair : pair.slice(0, at)
    query[decode(key)] = at < 0 ? '' : decode(pair.slice(at + 1))
  }
  return query
}

/** Splits an address into path and query, merging in the given record. */
export function parseAddress(
  address: string,
  more: QueryInput = {},
): { path: string; query: Query } {
  const at = address.indexOf('?')
  const path = at < 0 ? address : address.slice(0, at)
  return {
    path: path.startsWith('/') ? path : `/${path}`,
    query: {
      ...decodeQuery(at < 0 ? '' : address.slice(at + 1)),
      ...decodeQuery(encodeQuery(more)),
    },
  }
}

/** Parses the JSON record under `key`. Returns undefined when it is absent or malformed. */
export function readRecord<T extends object>(query: Query, key = 'params'): Partial<T> | undefined {
  try {
    const value: unknown = JSON.parse(query[key] ?? '')
    return value && typeof value === 'object' ? (value as Partial<T>) : undefined
  } catch {
    return undefined
  }
}
