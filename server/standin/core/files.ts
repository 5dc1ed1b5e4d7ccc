import { createHash } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import QRCode from 'qrcode'
import { onReset } from './engine'

interface StoredFile {
  data: Buffer
  type: string
}

let stored = new Map<string, StoredFile>()
onReset(() => (stored = new Map()))

/** Keeps a file and answers the path under which the host serves it. */
export function keepFile(data: Buffer, type: string, ending = ''): string {
  const path = `/files/${createHash('sha256').update(data).digest('hex').slice(0, 24)}${ending}`
  stored.set(path, { data, type })
  return path
}

/** The path of a QR picture that says `text`; a path of the host is written out as its address. */
export const qrPicture = (text: string) => `/files/qr.png?text=${encodeURIComponent(text)}`

export function serveFiles(app: FastifyInstance): void {
  // Pictures are drawn to a canvas by pages of other origins too.
  const shared = { 'access-control-allow-origin': '*' }

  app.get<{ Querystring: { text?: string } }>('/files/qr.png', async (request, reply) => {
    const text = request.query.text || ' '
    const said = text.startsWith('/') ? `${request.protocol}://${request.host}${text}` : text
    return reply
      .headers(shared)
      .type('image/png')
      .send(await QRCode.toBuffer(said, { width: 400, margin: 2 }))
  })

  app.get('/files/*', (request, reply) => {
    const file = stored.get(request.url.split('?')[0]!)
    if (!file) return reply.code(404).send({ code: 404, msg: '文件不存在' })
    // Whatever was uploaded is shown as a picture or saved, and never runs in the app's origin.
    return reply
      .headers({
        ...shared,
        'content-security-policy': 'sandbox',
        'x-content-type-options': 'nosniff',
      })
      .type(file.type)
      .send(file.data)
  })
}
