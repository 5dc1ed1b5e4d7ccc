import { readdirSync } from 'node:fs'
import multipart from '@fastify/multipart'
import Fastify, { type FastifyInstance } from 'fastify'
import type { Upstreams } from '../settings'
import { type Api, jsonApi } from './core/api'
import { type Desk, serveDesk } from './core/desk'
import { serveFaults } from './core/faults'
import { sendFileAddresses, serveFiles } from './core/files'
import { serveOil, serveWeighing } from './core/legacyServers'
import { mapKey, origins, type StandinServers } from './core/origins'

/** Defines an area's endpoints. Every file under `areas/` exports one and is loaded automatically. */
type Area = (api: Api, desk: Desk, servers: StandinServers) => void

/** Parses JSON bodies like Fastify does, but accepts an empty one. */
function parseJson(app: FastifyInstance): void {
  app.removeContentTypeParser('application/json')
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body ? JSON.parse(body as string) : undefined)
    } catch (error) {
      done(error as Error)
    }
  })
}

async function loadAreas(): Promise<Area[]> {
  const folder = new URL('areas/', import.meta.url)
  const areas: Area[] = []
  for (const file of readdirSync(folder).filter((name) => /^\w+\.ts$/.test(name))) {
    areas.push(((await import(new URL(file, folder).href)) as { default: Area }).default)
  }
  return areas
}

const createServer = () =>
  Fastify({
    http: { maxHeaderSize: 1_000_000 },
    bodyLimit: 30 * 1024 * 1024,
    routerOptions: { maxParamLength: 2000 },
  })

const listen = (server: FastifyInstance) => server.listen({ host: '127.0.0.1', port: 0 })

/**
 * Starts the stand-in's servers, each on its own loopback port, and returns their addresses. They
 * run in this process and share their data. The desk's endpoints are added to `host`.
 */
export async function startStandin(host: FastifyInstance): Promise<Upstreams> {
  const main = createServer()
  const oil = createServer()
  const weighing = createServer()
  const map = createServer()
  const files = createServer()
  const national = createServer()

  for (const server of [main, oil]) {
    await server.register(multipart, { limits: { fileSize: 32 * 1024 * 1024 } })
  }
  parseJson(main)
  sendFileAddresses(main)
  main.setNotFoundHandler((_, reply) => reply.code(404).send({ code: 404, msg: '访问资源不存在' }))

  serveFaults(main)
  serveFaults(oil, '/oil-server')
  serveFaults(weighing, '/weighing-server')
  serveFaults(map, '/map-server')
  serveFaults(files)
  serveOil(oil)
  serveWeighing(weighing)
  serveFiles(files)

  // QR codes lead to the app under the address at which it was last opened.
  host.addHook('onRequest', (request, _reply, done) => {
    if (request.url === '/' || !origins.app) origins.app = `${request.protocol}://${request.host}`
    done()
  })

  const areas = await loadAreas()
  await host.register(async (scope) => {
    parseJson(scope)
    sendFileAddresses(scope)
    const api = jsonApi(main, '/prod-api')
    const desk = serveDesk(scope)
    for (const area of areas) area(api, desk, { host: scope, files, map, national })
  })

  origins.files = await listen(files)
  origins.national = await listen(national)
  return {
    main: await listen(main),
    oil: await listen(oil),
    weighing: await listen(weighing),
    map: await listen(map),
    webAmapKey: mapKey,
    nationalOrigin: origins.national,
    fileOrigins: [origins.files],
  }
}
