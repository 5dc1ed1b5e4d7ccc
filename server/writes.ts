import { createHash } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { Readable } from 'node:stream'
import type { FastifyReply } from 'fastify'
import {
  sendUpstream,
  startUpstream,
  type UpstreamRequest,
  type UpstreamResponse,
  writeIdHeader,
} from './upstream'

/** A driver may be without a signal all day, and send a lost write again in the evening. */
const keptFor = 12 * 3600_000
/** The largest response that is kept, and the sum of all, in bytes. */
const keptBytes = 4_000_000
const totalBytes = 100_000_000
/** Roughly what an entry takes besides its body. */
const entryBytes = 1500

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
  endedAt: number
  bytes: number
}

/** The oldest response comes first. */
const writes = new Map<string, Write>()
let bytesInUse = 0

function forget(key: string, write: Write) {
  if (writes.get(key) !== write) return
  writes.delete(key)
  bytesInUse -= write.bytes
}

/** Drops what is too old, then the oldest responses until the rest fits. */
function makeRoom() {
  for (const [key, write] of writes) {
    if (bytesInUse <= totalBytes && Date.now() - write.endedAt < keptFor) break
    if (!write.sending) forget(key, write)
  }
}

function remember(key: string, write: Write, bytes: number) {
  if (writes.get(key) !== write) return
  writes.delete(key)
  writes.set(key, write)
  write.endedAt = Date.now()
  write.bytes = bytes + entryBytes
  bytesInUse += write.bytes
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
  if (bytes > keptBytes) {
    response.unshift(Buffer.concat(chunks))
    return undefined
  }
  // A small buffer from the pool would keep the whole pool in memory.
  const body = Buffer.allocUnsafeSlow(bytes)
  chunks.reduce((at, chunk) => at + chunk.copy(body, at), 0)
  return { statusCode: response.statusCode, headers: response.headers, body }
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

  makeRoom()
  const earlier = writes.get(key)
  // The rest of a write that came in part will never come.
  if (earlier?.sending?.isWhole() === false) earlier.sending.stop()
  else if (earlier) {
    incoming.resume()
    const kept = await earlier.response
    // Forgotten by now, because it did not reach the server.
    if (writes.get(key) !== earlier) reply.removeHeader(writeIdHeader)
    return kept && toStream(kept)
  }

  const sending = startUpstream(reply, request, true)
  const receive = async () => {
    const response = await sending.response
    const kept = response && (await read(response))
    return { kept: kept ?? (response && tooLarge), response: kept ? toStream(kept) : response }
  }
  const receiving = receive().catch(() => ({ kept: undefined, response: undefined }))
  const write: Write = {
    sending,
    response: receiving.then(({ kept }) => kept),
    endedAt: Infinity,
    bytes: 0,
  }
  writes.set(key, write)

  const { kept, response } = await receiving
  write.sending = undefined
  // A 503 says that the server did not take the write.
  const isTaken = sending.hasConnected() && response?.statusCode !== 503
  if (sending.isWhole() && isTaken) remember(key, write, kept?.body.length ?? 0)
  else {
    forget(key, write)
    // The app takes an unnamed response for a lost one, and sends the same write again.
    reply.removeHeader(writeIdHeader)
  }
  return response
}
