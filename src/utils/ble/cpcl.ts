export interface PrintJob {
  /** Label width in dots. */
  width: number
  height: number
  copies: number
  /** Where the picture begins, in dots from the left. */
  x: number
  /** Four bytes for each dot of `width` by `height`, row by row. */
  pixels: ArrayLike<number>
}

/** Packs pixels into one bit per dot, most significant bit first; dark dots print. */
function toDots({ width, height, pixels }: PrintJob): Uint8Array {
  const rowBytes = Math.ceil(width / 8)
  const dots = new Uint8Array(rowBytes * height)
  let at = 0
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++, at += 4) {
      const light = pixels[at]! + pixels[at + 1]! + pixels[at + 2]!
      if (light < 384) dots[y * rowBytes + (x >> 3)]! |= 0x80 >> (x & 7)
    }
  }
  return dots
}

/** Encodes the job as CPCL, with the picture as raw bytes. */
export function cpclJob(job: PrintJob): Uint8Array {
  const { width, height, copies, x } = job
  const head = [
    `! 0 200 200 ${height} ${copies}`,
    // The printer names this task in its replies.
    'TASKID 1',
    `PAGE-WIDTH ${width}`,
    `CG ${Math.ceil(width / 8)} ${height} ${x} 0 `,
  ].join('\r\n')
  const parts = [toBytes(head), toDots(job), toBytes('\r\nFORM\r\nPRINT\r\n')]
  const bytes = new Uint8Array(parts.reduce((size, part) => size + part.length, 0))
  let at = 0
  for (const part of parts) {
    bytes.set(part, at)
    at += part.length
  }
  return bytes
}

const toBytes = (text: string) => new TextEncoder().encode(text)

/** Returns true for a valid number of copies: a whole number from 1. */
export const isCopies = (typed: string | number) => /^0*[1-9]\d*$/.test(String(typed).trim())
