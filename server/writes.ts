import { createHash } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { Readable } from 'node:stream'
import type { FastifyReply } from 'fastify'
import {
  sendUpstream,
  silenceLimit,
  startUpstream,
  type UpstreamRequest,
  type UpstreamResponse,
  writeIdHeader,
} from './upstream'

/** The largest response that is kept, and the sum of all, in bytes. */
const keptBytes = 4_000_000
const totalBytes = 100_000_000
/** Roughly what an entry takes besides its body. */
const entryBytes = 1000

interface KeptResponse {
  statusCode: number | undefined
  headers: IncomingMessage['headers']
  body: Buffer
}

interface Write {
  /** Set until the response is there. */
  sending?: ReturnType<typeof startUpstream> | undefined
  /** Nothing when no response came. */
  response: Promise<KeptResponse | undefined>
  bytes: number
}

const writes = new Map<string, Write>()
let bytesInUse = 0

function forget(key: string, write: Write) {
  if (writes.get(key) !== write) return
  writes.delete(key)
  bytesInUse -= write.bytes
}

function remember(key: string, write: Write, bytes: number) {
  write.bytes = bytes + entryBytes
  bytesInUse += write.bytes
  // The app has given up by then, so no repeat comes later.
  setTimeout(() => forget(key, write), silenceLimit).unref()
  for (const [oldKey, old] of writes) {
    if (bytesInUse <= totalBytes) break
    if (!old.sending) forget(oldKey, old)
  }
}

/** The id counts only together with the credentials, so it never opens another user's response. */
function keyOf(
  { method, headers }: IncomingMessage,
  { origin, path, headers: sent }: UpstreamRequest,
) {
  const id = headers[writeIdHeader]
  const parts = [id, method, origin, path, sent.authorization, sent.cookie]
  return id && createHash('sha256').update(JSON.stringify(parts)).digest('base64')
}

/** The app takes this code for a lost reply. */
const tooLarge: KeptResponse = { statusCode: 504, headers: {}, body: Buffer.alloc(0) }

/** Reads a response to keep it. Returns nothing, and leaves it unread, when it is too large. */
async function read(response: IncomingMessage): Promise<KeptResponse | undefined> {
  const chunks: Buffer[] = []
  let bytes = 0
  for await (const chunk of response.iterator({ destroyOnReturn: false })) {
    chunks.push(chunk as Buffer)
    bytes += (chunk as Buffer).length
    if (bytes > keptBytes) break
  }
  const body = Buffer.concat(chunks)
  if (bytes <= keptBytes) {
    return { statusCode: response.statusCode, headers: response.headers, body }
  }
  response.unshift(body)
  return undefined
}

const toStream = ({ body, ...head }: KeptResponse): UpstreamResponse =>
  Object.assign(Readable.from([body]), head)

/**
 * Sends the request behind `reply` to an upstream server. The browser repeats a request by itself
 * when its connection breaks without a response. A write is therefore finished even when the phone
 * has gone, and its repeat, which has the same id, gets the first one's response. Resolves with
 * nothing when no response came.
 */
export async function sendOnce(
  reply: FastifyReply,
  request: UpstreamRequest,
): Promise<UpstreamResponse | undefined> {
  const incoming = reply.request.raw
  const key = keyOf(incoming, request)
  if (!key) return sendUpstream(reply, request)

  const earlier = writes.get(key)
  // The rest of a write that came in part will never come.
  if (earlier?.sending?.isWhole() === false) earlier.sending.stop()
  else if (earlier) {
    incoming.resume()
    const kept = await earlier.response
    return kept && toStream(kept)
  }

  const sending = startUpstream(reply, request, true)
  const receive = async () => {
    const response = await sending.response
    const kept = response && (await read(response))
    return { kept: kept ?? (response && tooLarge), response: kept ? toStream(kept) : response }
  }
  const receiving = receive().catch(() => ({ kept: undefined, response: undefined }))
  const write: Write = { sending, response: receiving.then(({ kept }) => kept), bytes: 0 }
  writes.set(key, write)

  const { kept, response } = await receiving
  write.sending = undefined
  if (sending.isWhole()) remember(key, write, kept?.body.length ?? 0)
  else forget(key, write)
  return response
}
