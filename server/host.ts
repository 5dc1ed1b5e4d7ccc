import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { brotliCompressSync, constants, gzipSync } from 'node:zlib'
import multipart from '@fastify/multipart'
import replyFrom from '@fastify/reply-from'
import fastifyStatic from '@fastify/static'
import Fastify, { type FastifyInstance } from 'fastify'
import { webManifest } from '../src/packageConfig.ts'
import { hasRealServers, servers, settingsForApp } from './settings'

const dist = fileURLToPath(new URL('../dist', import.meta.url))

/** The app's doors and the real server behind each. */
const doors = [
  { path: '/prod-api', server: servers.main && `${servers.main}/prod-api` },
  { path: '/oil-server', server: servers.oil },
  { path: '/weighing-server', server: servers.weighing },
  { path: '/map-server', server: servers.map },
]

async function forward(app: FastifyInstance): Promise<void> {
  await app.register(replyFrom, { disableRequestLogging: true })
  await app.register((inner, _, done) => {
    // Bodies pass as they are.
    inner.removeAllContentTypeParsers()
    inner.addContentTypeParser('*', (_request, payload, next) => next(null, payload))
    for (const { path, server } of doors) {
      inner.all(`${path}/*`, (request, reply) => {
        if (!server) return reply.code(503).send({ code: 503, msg: '该服务器尚未配置' })
        return reply.from(server + request.url.slice(path.length), {
          rewriteRequestHeaders: (_request, { ...headers }) => {
            const cookie = headers['x-session-cookie']
            for (const own of ['x-session-cookie', 'cookie', 'origin', 'referer'])
              delete headers[own]
            return typeof cookie === 'string' ? { ...headers, cookie } : headers
          },
          onError: (answer) => void answer.code(502).send({ code: 502 }),
        })
      })
    }
    done()
  })
}

/** What a page of the app may load: code only from here, pictures and web pages from anywhere. */
const pageHeaders = {
  'content-security-policy': [
    "default-src 'self'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "style-src 'self' 'unsafe-inline'",
    'img-src * data: blob:',
    'media-src * data: blob:',
    'font-src * data:',
    'frame-src *',
    // Files and pictures lie on storage servers of their own.
    'connect-src * data: blob:',
    "object-src 'none'",
    "base-uri 'none'",
    "frame-ancestors 'self'",
  ].join('; '),
  'referrer-policy': 'strict-origin-when-cross-origin',
  'x-content-type-options': 'nosniff',
}

/** `index.html` with the settings in it, compressed once. */
function startPage(name: string) {
  const json = JSON.stringify(settingsForApp()).replaceAll('<', '\\u003c')
  const html = Buffer.from(
    readFileSync(`${dist}/${name}`, 'utf8').replace(
      /(id="settings">)\s*\{\}\s*/,
      (_, open) => open + json,
    ),
  )
  const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 11 } }
  return { plain: html, br: brotliCompressSync(html, quality), gzip: gzipSync(html) }
}

function serveApp(app: FastifyInstance): void {
  app.register(fastifyStatic, {
    root: dist,
    index: false,
    preCompressed: true,
    cacheControl: false,
    allowedPath: (path) => /^\/(assets|static)\//.test(path),
    setHeaders(reply, path) {
      const isHashed = /[\\/]assets[\\/]/.test(path)
      void reply.headers({
        'cache-control': isHashed ? 'public, max-age=31536000, immutable' : 'public, max-age=3600',
        'x-content-type-options': 'nosniff',
      })
    },
  })

  const serve = (url: string, file: string) => {
    const page = startPage(file)
    app.get(url, (request, reply) => {
      const accepted = String(request.headers['accept-encoding'] ?? '')
      const coding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
      if (coding) reply.header('content-encoding', coding)
      return reply
        .headers({ ...pageHeaders, 'cache-control': 'no-cache', vary: 'accept-encoding' })
        .type('text/html; charset=utf-8')
        .send(page[coding ?? 'plain'])
    })
  }
  serve('/', 'index.html')
  if (!hasRealServers) {
    for (const [url, file] of [
      ['/desk', 'desk/index.html'],
      ['/desk/gallery', 'desk/gallery.html'],
    ] as const) {
      if (existsSync(`${dist}/${file}`)) serve(url, file)
    }
  }
}

export async function createHost(options: { isDev?: boolean } = {}): Promise<FastifyInstance> {
  const app = Fastify({
    trustProxy: 'loopback',
    bodyLimit: 30 * 1024 * 1024,
    forceCloseConnections: true,
    routerOptions: { maxParamLength: 2000 },
  })
  app.get('/manifest.webmanifest', (_, reply) =>
    reply.type('application/manifest+json').send(webManifest),
  )
  if (hasRealServers) {
    await forward(app)
  } else {
    app.addHook('onRequest', (request, _, done) => {
      const cookie = request.headers['x-session-cookie']
      if (typeof cookie === 'string') request.headers.cookie = cookie
      done()
    })
    // A post without a body is a call like any other.
    app.removeContentTypeParser('application/json')
    app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
      try {
        done(null, body ? JSON.parse(body as string) : undefined)
      } catch (error) {
        done(error as Error)
      }
    })
    await app.register(multipart, { limits: { fileSize: 32 * 1024 * 1024 } })
    const { serveStandin } = await import('./standin/index')
    await serveStandin(app)
  }
  if (options.isDev) app.get('/settings.json', () => settingsForApp())
  app.setNotFoundHandler((_, reply) => reply.code(404).send({ code: 404, msg: '访问资源不存在' }))
  if (!options.isDev) serveApp(app)
  return app
}
