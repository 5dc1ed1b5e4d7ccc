import { readFileSync } from 'node:fs'
import type { IncomingHttpHeaders } from 'node:http'
import { Readable } from 'node:stream'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { injectScript, relayCookie, scriptPath, swapOrigin } from './nationalRewrite'
import { filterHeaders, onBrokenResponse, passBodiesThrough, readBody } from './upstream'
import { sendOnce } from './writes'

export interface RelayOptions {
  nationalOrigin: string
  /** The app's `env` setting. */
  env: unknown
  /** Returns the origins of the app and the relay, as the browser behind a request sees them. */
  originsOf: (request: FastifyRequest) => { app: string; relay: string }
}

/** The request with which the national pages save a manifest. */
export const savePath = (env: unknown) =>
  `/${env === 'dev' || env === 'test' ? 'gfvedio' : 'transServer'}/commonBill/saveDetail`

const reportingScript = readFileSync(new URL('reportingScript.js', import.meta.url), 'utf8')

const failurePage = `<!doctype html><meta charset="utf-8"><script src="${scriptPath}" data-failed></script>`

const droppedRequestHeaders = /^(x-forwarded-.*|forwarded|range|if-range)$/

/** Frame bans, policies that would block the script, and rules meant for the national host name. */
const droppedResponseHeaders =
  /^(x-frame-options|content-security-policy.*|strict-transport-security|alt-svc|clear-site-data|transfer-encoding|cache-control|set-cookie)$/

/** Old servers label scripts, styles and data as HTML too, so the request tells what is a page. */
function isPageRequest({ headers }: FastifyRequest): boolean {
  const destination = headers['sec-fetch-dest']
  if (destination) return /^(document|i?frame|object|embed)$/.test(String(destination))
  // Browsers name no destination over plain HTTP.
  const { accept = 'text/html' } = headers
  return accept.includes('text/html') && headers['x-requested-with'] !== 'XMLHttpRequest'
}

/** Returns true for a response in which an address could lead the driver out of the relay. */
const mayHoldAddresses = (headers: IncomingHttpHeaders) =>
  !/^\s*attachment/i.test(headers['content-disposition'] ?? '') &&
  /html|javascript|ecmascript|json|css|text\/plain|\/xml|^$/i.test(headers['content-type'] ?? '')

/**
 * Serves the national system's pages on a separate origin, with the reporting script injected. The
 * app can frame them and be notified of a save, and they cannot read the app's storage.
 */
export function createRelay({ nationalOrigin, env, originsOf }: RelayOptions): FastifyInstance {
  const relay = Fastify({
    trustProxy: 'loopback',
    forceCloseConnections: true,
    // The router rejects escapes that are not UTF-8, such as a file name in GBK. Only the routing
    // sees this rewrite; the original path is checked and relayed.
    rewriteUrl: ({ url = '' }) => url.replaceAll('%', '%25'),
  })
  const fail = (reply: FastifyReply) =>
    reply.code(502).header('x-relay-failed', '1').type('text/html').send(failurePage)

  passBodiesThrough(relay)
  onBrokenResponse(relay, fail)
  relay.addHook('onRequest', async (request, reply) => {
    if (!request.originalUrl.startsWith('/')) return reply.code(400).send('')
    reply.headers({
      'content-security-policy': `frame-ancestors 'self' ${originsOf(request).app}`,
      'cache-control': 'private, no-cache',
    })
  })

  relay.get(scriptPath, (request, reply) => {
    const setup = JSON.stringify({ targets: [savePath(env)], appOrigin: originsOf(request).app })
    return reply
      .type('text/javascript; charset=utf-8')
      .send(reportingScript.replace('__SETUP__', () => setup))
  })

  relay.all('/*', async (request, reply) => {
    const own = originsOf(request).relay
    const toRelay = (text: string) => swapOrigin(text, nationalOrigin, own)

    const headers = filterHeaders(request.headers, (name) => !droppedRequestHeaders.test(name))
    headers['accept-encoding'] = 'identity'
    for (const name of ['origin', 'referer'] as const) {
      if (headers[name]) headers[name] = swapOrigin(headers[name], own, nationalOrigin)
    }
    const path = request.originalUrl
    const response = await sendOnce(reply, { origin: nationalOrigin, path, headers })
    if (!response) return fail(reply)

    let text: string | undefined
    try {
      if (mayHoldAddresses(response.headers)) text = (await readBody(response)).toString('latin1')
    } catch {
      return fail(reply)
    }

    reply.code(response.statusCode!)
    const kept = filterHeaders(response.headers, (name) => !droppedResponseHeaders.test(name))
    for (const [name, value] of Object.entries(kept)) reply.header(name, toRelay(String(value)))
    for (const cookie of response.headers['set-cookie'] ?? []) {
      reply.header('set-cookie', relayCookie(cookie, own.startsWith('https:')))
    }
    if (text === undefined) return reply.send(response)

    reply.removeHeader('content-length').removeHeader('content-encoding')
    const type = response.headers['content-type']
    const isHtml = type ? /html/i.test(type) : /^\s*<(!doctype )?html/i.test(text)
    // A response without a proper type may be a binary file.
    if (isHtml || !text.includes('\0')) text = toRelay(text)
    if (isHtml) {
      reply.header('cache-control', 'no-store')
      if (text && isPageRequest(request)) text = injectScript(text)
    }
    const body = Buffer.from(text, 'latin1')
    // Fastify would give a buffer a type, and the browser would no longer guess the right one.
    if (!type) return reply.send(Readable.from(body))
    if (body.length < 1024 || !request.headers['accept-encoding']?.includes('gzip')) {
      return reply.send(body)
    }
    const compressed = await promisify(gzip)(body)
    return reply.headers({ 'content-encoding': 'gzip', vary: 'accept-encoding' }).send(compressed)
  })
  return relay
}
