import { crc32, deflateSync } from 'node:zlib'

/** The page that a label printer produces for a job. */
export interface PrintedPage {
  copies: number
  width: number
  height: number
  picture: Buffer
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** Encodes a 1-bit bitmap as a PNG. Set bits are black, or the first of two RGB `palette` colours. */
export function toPng(dots: Buffer, width: number, height: number, palette?: Buffer): Buffer {
  const rowBytes = Math.ceil(width / 8)
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  header[8] = 1
  if (palette) header[9] = 3
  const rows = Buffer.alloc((rowBytes + 1) * height)
  for (let row = 0; row < height; row++) {
    for (let at = 0; at < rowBytes; at++) {
      rows[row * (rowBytes + 1) + 1 + at] = ~dots[row * rowBytes + at]! & 0xff
    }
  }
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    ...(palette ? [chunk('PLTE', palette)] : []),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

/** Draws a block of dots `x` dots from the page's left edge, clipping any overflow. */
function lay(page: Buffer, rowBytes: number, block: Buffer, blockBytes: number, x: number): void {
  const shift = x % 8
  const start = (x - shift) / 8
  for (let at = 0; at < block.length; at++) {
    const column = start + (at % blockBytes)
    const row = Math.floor(at / blockBytes) * rowBytes
    if (row >= page.length) return
    if (column < rowBytes) page[row + column]! |= block[at]! >> shift
    if (shift && column + 1 < rowBytes)
      page[row + column + 1]! |= (block[at]! << (8 - shift)) & 0xff
  }
}

/** Parses a job; returns undefined if the printer would not print it. */
export function readJob(job: Buffer): PrintedPage | undefined {
  let at = 0
  const nextLine = () => {
    const found = job.indexOf('\r\n', at)
    const end = found < 0 ? job.length : found
    const words = job.toString('latin1', at, end).split(' ')
    at = end + 2
    return words
  }
  const [mark, , , , head, copies] = nextLine()
  const height = Number(head)
  if (mark !== '!' || !height) return undefined
  let width = 0
  let page = Buffer.alloc(0)
  while (at < job.length) {
    const begin = at
    const words = nextLine()
    if (words[0] === 'PAGE-WIDTH') {
      width = Number(words[1])
      page = Buffer.alloc(Math.ceil(width / 8) * height)
    } else if (words[0] === 'CG') {
      // Raw bytes follow the numbers on the same line.
      const [blockBytes = 0, rows = 0, x = 0] = words.slice(1, 5).map(Number)
      const start = begin + words.slice(0, 5).join(' ').length + 1
      at = start + blockBytes * rows + 2
      lay(page, Math.ceil(width / 8), job.subarray(start, at - 2), blockBytes, x)
    } else if (words[0] === 'PRINT') {
      return { copies: Number(copies), width, height, picture: toPng(page, width, height) }
    }
  }
  return undefined
}
