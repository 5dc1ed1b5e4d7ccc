const longestSide = 1600
const smallEnough = 400_000

async function shrink(file: File): Promise<File> {
  const isPhoto = /^image\/(?!gif|svg)/.test(file.type)
  if (!isPhoto || file.size <= smallEnough) return file
  // The bitmap is upright regardless of how the phone was held.
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.round(picture.height * scale)
  const context = canvas.getContext('2d')!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const small = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, 'image/jpeg', 0.8),
  )
  if (!small || small.size >= file.size) return file
  return new File([small], `${file.name.replace(/\.\w+$/, '')}.jpg`, { type: small.type })
}

let queue: Promise<unknown> = Promise.resolve()

/**
 * Downscales a photo for a weak connection; other files pass unchanged. Runs one at a time, because
 * a cheap phone cannot hold nine decoded photos.
 */
export function shrinkPicture(file: File): Promise<File> {
  const own = queue.then(() => shrink(file)).catch(() => file)
  queue = own
  return own
}
