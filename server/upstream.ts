import http, { type IncomingHttpHeaders, type IncomingMessage } from 'node:http'
import https from 'node:https'
import type { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import { promisify } from 'node:util'
import { brotliDecompress, unzip } from 'node:zlib'
import type { FastifyError, FastifyInstance, FastifyReply } from 'fastify'
import { logFailure } from './failureLog'

// Nothing is retried, so idle connections are dropped before a server would close them.
const pooling = { keepAlive: true, timeout: 2000 }
const httpAgent = new http.Agent(pooling)
const httpsAgent = new https.Agent({ ...pooling, rejectUnauthorized: true })

/** Matches the app's download timeout. */
const silenceLimit = 600_000

/**
 * Names a write, so that `sendOnce` recognises its repeat. Responses to the app carry it too, so that
 * it can tell them from those of a WiFi log-in page or a proxy.
 */
export const writeIdHeader = 'x-write-id'

const connectionHeaders =
  /^(host|connection|keep-alive|proxy-.*|te|trailer|upgrade|expect|x-write-id)$/

/** A body is passed on as it came, so these stay even when `Connection` names them. */
const framingHeaders = /^(content-length|transfer-encoding)$/

/** Returns the headers that `keep` accepts, except those that are meant for one connection only. */
export function filterHeaders(headers: IncomingHttpHeaders, keep: (name: string) => boolean) {
  const named = (headers.connection ?? '').toLowerCase().split(/[\s,]+/)
  const isForConnection = (name: string) =>
    connectionHeaders.test(name) || (named.includes(name) && !framingHeaders.test(name))
  return Object.fromEntries(
    Object.entries(headers).filter(([name]) => !isForConnection(name) && keep(name)),
  ) as IncomingHttpHeaders
}

/** Returns the request's `X-Forwarded-For` with the caller's address appended. */
function forwardedFor({ headers, socket }: IncomingMessage): string {
  const earlier = filterHeaders(headers, () => true)['x-forwarded-for']
  return [earlier, socket.remoteAddress?.replace(/^::ffff:/, '')].filter(Boolean).join(', ')
}

/** Decodes percent escapes to bytes, also when the "%" was itself escaped. */
export const decodeEscapes = (text: string) =>
  text.replace(/%(?:25)*([\da-f]{2})/gi, (_, hex: string) => String.fromCharCode(parseInt(hex, 16)))

/** Reads a whole response and decompresses it. */
export async function readBody(response: UpstreamResponse): Promise<Buffer> {
  const body = await buffer(response)
  const coding = response.headers['content-encoding']
  const decode = coding === 'br' ? brotliDecompress : unzip
  const isEncoded = body.length && coding && coding !== 'identity'
  return isEncoded ? promisify(decode)(body) : body
}

/** Leaves request bodies unread, so that they can be streamed on whatever their type. */
export function passBodiesThrough(app: FastifyInstance): void {
  app.removeAllContentTypeParsers()
  app.addContentTypeParser('*', (_request, _payload, done) => done(null))
  // Fastify answers 415 to a malformed type before it looks for a parser. Assigning to `headers`
  // only overlays the request's own, so the real type is back for the handler.
  app.addHook('preParsing', (request, _reply, _payload, done) => {
    request.headers = { 'content-type': 'application/octet-stream' }
    done()
  })
  app.addHook('preValidation', (request, _reply, done) => {
    request.headers = {}
    done()
  })
}

/** Headers that the host gives every response itself. */
const hostHeaders = /^(content-security-policy|x-content-type-options|x-write-id)$/

/**
 * Responds with `fail` when a response breaks off before any of it was passed on. After that point
 * Fastify cuts the phone's connection, so that a part never looks like the whole.
 */
export function onBrokenResponse(app: FastifyInstance, fail: (reply: FastifyReply) => unknown) {
  app.setErrorHandler((error: FastifyError, _request, reply) => {
    if (error.statusCode) throw error
    for (const name of Object.keys(reply.getHeaders())) {
      if (!hostHeaders.test(name)) reply.removeHeader(name)
    }
    void fail(reply)
  })
}

export interface UpstreamRequest {
  origin: string
  /** Path and query, sent as they are. They cannot change where the request goes. */
  path: string
  headers: IncomingHttpHeaders
}

export type UpstreamResponse = Readable & Pick<IncomingMessage, 'statusCode' | 'headers'>

/** Browsers repeat a request, a POST too, when they get one of these. */
const invitesRepeat = (status: number | undefined) => status === 408 || status === 421

/**
 * Starts sending the request behind `reply` to an upstream server. It ends with the phone's
 * connection, except that with `isWrite` it goes on once the server has the whole of it.
 */
export function startUpstream(
  reply: FastifyReply,
  { origin, path, headers }: UpstreamRequest,
  isWrite = false,
) {
  const incoming = reply.request.raw
  const isSecure = origin.startsWith('https:')
  const outgoing = (isSecure ? https : http).request(origin, {
    method: incoming.method,
    path,
    headers: { ...headers, 'x-forwarded-for': forwardedFor(incoming) },
    agent: isSecure ? httpsAgent : httpAgent,
    timeout: silenceLimit,
  })
  const isWhole = () => outgoing.writableEnded
  let isStopped = false
  let isConnected = false
  outgoing.on('socket', (socket) => {
    if (!socket.connecting) isConnected = true
    else socket.once(isSecure ? 'secureConnect' : 'connect', () => (isConnected = true))
  })

  function stop() {
    isStopped = true
    // A server may refuse an upload before it has read it. The rest of the body must be
    // discarded, or it blocks the phone's next request on this connection.
    incoming.unpipe(outgoing).resume()
    outgoing.destroy()
  }

  function log(what: string, error: NodeJS.ErrnoException) {
    if (!isStopped) logFailure(`${origin} ${what}：${error.code ?? error.message}`)
  }

  const response = new Promise<IncomingMessage | undefined>((resolve) => {
    outgoing.on('response', (response) => {
      if (invitesRepeat(response.statusCode)) response.statusCode = 504
      response.on('error', (error) => {
        log('响应中断', error)
        // Over HTTP/1.0 a closed connection is the regular end of a response, and only a reset one
        // shows that a part is missing.
        if (incoming.httpVersion === '1.0' && reply.raw.headersSent) {
          incoming.socket.resetAndDestroy()
        }
      })
      resolve(response)
    })
    outgoing.on('timeout', () => outgoing.destroy(new Error('timeout')))
    outgoing.on('error', (error) => {
      log('请求失败', error)
      incoming.resume()
      resolve(undefined)
    })
  })
  reply.raw.on('close', () => {
    const isDone = reply.raw.writableFinished && outgoing.writableFinished
    if (!isDone && !(isWrite && isWhole())) stop()
  })
  // Body bytes without a framing header would be read as a second request.
  if (headers['content-length'] || headers['transfer-encoding']) incoming.pipe(outgoing)
  else outgoing.end()
  return { response, isWhole, hasConnected: () => isConnected, stop }
}

/** Sends a request that changes nothing. Resolves with nothing when no response came. */
export const sendUpstream = (reply: FastifyReply, request: UpstreamRequest) =>
  startUpstream(reply, request).response
