import type { FastifyInstance } from 'fastify'

/** Filled in when the servers listen, which is after the seeds have been made. */
export const origins = { app: '', files: '', national: '' }

export const mapKey = 'standin-map-key'

export const nationalPage = (step: 'new' | 'start' | 'end', generationId: string) =>
  `${origins.national}/national/${step}?generationId=${generationId}`

/** For the few areas that serve something other than the main server's endpoints. */
export type StandinServers = Record<'host' | 'files' | 'map' | 'national', FastifyInstance>
