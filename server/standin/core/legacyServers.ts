import type { FastifyInstance } from 'fastify'
import type { Account } from '../records/accounts'
import { loadOf } from '../records/orders'
import { deliveredLoadOf } from '../records/receipts'
import { callOf, type UploadedPart } from './api'
import { onReset, type Values } from './engine'
import { readFile, storeFile } from './files'
import { oilSessionOf } from './session'

export interface OilCall {
  /** The query as the legacy server reads it: decoded twice. */
  query: Record<string, string>
  user: Account
  /** The uploaded file of a multipart request. */
  file: () => Promise<UploadedPart>
}

type OilRecord = Record<string, string | number>
type OilHandler = (call: OilCall) => OilRecord[] | string | Promise<OilRecord[] | string>

const escapeXml = (value: string | number) =>
  String(value).replace(/[<>&]/g, (sign) => ({ '<': '&lt;', '>': '&gt;', '&': '&amp;' })[sign]!)

function toXmlList(records: OilRecord[]): string {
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

/** `oil('/mobileoil!getFullList.do', ({ query }) => records)`: a list is sent as XML. */
export function oil(path: string, handler: OilHandler): void {
  handlers.set(path, handler)
}

const pictureFolder = '/upload/'

/** Returns the path under which the oil server serves a stored file. */
export const oilPicturePath = ({ url }: { url: string }) => url.replace('/files/', pictureFolder)

oil('/mobileoil!uploadImg.do', async ({ file }) => {
  const part = await file()
  const isPicture = part.field === 'uploadImg' && part.type.startsWith('image/')
  return isPicture ? oilPicturePath(storeFile(part)) : ''
})

export function serveOil(app: FastifyInstance): void {
  app.get<{ Params: { name: string } }>(`${pictureFolder}:name`, ({ params }, reply) => {
    const picture = readFile(`/files/${params.name}`)
    return picture ? reply.type(picture.type).send(picture.data) : reply.code(404).send('')
  })

  app.all('/*', async (request, reply) => {
    const path = request.url.split('?')[0]!
    const handler = handlers.get(path)
    if (!handler) return reply.code(404).type('text/plain').send('')
    const session = oilSessionOf(/JSESSIONID=([^;]+)/.exec(request.headers.cookie ?? '')?.[1] ?? '')
    if (!session) return reply.type('text/plain').send('')
    if (session.isExpired) return reply.redirect(`http://${request.host}/login.jsp`)
    const { query, file } = callOf(request)
    const result = await handler({ query: decodeAgain(query), user: session.user, file })
    return typeof result === 'string'
      ? reply.type('text/plain; charset=utf-8').send(result)
      : reply.type('text/xml; charset=utf-8').send(toXmlList(result))
  })
}

/** Tonnes on the weighbridge by plate, set on the desk. Any other vehicle weighs its load. */
export const bridgeWeights = new Map<string, number>()
onReset(() => bridgeWeights.clear())

export function serveWeighing(app: FastifyInstance): void {
  app.get<{ Querystring: { chepai?: string } }>(
    '/weigh/sendWeighByCP',
    ({ query: { chepai = '' } }) => ({
      oilcount: bridgeWeights.get(chepai) ?? deliveredLoadOf(chepai) ?? loadOf(chepai),
    }),
  )
}
