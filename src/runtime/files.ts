import { deskCall } from './deskCall'
import { openFromTap } from './freshTap'
import { showToast } from './notices'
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
  open: () => void
}

function handToBrowser(blob: Blob, name: string, isSaved: boolean): void {
  const address = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = address
  if (isSaved) link.download = name
  else link.target = '_blank'
  document.body.append(link)
  link.click()
  link.remove()
  setTimeout(() => URL.revokeObjectURL(address), 60000)
}

/** Saves a file to the phone's downloads. */
export function saveFile(data: BlobPart, originalName: string, type = ''): SavedFile {
  const name = plainFileName(originalName)
  // Browsers use the last of several types, so "text/plain, text/html" would open as a page.
  const blob = new Blob([data], { type: type.split(',')[0]! })
  handToBrowser(blob, name, true)
  if (hasDesk()) void deskCall('saved', { name, size: blob.size }).catch(() => {})
  // Types that the browser can display open in a new tab; others go to the phone's apps.
  const opensInTab = /^(application\/pdf|image\/(?!svg)|text\/plain)/.test(type)
  return { name, open: () => handToBrowser(blob, name, !opensInTab) }
}
