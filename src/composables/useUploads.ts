import { computed, reactive, ref } from 'vue'
import { uploadFile, type UploadedFile } from '@/api/upload'
import { pickPictures, type PictureSource } from '@/runtime/files'
import { showSheet, showToast } from '@/runtime/notices'
import { ask } from '@/runtime/permissions'

/** Explains, asks and lets the user choose between album and camera; an empty list for no picture. */
export async function choosePictures(count = 1, source?: PictureSource): Promise<File[]> {
  let from = source
  if (!from) {
    const choice = await showSheet({ choices: ['拍照', '从相册选择'] })
    if (choice < 0) return []
    from = choice === 0 ? 'camera' : 'album'
  }
  if (!(await ask(from === 'camera' ? ['storage', 'camera'] : ['storage']))) return []
  return pickPictures({ count, source: from })
}

/**
 * The uploads of a form. Several may run side by side; a submit waits for `settled`, which answers
 * false when one of them failed.
 */
export function useUploads() {
  const running = reactive(new Set<Promise<unknown>>())
  const failures = ref(0)

  /** `keep` gets the address of the uploaded file, and belongs to the field that was tapped. */
  async function upload(file: File, keep: (uploaded: UploadedFile) => void, url?: string) {
    const own = uploadFile(file, url)
    running.add(own)
    const uploaded = await own.finally(() => running.delete(own))
    if (uploaded) keep(uploaded)
    else {
      failures.value++
      showToast('上传失败，请重试', { icon: 'error' })
    }
    return uploaded !== undefined
  }

  async function settled(): Promise<boolean> {
    const before = failures.value
    while (running.size) await Promise.allSettled([...running])
    return failures.value === before
  }

  return { upload, settled, isUploading: computed(() => running.size > 0) }
}
