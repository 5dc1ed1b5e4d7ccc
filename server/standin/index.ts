import { readdirSync } from 'node:fs'
import type { FastifyInstance } from 'fastify'
import { jsonApi, type Api } from './core/api'
import { serveDesk, type Desk } from './core/desk'
import { serveOil, serveWeighing } from './core/legacyServers'
import { serveFaults } from './core/faults'
import { serveFiles } from './core/files'

/** An area's endpoints; every file under `areas/` is one and is found by itself. */
export type Area = (api: Api, desk: Desk, app: FastifyInstance) => void

export async function serveStandin(app: FastifyInstance): Promise<void> {
  serveFaults(app)
  serveFiles(app)
  serveOil(app)
  serveWeighing(app)
  const api = jsonApi(app, '/prod-api')
  const desk = serveDesk(app)
  const folder = new URL('areas/', import.meta.url)
  for (const file of readdirSync(folder).filter((name) => /^\w+\.ts$/.test(name))) {
    const area = (await import(new URL(file, folder).href)) as { default: Area }
    area.default(api, desk, app)
  }
}
