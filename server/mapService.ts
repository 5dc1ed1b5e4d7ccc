import type { FastifyReply } from 'fastify'
import { logFailure } from './failureLog'
import { decodeEscapes, readBody, sendUpstream } from './upstream'

/** The paths that `src/api/mapApi.ts` calls. The key is spent on no others. */
export const mapPaths = [
  '/v3/assistant/coordinate/convert',
  '/v3/geocode/regeo',
  '/v3/place/text',
  '/v3/direction/driving',
]

type MapReply = { status?: unknown; info?: unknown } | null

/** Parses a reply, leaving out every field that holds the key. */
function parseWithout(key: string, json: string): MapReply {
  const plain = (text: string) => decodeEscapes(text).replaceAll('+', ' ').toLowerCase()
  const secret = plain(key)
  const holdsKey = (text: unknown) =>
    key && typeof text === 'string' && plain(text).includes(secret)
  return JSON.parse(json, (name, value: unknown) =>
    holdsKey(name) || holdsKey(value) ? undefined : value,
  ) as MapReply
}

/**
 * Calls the map provider with the key, and resolves with a reply that is safe to show, or with
 * nothing. An error page, a redirect or a header may repeat the address with the key in it, so only
 * the fields of a successful reply are kept.
 */
export async function callMapService(
  reply: FastifyReply,
  address: string,
  key: string,
): Promise<object | undefined> {
  const url = new URL(address)
  url.search = /\?.*/.exec(reply.request.url)?.[0] ?? ''
  url.searchParams.set('key', key)
  const response = await sendUpstream(reply, {
    origin: url.origin,
    path: url.pathname + url.search,
    headers: { 'accept-encoding': 'gzip' },
  })
  if (!response) return undefined

  const body = await readBody(response)
    .then((bytes) => parseWithout(key, new TextDecoder().decode(bytes)))
    .catch(() => null)
  if (response.statusCode !== 200 || !body) {
    if (response.complete) logFailure(`${url.origin} 的响应无法使用：HTTP ${response.statusCode}`)
    return undefined
  }
  if (String(body.status) === '1') return body

  const info = /^[A-Z_]{1,60}$/.exec(String(body.info))?.[0] ?? 'UNKNOWN_ERROR'
  logFailure(`${url.origin} 拒绝了请求：${info}`)
  return { status: '0', info }
}
