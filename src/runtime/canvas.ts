export interface TileOptions {
  text: string
  fontSize: number
  color: string
  rotate: number
  density: number
}

export const isPageElement = (value: unknown): value is HTMLElement => value instanceof HTMLElement

/** A square tile with one slanted line of text, as a PNG data address. */
export function drawTile({ text, fontSize, color, rotate, density }: TileOptions): string {
  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = density
  const context = canvas.getContext('2d')
  if (!context) return ''
  context.font = `${fontSize}px sans-serif`
  const { width } = context.measureText(text)
  context.translate(density / 2, density / 2)
  context.rotate((rotate * Math.PI) / 180)
  context.fillStyle = color
  context.fillText(text, -width / 2, fontSize / 2)
  return canvas.toDataURL('image/png')
}
