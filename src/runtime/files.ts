import { deskCall } from './deskCall'
import { openFromTap } from './freshTap'
import { showToast } from './notices'
import { topPage } from './pages'
import { hasDesk } from './phone'

export type PictureSource = 'album' | 'camera'

/**
 * Lets the user pick pictures; resolves with an empty list if cancelled. Use `pictureAddress` to
 * preview one before it is uploaded.
 */
export function pickPictures(
  options: { count?: number; source?: PictureSource } = {},
): Promise<File[]> {
  return pickFiles({
    accept: 'image/*',
    count: options.count ?? 1,
    ...(options.source === 'camera'
      ? { capture: 'environment', action: '拍照' }
      : { action: '选择图片' }),
  })
}

/**
 * Resolves with an empty list if cancelled. Older browsers do not report that, and the promise then
 * stays pending, so hold no lock while it runs.
 */
export function pickFiles(
  options: { accept?: string; count?: number; capture?: string; action?: string } = {},
): Promise<File[]> {
  const { accept = '', count = 1, capture, action = '选择文件' } = options
  return new Promise((resolve, reject) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = count > 1
    if (capture) input.setAttribute('capture', capture)
    input.hidden = true
    const finish = (files: File[]) => {
      input.remove()
      if (files.length && topPage.value) topPage.value.isEdited.value = true
      if (files.length > count) showToast(`最多选择${count}个文件`)
      resolve(files.slice(0, count))
    }
    input.addEventListener('change', () => finish([...(input.files ?? [])]))
    input.addEventListener('cancel', () => finish([]))
    document.body.append(input)
    // WebKit ignores `click()` after an await.
    const open = () => {
      input.showPicker()
      return true
    }
    openFromTap(action, open).then((isOpen) => isOpen || finish([]), reject)
  })
}

export const pictureAddress = (file: Blob) => URL.createObjectURL(file)
export const releaseAddress = (address: string) => URL.revokeObjectURL(address)

/** Sanitises an untrusted file name to prevent path traversal. */
function plainFileName(name: string): string {
  const plain = name
    .split(/[/\\]/)
    .pop()!
    .replace(/[\u0000-\u001f:*?"<>|]/g, '')
    .replace(/^\.+/, '')
    .trim()
  return plain || '文件'
}

export interface SavedFile {
  name: string
  /** Shows the file in a new tab. Missing if the browser cannot show it and would save it again. */
  open?: () => Promise<unknown>
}

const typesByEnding: Record<string, string> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  txt: 'text/plain',
}

/** Servers may send any file as plain bytes, so its name decides then. */
function typeOf(name: string, sentType: string): string {
  // Browsers use the last of several types, so "text/plain, text/html" would open as a page.
  const type = sentType.split(',')[0]!
  const isPlain = !type || type.startsWith('application/octet-stream')
  return (isPlain && typesByEnding[name.split('.').pop()!.toLowerCase()]) || type
}

const isShown = (type: string) =>
  /^(image\/(png|jpe?g|gif|webp)|text\/plain)\b/.test(type) ||
  // Many Android browsers have no PDF viewer.
  (type.startsWith('application/pdf') && navigator.pdfViewerEnabled)

function lendAddress(blob: Blob): string {
  const address = URL.createObjectURL(blob)
  setTimeout(() => URL.revokeObjectURL(address), 60000)
  return address
}

/** Saves a file to the phone's downloads. */
export function saveFile(data: BlobPart, originalName: string, sentType = ''): SavedFile {
  const name = plainFileName(originalName)
  const type = typeOf(name, sentType)
  const blob = new Blob([data], { type })
  const link = document.createElement('a')
  link.href = lendAddress(blob)
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
  if (hasDesk()) void deskCall('saved', { name, size: blob.size }).catch(() => {})
  if (!isShown(type)) return { name }
  return { name, open: () => openFromTap('打开文件', () => window.open(lendAddress(blob))) }
}
