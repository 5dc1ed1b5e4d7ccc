import http, { type IncomingHttpHeaders, type IncomingMessage } from 'node:http'
import https from 'node:https'
import type { FastifyInstance, FastifyReply } from 'fastify'

// Nothing is retried, so idle connections are dropped before a server would close them.
const pooling = { keepAlive: true, timeout: 2000 }
const httpAgent = new http.Agent(pooling)
const httpsAgent = new https.Agent({ ...pooling, rejectUnauthorized: true })

/** Matches the app's download timeout. */
const silenceLimit = 600_000

const connectionHeaders = /^(host|connection|keep-alive|proxy-.*|te|trailer|upgrade|expect)$/

export const filterHeaders = (headers: IncomingHttpHeaders, keep: (name: string) => boolean) =>
  Object.fromEntries(
    Object.entries(headers).filter(([name]) => !connectionHeaders.test(name) && keep(name)),
  ) as IncomingHttpHeaders

/** Leaves request bodies unread, so that they can be streamed on. */
export function passBodiesThrough(app: FastifyInstance): void {
  app.removeAllContentTypeParsers()
  app.addContentTypeParser('*', (_request, _payload, done) => done(null))
}

export interface UpstreamRequest {
  origin: string
  /** Path and query, sent as they are. They cannot change where the request goes. */
  path: string
  headers: IncomingHttpHeaders
}

/**
 * Sends the request behind `reply` to an upstream server exactly once, since some GETs are writes.
 * Resolves with nothing when no response came.
 */
export function sendUpstream(
  reply: FastifyReply,
  { origin, path, headers }: UpstreamRequest,
): Promise<IncomingMessage | undefined> {
  const incoming = reply.request.raw
  const isSecure = origin.startsWith('https:')
  return new Promise((resolve) => {
    const outgoing = (isSecure ? https : http).request(
      origin,
      {
        method: incoming.method,
        path,
        headers,
        agent: isSecure ? httpsAgent : httpAgent,
        timeout: silenceLimit,
      },
      resolve,
    )
    outgoing.on('timeout', () => outgoing.destroy(new Error('timeout')))
    outgoing.on('error', (error: NodeJS.ErrnoException) => {
      if (!reply.raw.destroyed) console.warn(`  ${origin} 请求失败：${error.code ?? error.message}`)
      incoming.resume()
      resolve(undefined)
    })
    reply.raw.on('close', () => {
      if (reply.raw.writableFinished && outgoing.writableFinished) return
      // A server may refuse an upload before it has read it. The rest of the body must be
      // discarded, or it blocks the phone's next request on this connection.
      incoming.unpipe(outgoing).resume()
      outgoing.destroy()
    })
    // Body bytes without a framing header would be read as a second request.
    if (headers['content-length'] || headers['transfer-encoding']) incoming.pipe(outgoing)
    else outgoing.end()
  })
}
