import { sendHttp } from '@/runtime/network'
import { drawPixels } from '@/runtime/printPicture'
import { readableAddress } from '@/runtime/storedFiles'
import { cpclJob } from './cpcl'
import { labelDrawing, labelSizes, type LabelTexts, type TagSize } from './label'

/** A cross-origin picture can be drawn without CORS, but its pixels cannot be read back. */
async function loadPicture(url: string): Promise<ArrayBuffer> {
  const { status, data } = await sendHttp({
    url: readableAddress(url),
    responseType: 'arraybuffer',
  })
  if (status !== 200) throw new Error(`${url}: ${status}`)
  return data as ArrayBuffer
}

/** Draws the label and wraps it for the printer. */
export async function makePrintJob(
  label: LabelTexts,
  tagSize: TagSize,
  copies: number,
): Promise<Uint8Array> {
  const qrPicture = label.qrCode ? await loadPicture(label.qrCode) : undefined
  const drawing = labelDrawing(label, tagSize, qrPicture)
  const { width, height } = drawing
  const pixels = await drawPixels(drawing)
  return cpclJob({ width, height, copies, x: labelSizes[tagSize].imageX, pixels })
}
