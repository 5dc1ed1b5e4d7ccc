import { readableAddress } from './storedFiles'

export interface TileOptions {
  text: string
  fontSize: number
  color: string
  rotate: number
  density: number
}

export const isPageElement = (value: unknown): value is HTMLElement => value instanceof HTMLElement

/** Returns a square PNG data URL with one slanted line of text. */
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

/** Loads an image for drawing. A remote image needs CORS headers. */
export async function loadPicture(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = readableAddress(address)
  await picture.decode()
  return picture
}

/** Stretches a picture to a square of `size` and cuts a region out of it, as a JPEG. */
export function cutPicture(
  picture: HTMLImageElement,
  size: number,
  region: { left: number; top: number; width: number; height: number },
  name: string,
): Promise<File> {
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(region.width)
  canvas.height = Math.round(region.height)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(picture, -region.left, -region.top, size, size)
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (blob) =>
        blob
          ? resolve(new File([blob], name, { type: blob.type }))
          : reject(new Error('no picture')),
      'image/jpeg',
      0.5,
    )
  })
}
