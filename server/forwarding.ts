import type { IncomingHttpHeaders } from 'node:http'
import { pipeline } from 'node:stream'
import { createGzip } from 'node:zlib'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { logFailure } from './failureLog'
import { callMapService, mapPaths } from './mapService'
import type { Upstreams } from './settings'
import {
  decodeEscapes,
  filterHeaders,
  onBrokenResponse,
  passBodiesThrough,
  sendUpstream,
  type UpstreamResponse,
  writeIdHeader,
} from './upstream'
import { sendOnce } from './writes'

type ServerName = 'main' | 'oil' | 'weighing'

/** The path under which the app reaches each server. */
const prefixes: Record<ServerName, string> = {
  main: '/prod-api',
  oil: '/oil-server',
  weighing: '/weighing-server',
}

const mapRoute = '/map-server'
const fileRoute = '/file-server'

/** Only headers that describe the content come back: no cookies, nothing that acts on our origin. */
const contentHeaders =
  /^(content-(type|length|encoding|disposition|range)|accept-ranges|cache-control|pragma|expires|etag|last-modified|vary)$/
const fileRequestHeaders = /^(accept|accept-encoding|range|if-.*|user-agent)$/
const browserHeaders = /^(cookie|origin|referer)$/

export const badRequest = (reply: FastifyReply) =>
  reply.code(400).send({ code: 400, msg: '请求地址无效' })

const badGateway = (reply: FastifyReply) =>
  reply.code(502).send({ code: 502, msg: '服务器开小差啦，请稍后再重试或联系运维管理员进行处理。' })

const notConfigured = (reply: FastifyReply) =>
  reply.code(503).send({ code: 503, msg: '该服务器尚未配置' })

/** Returns true for JSON or text that came uncompressed and is large enough to gain from it. */
const isWorthCompressing = ({ statusCode, headers }: UpstreamResponse) =>
  statusCode === 200 &&
  !headers['content-encoding'] &&
  /json|^text\//.test(headers['content-type'] ?? '') &&
  Number(headers['content-length'] ?? Infinity) > 1000

function passOn(reply: FastifyReply, response: UpstreamResponse) {
  reply
    .code(response.statusCode!)
    .headers(filterHeaders(response.headers, (name) => contentHeaders.test(name)))
  const acceptsGzip = /\bgzip\b/.test(String(reply.request.headers['accept-encoding']))
  if (!acceptsGzip || !isWorthCompressing(response)) return reply.send(response)

  const vary = [response.headers.vary, 'accept-encoding'].filter(Boolean).join(', ')
  reply.removeHeader('content-length').headers({ 'content-encoding': 'gzip', vary })
  // A failure destroys the gzip stream, and Fastify then ends the reply.
  return reply.send(pipeline(response, createGzip(), () => {}))
}

