import type { FastifyInstance } from 'fastify'
import type { Account } from '../records/accounts'
import { callOf } from './api'
import { onReset, type Values } from './engine'
import { loadOf } from '../records/orders'
import { accountOfOilSession } from './session'

export interface OilCall {
  /** The query as the legacy server reads it: decoded twice. */
  query: Record<string, string>
  user: Account
}

type OilRecord = Record<string, string | number>
type OilHandler = (call: OilCall) => OilRecord[] | string | Promise<OilRecord[] | string>

const escapeXml = (value: string | number) =>
  String(value).replace(/[<>&]/g, (sign) => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[sign]!)

export function toXmlList(records: OilRecord[]): string {
  const rows = records.map((record) => {
    const fields = Object.entries(record).map(
      ([name, value]) => `<${name}>${escapeXml(value)}</${name}>`,
    )
    return `<MapList>${fields.join('')}</MapList>`
  })
  return `<?xml version="1.0" encoding="UTF-8"?><dblist>${rows.join('')}</dblist>`
}

function decodeAgain(query: Values): Record<string, string> {
  return Object.fromEntries(
    Object.entries(query).map(([name, value]) => {
      try {
        return [name, decodeURIComponent(String(value))]
      } catch {
        return [name, String(value)]
      }
    }),
  )
}

const handlers = new Map<string, OilHandler>()

/** `oil('/mobileoil!getFullList.do', ({ query }) => records)`: a list goes out as XML. */
export function oil(path: string, handler: OilHandler): void {
  handlers.set(path, handler)
}

export function serveOil(app: FastifyInstance): void {
  app.all('/oil-server/*', async (request, reply) => {
    const path = request.url.slice('/oil-server'.length).split('?')[0]!
    const handler = handlers.get(path)
    if (!handler) return reply.code(404).type('text/plain').send('')
    const session = /JSESSIONID=([^;]+)/.exec(request.headers.cookie ?? '')?.[1] ?? ''
    const user = accountOfOilSession(session)
    if (!user) return reply.code(401).type('text/plain').send('')
    const answer = await handler({ query: decodeAgain(callOf(request).query), user })
    return typeof answer === 'string'
      ? reply.type('text/plain; charset=utf-8').send(answer)
      : reply.type('text/xml; charset=utf-8').send(toXmlList(answer))
  })
}

/** Tonnes on the weighbridge by plate, as the desk says; any other vehicle weighs what it carries. */
export const bridgeWeights = new Map<string, number>()
onReset(() => bridgeWeights.clear())

export function serveWeighing(app: FastifyInstance): void {
  app.get<{ Querystring: { chepai?: string } }>(
    '/weighing-server/weigh/sendWeighByCP',
    ({ query: { chepai = '' } }) => ({ oilcount: bridgeWeights.get(chepai) ?? loadOf(chepai) }),
  )
}
