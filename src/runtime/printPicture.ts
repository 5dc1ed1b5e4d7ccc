export interface Drawing {
  width: number
  height: number
  fontSize: number
  /** Each text is positioned at the left end of its baseline. */
  texts: readonly { text: string; x: number; y: number }[]
  picture?: { data: ArrayBuffer; x: number; y: number; size: number } | undefined
}

/** The texts of the latest drawing; the desk shows them beside the printed picture. */
export let drawnTexts: string[] = []

/** Draws black on white, off screen, and reads back the pixels: four bytes each, row by row. */
export async function drawPixels(drawing: Drawing): Promise<Uint8ClampedArray> {
  const { width, height, fontSize, texts, picture } = drawing
  const canvas = document.createElement('canvas')
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('no canvas')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  context.fillStyle = '#000'
  context.font = `${fontSize}px sans-serif`
  for (const { text, x, y } of texts) context.fillText(text, x, y)
  if (picture) {
    const { data, x, y, size } = picture
    context.drawImage(await createImageBitmap(new Blob([data])), x, y, size, size)
  }
  drawnTexts = texts.map(({ text }) => text)
  return context.getImageData(0, 0, width, height).data
}
