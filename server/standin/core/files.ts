import { createHash } from 'node:crypto'
import { extname } from 'node:path'
import type { FastifyInstance } from 'fastify'
import QRCode from 'qrcode'
import { onReset, Redirect, refuse } from './engine'
import { origins } from './origins'
import { toPng } from './printer'
import { pdf } from './spreadsheet'

interface Content {
  data: Buffer
  type: string
}

/** An entry of the upload index, as returned by an upload. */
export interface StoredFile {
  /** Path in the file store. */
  url: string
  /** Unique among all stored files. */
  fileName: string
}

const contents = new Map<string, Content>()
const pathsByName = new Map<string, string>()
onReset(() => {
  contents.clear()
  pathsByName.clear()
})

function keep(content: Content, ending: string, name = ''): string {
  const hash = createHash('sha256').update(name).update(content.data).digest('hex')
  const path = `/files/${hash.slice(0, 24)}${/^\.\w+$/.test(ending) ? ending : ''}`
  contents.set(path, content)
  return path
}

/** Stores a file that needs no name, such as a signature, and returns its path. */
export const keepFile = (data: Buffer, type: string, ending = '') => keep({ data, type }, ending)

/** Stores a named file. A name that is taken gets a number: "合同(2).pdf". */
export function storeFile({ name, data, type }: Content & { name: string }): StoredFile {
  const ending = extname(name)
  const stem = name.slice(0, name.length - ending.length)
  let fileName = name
  for (let copy = 2; pathsByName.has(fileName); copy++) fileName = `${stem}(${copy})${ending}`
  const url = keep({ data, type }, ending, fileName)
  pathsByName.set(fileName, url)
  return { url, fileName }
}

/** Returns the path of a stored file, given its `fileName` or address. The key is only compared. */
export function findFile(key: unknown): string | undefined {
  const text = String(key ?? '')
  const path = text.replace(/^https?:\/\/[^/]+/, '')
  return pathsByName.get(text) ?? (contents.has(path) ? path : undefined)
}

/** The reply of a download endpoint that is given a `fileName` or an address. */
export const downloadStored = (key: unknown) =>
  new Redirect(origins.files + (findFile(key) ?? refuse('文件不存在')))

/** Draws a grey document with a heading and lines that differ by name. */
function sheetPicture(name: string): Buffer {
  const [rowBytes, height] = [40, 240]
  const lengths = createHash('sha256').update(name).digest()
  const dots = Buffer.alloc(rowBytes * height)
  for (let row = 0; row < height; row++) {
    const start = row * rowBytes
    if (row >= 36 && row < 52) dots.fill(0xff, start + 14, start + 26)
    else if (row > 70 && row < 215 && row % 24 < 7) {
      dots.fill(0xff, start + 8, start + 20 + (lengths[Math.floor(row / 24)]! % 13))
    }
  }
  return toPng(dots, rowBytes * 8, height, Buffer.from('b4bcc8e9edf2', 'hex'))
}

/** Stores a sample file for a seed, once per name: a PDF for "….pdf", otherwise a PNG picture. */
export function seedFile(name: string, lines: readonly string[] = []): StoredFile {
  const url = pathsByName.get(name)
  if (url) return { url, fileName: name }
  const { data, type } = name.endsWith('.pdf')
    ? pdf(name.slice(0, -4), lines)
    : { data: sheetPicture(name), type: 'image/png' }
  return storeFile({ name, data, type })
}

export const readFile = (path: string): Content | undefined => contents.get(path)

/** Returns the path of a QR picture of `text`. A text that starts with "/" is a page of the app. */
export const qrPicture = (text: string) => `/files/qr.png?text=${encodeURIComponent(text)}`

/** Records hold paths. Replies carry the file store's full addresses, as a real server's do. */
export function sendFileAddresses(app: FastifyInstance): void {
  app.addHook('onSend', async (_request, _reply, payload) =>
    typeof payload === 'string'
      ? payload.replace(/(?<=[",])\/files\//g, `${origins.files}/files/`)
      : payload,
  )
}

/** The file store. Like a real one, it sends no CORS headers. */
export function serveFiles(app: FastifyInstance): void {
  app.get<{ Querystring: { text?: string } }>('/files/qr.png', async (request, reply) => {
    const text = request.query.text || ' '
    const content = text.startsWith('/') ? origins.app + text : text
    return reply.type('image/png').send(await QRCode.toBuffer(content, { width: 400, margin: 2 }))
  })

  app.get('/files/*', (request, reply) => {
    const file = readFile(request.url.split('?')[0]!)
    if (!file) return reply.code(404).send({ code: 404, msg: '文件不存在' })
    return reply.type(file.type).send(file.data)
  })
}
