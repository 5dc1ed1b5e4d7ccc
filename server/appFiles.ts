import { createHash } from 'node:crypto'
import { readFileSync, statSync } from 'node:fs'
import { brotliCompressSync, gzipSync } from 'node:zlib'
import fastifyStatic from '@fastify/static'
import type { FastifyInstance } from 'fastify'

/** The app loads code only from the host, and pictures and web pages from anywhere. */
const pageHeaders = (inlineScripts: readonly string[]) => ({
  'content-security-policy': [
    "default-src 'self'",
    ["script-src 'self' 'wasm-unsafe-eval'", ...inlineScripts.map(hashSource)].join(' '),
    "style-src 'self' 'unsafe-inline'",
    'img-src * data: blob:',
    'media-src * data: blob:',
    'font-src * data:',
    'frame-src *',
    // A file server that sends CORS headers need not be named in FILE_ORIGINS.
    'connect-src * data: blob:',
    "object-src 'none'",
    "base-uri 'none'",
    "frame-ancestors 'self'",
  ].join('; '),
  'referrer-policy': 'strict-origin-when-cross-origin',
  'x-content-type-options': 'nosniff',
})

const hashSource = (script: string) =>
  `'sha256-${createHash('sha256').update(script).digest('base64')}'`

const updatingPage =
  '<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width">' +
  '<meta http-equiv="refresh" content="3"><p>应用正在更新，请稍候...</p>'

/** Returns a built page with the settings written into it, in each encoding. */
function renderPage(path: string, settings: object) {
  const json = JSON.stringify(settings).replaceAll('<', '\\u003c')
  const file = readFileSync(path, 'utf8')
  const html = Buffer.from(file.replace(/(id="settings">)\s*\{\}\s*/, (_, open) => open + json))
  const scripts = [...file.matchAll(/<script>(.*?)<\/script>/gs)].map(([, script]) => script!)
  return {
    headers: pageHeaders(scripts),
    plain: html,
    br: brotliCompressSync(html),
    gzip: gzipSync(html),
  }
}

const deskPages = { '/desk': 'desk/index.html', '/desk/gallery': 'desk/gallery.html' }

/** Serves the build in `dist`; the desk's part of it only when `settings.desk` is set. */
export function serveAppFiles(
  app: FastifyInstance,
  dist: string,
  settings: Record<string, unknown>,
): void {
  const hasDesk = settings['desk'] === true
  const pages = { '/': 'index.html', ...(hasDesk && deskPages) }
  const folders = ['/assets/', '/static/', ...(hasDesk ? ['/desk/assets/'] : [])]
  app.register(fastifyStatic, {
    root: dist,
    index: false,
    preCompressed: true,
    cacheControl: false,
    allowedPath: (path) => folders.some((folder) => path.startsWith(folder)),
    setHeaders(reply, path) {
      const isHashed = /[\\/]assets[\\/]/.test(path)
      void reply.headers({
        'cache-control': isHashed ? 'public, max-age=31536000, immutable' : 'public, max-age=3600',
        'x-content-type-options': 'nosniff',
      })
    },
  })

  for (const [url, file] of Object.entries(pages)) {
    const path = `${dist}/${file}`
    let page: (ReturnType<typeof renderPage> & { builtAt: number }) | undefined
    app.get(url, (request, reply) => {
      reply.type('text/html; charset=utf-8').header('cache-control', 'no-cache')
      // A new build has other chunks, so the page follows its file.
      const stats = statSync(path, { throwIfNoEntry: false })
      if (!stats?.size) return reply.code(503).send(updatingPage)
      if (page?.builtAt !== stats.mtimeMs) {
        page = { ...renderPage(path, settings), builtAt: stats.mtimeMs }
      }
      const accepted = String(request.headers['accept-encoding'] ?? '')
      const coding = accepted.includes('br') ? 'br' : accepted.includes('gzip') ? 'gzip' : undefined
      if (coding) reply.header('content-encoding', coding)
      return reply
        .headers({ ...page.headers, vary: 'accept-encoding' })
        .send(page[coding ?? 'plain'])
    })
  }
}
