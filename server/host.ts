import type { AddressInfo } from 'node:net'
import { fileURLToPath } from 'node:url'
import Fastify, { type FastifyInstance, type FastifyReply } from 'fastify'
import { webManifest } from '../src/packageConfig.ts'
import { serveAppFiles } from './appFiles'
import { badRequest, serveForwarding } from './forwarding'
import { createRelay } from './nationalRelay'
import type { Settings } from './settings'

/** An export names every loaded row in its address, which takes some 30 bytes each. */
const maxHeaderSize = 1_000_000

const dist = fileURLToPath(new URL('../dist', import.meta.url))

const portOf = (app: FastifyInstance) => (app.server.address() as AddressInfo).port

/** Compares a `Host` header with an origin. Proxies may add the default port or keep capitals. */
function isHostOf(origin: string, host: string): boolean {
  const address = `${new URL(origin).protocol}//${host}`
  return URL.canParse(address) && new URL(address).origin === origin
}

/**
 * The default port stays the same across restarts, because open phones remember it. With public
 * origins a proxy may point at it, so no other port will do.
 */
async function listenForRelay(relay: FastifyInstance, settings: Settings) {
  const { host, port, relayPort, publicOrigins } = settings
  const usual = port && port + 10000 < 65536 ? port + 10000 : 0
  const listening = relay.listen({ host, port: relayPort ?? usual })
  if (relayPort !== undefined || publicOrigins) return listening
  return listening.catch(() => relay.listen({ host, port: 0 }))
}

/**
 * Starts the host: the app, the forwarding to its servers and the national relay. Without real
 * servers it starts the stand-in's and forwards to those. With `devPort`, Vite serves the app there.
 */
export async function startHost(settings: Settings, devPort?: number) {
  const { host, port, publicOrigins, hasRealServers } = settings
  let relay: FastifyInstance | undefined

  /** A proxy may send the relay's name to this port too. That name must never serve the app. */
  function passToRelay(reply: FastifyReply): boolean {
    const { raw, host } = reply.request
    if (!relay || !publicOrigins || !isHostOf(publicOrigins.relay, host)) return false
    reply.hijack()
    relay.routing(raw, reply.raw)
    return true
  }

  const app = Fastify({
    trustProxy: 'loopback',
    forceCloseConnections: true,
    http: { maxHeaderSize },
    // A path that the router cannot decode reaches no hook.
    frameworkErrors(_error, _request, reply: FastifyReply) {
      if (!passToRelay(reply)) void badRequest(reply)
    },
  })
  const upstreams = hasRealServers
    ? settings.upstreams
    : await (await import('./standin/index')).startStandin(app)
  const { nationalOrigin, fileOrigins } = upstreams

  let relayPort: number | undefined
  if (nationalOrigin) {
    relay = createRelay({
      nationalOrigin,
      env: settings.app['env'],
      originsOf(request) {
        if (publicOrigins) return publicOrigins
        const own = new URL(`${request.protocol}://${request.host}`)
        const appUrl = `${own.protocol}//${own.hostname}:${devPort ?? portOf(app)}`
        return { app: new URL(appUrl).origin, relay: own.origin }
      },
    })
    await listenForRelay(relay, settings)
    relayPort = portOf(relay)
    app.addHook('onRequest', (_request, reply, done) => {
      if (!passToRelay(reply)) done()
    })
  }

  const appSettings = {
    ...settings.app,
    fileOrigins,
    nationalOrigin,
    relayPort,
    relayOrigin: publicOrigins?.relay,
  }
  app.register(async (scope) => serveForwarding(scope, upstreams))
  app.get('/manifest.webmanifest', (_, reply) =>
    reply.type('application/manifest+json').send(webManifest),
  )
  app.setNotFoundHandler((_, reply) => reply.code(404).send({ code: 404, msg: '访问资源不存在' }))
  if (devPort) app.get('/settings.json', () => appSettings)
  else serveAppFiles(app, dist, appSettings)
  return { address: await app.listen({ host, port }), relayPort }
}