/** Returns what follows `prefix`, or nothing when the path could lead out of the server's base. */
function pathBelow(prefix: string, target: string): string | undefined {
  if (!target.startsWith(`${prefix}/`)) return undefined
  const rest = target.slice(prefix.length)
  // Some servers decode a path twice, take "\" for "/", or ignore what follows ";" in a segment.
  const path = decodeEscapes(decodeEscapes(decodeEscapes(rest.split('?')[0]!)))
  return /^[/\\]{2}|[/\\]\.\.?([/\\;#?]|$)|\0/.test(path) ? undefined : rest
}

function requestHeaders(name: ServerName, headers: IncomingHttpHeaders): IncomingHttpHeaders {
  const kept = filterHeaders(headers, (one) => !browserHeaders.test(one))
  const { authorization, 'x-session-cookie': cookie, ...rest } = kept
  if (name === 'oil') return { ...rest, ...(typeof cookie === 'string' && { cookie }) }
  return { ...rest, ...(authorization && { authorization }) }
}

/** Returns where a response redirects to, and discards its body. */
function redirectOf(response: UpstreamResponse, from: string): URL | undefined {
  const { location } = response.headers
  const isRedirect = Math.floor(response.statusCode! / 100) === 3
  if (!isRedirect || !location || !URL.canParse(location, from)) return undefined
  response.resume()
  return new URL(location, from)
}

/** Forwards the app's requests to its servers, and reads stored files from the allowed origins. */
export function serveForwarding(app: FastifyInstance, upstreams: Upstreams): void {
  const isStoredFile = (url: URL) =>
    /^https?:$/.test(url.protocol) && upstreams.fileOrigins.includes(url.origin)

  function redirectToFile(reply: FastifyReply, url: URL) {
    if (isStoredFile(url)) return reply.redirect(`${fileRoute}?url=${encodeURIComponent(url.href)}`)
    logFailure(`未跟随指向 ${url.origin} 的重定向。若它是文件服务器，请加入 FILE_ORIGINS。`)
    return badGateway(reply)
  }

  async function forward(name: ServerName, reply: FastifyReply) {
    const { request } = reply
    const rest = pathBelow(prefixes[name], request.raw.url ?? '')
    if (!rest) return badRequest(reply)
    if (!upstreams[name]) return notConfigured(reply)

    const base = upstreams[name] + (name === 'main' ? prefixes.main : '')
    const { origin } = new URL(base)
    const path = base.slice(origin.length) + rest
    const headers = requestHeaders(name, request.headers)
    const response = await sendOnce(reply, { origin, path, headers })
    if (!response) return badGateway(reply)

    const next = redirectOf(response, origin + path)
    if (!next) return passOn(reply, response)
    const isSamePage = next.pathname === new URL(origin + path).pathname
    if (isSamePage && next.origin !== origin && !isStoredFile(next)) {
      const setting = `${name.toUpperCase()}_SERVER`
      logFailure(`${origin} 要求改用 ${next.origin}：请相应修改设置 ${setting}。`)
      return badGateway(reply)
    }
    if (name === 'oil' && (next.origin === origin || !isStoredFile(next))) {
      // A redirect to the oil server's log-in page. Logging in again helps only users who had a
      // session.
      return reply.code(headers.cookie ? 401 : 200).send('')
    }
    return next.href.startsWith(`${base}/`)
      ? reply.redirect(prefixes[name] + next.href.slice(base.length), response.statusCode)
      : redirectToFile(reply, next)
  }

  async function readFile(address: unknown, reply: FastifyReply) {
    const url = typeof address === 'string' && URL.canParse(address) && new URL(address)
    if (!url || !isStoredFile(url)) return badRequest(reply)
    const response = await sendUpstream(reply, {
      origin: url.origin,
      path: url.pathname + url.search,
      headers: filterHeaders(reply.request.headers, (name) => fileRequestHeaders.test(name)),
    })
    if (!response) return badGateway(reply)
    const next = redirectOf(response, url.href)
    return next ? redirectToFile(reply, next) : passOn(reply, response)
  }

  passBodiesThrough(app)
  onBrokenResponse(app, badGateway)
  // Whatever an upstream sends must never run in the app's origin, where the token is stored.
  app.addHook('onRequest', ({ headers }, reply, done) => {
    reply.headers({ 'content-security-policy': 'sandbox', 'x-content-type-options': 'nosniff' })
    if (headers[writeIdHeader]) reply.header(writeIdHeader, headers[writeIdHeader])
    done()
  })
  for (const name of Object.keys(prefixes) as ServerName[]) {
    app.route({
      method: ['GET', 'POST', 'PUT', 'DELETE'],
      url: `${prefixes[name]}/*`,
      handler: (_request, reply) => forward(name, reply),
    })
  }
  for (const path of mapPaths) {
    app.get(mapRoute + path, { exposeHeadRoute: false }, async (_request, reply) => {
      const { map, webAmapKey } = upstreams
      if (!map) return notConfigured(reply)
      return (await callMapService(reply, map + path, webAmapKey)) ?? badGateway(reply)
    })
  }
  app.get<{ Querystring: { url?: unknown } }>(fileRoute, ({ query }, reply) =>
    readFile(query.url, reply),
  )
}
