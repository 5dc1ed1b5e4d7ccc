import { computed, inject, type InjectionKey, onScopeDispose, provide, reactive, watch } from 'vue'
import { type UploadedFile, uploadFile, type UploadServer } from '@/api/upload'
import { pickPictures, pictureAddress, type PictureSource, releaseAddress } from '@/runtime/files'
import { mask, showLoading, showSheet, showToast } from '@/runtime/notices'
import { requestChooserPermissions } from '@/runtime/permissions'
import { shrinkPicture } from '@/runtime/pictures'

/** Lets the user pick from album or camera. Like `pickFiles`, it may stay pending if cancelled. */
export async function choosePictures(count = 1, source?: PictureSource): Promise<File[]> {
  let from = source
  if (!from) {
    const choice = await showSheet({ choices: ['拍照', '从相册选择'] })
    if (choice < 0) return []
    from = choice === 0 ? 'camera' : 'album'
  }
  const permissions = from === 'camera' ? (['storage', 'camera'] as const) : (['storage'] as const)
  if (!(await requestChooserPermissions(permissions))) return []
  return pickPictures({ count, source: from })
}

interface UploadOptions {
  server?: UploadServer | undefined
  /** Overrides the upload path, for example for licence recognition. */
  url?: string | undefined
  /** Accepts a reply without an address. */
  isRecognition?: boolean | undefined
  /** Uploads a picture at full size instead of shrinking it. */
  original?: boolean
  /** The caller reports failures itself. */
  isQuiet?: boolean
}

/** A picked file and the state of its upload. */
export interface Upload {
  readonly name: string
  /** Address of the picture on the phone; empty until it is ready, and for other files. */
  preview: string
  state: 'running' | 'done' | 'failed'
  /** In percent. */
  progress: number
  retry: () => Promise<void>
  /** Removes it from the form, whatever its state. */
  drop: () => void
  /** The reply fills in fields of the form. */
  readonly isRecognition: boolean
}

function createUploads() {
  const uploads = reactive(new Set<Upload>())
  const running = new Map<Upload, Promise<void>>()

  /** `keep` receives the server's reply, and is bound to the field that was tapped. */
  function begin<T extends UploadedFile>(
    file: File,
    keep: (uploaded: T) => void,
    { server, url, isRecognition = false, original, isQuiet }: UploadOptions = {},
  ): Upload {
    const canceller = new AbortController()
    const isPicture = file.type.startsWith('image/')
    const ready = original ? Promise.resolve(file) : shrinkPicture(file)

    async function send() {
      upload.state = 'running'
      upload.progress = 0
      try {
        const small = await ready
        if (canceller.signal.aborted) return
        if (isPicture) upload.preview ||= pictureAddress(small)
        const uploaded = await uploadFile<T>(small, {
          server,
          url,
          isRecognition,
          signal: canceller.signal,
          onProgress: (part) => (upload.progress = Math.floor(part * 100)),
        })
        if (canceller.signal.aborted) return
        upload.state = 'done'
        keep(uploaded)
      } catch (error) {
        if (canceller.signal.aborted) return
        upload.state = 'failed'
        if (!isQuiet) showToast((error as Error).message, { ms: 2000 })
      } finally {
        running.delete(upload)
      }
    }

    const start = () => {
      const own = running.get(upload) ?? send()
      running.set(upload, own)
      return own
    }
    const upload: Upload = reactive({
      name: file.name,
      preview: '',
      state: 'running',
      progress: 0,
      retry: start,
      drop: () => {
        canceller.abort()
        uploads.delete(upload)
        if (upload.preview) releaseAddress(upload.preview)
      },
      isRecognition,
    })
    uploads.add(upload)
    void start()
    return upload
  }

  /** Uploads a file that has no tile on the form; a failed upload is dropped. */
  async function upload<T extends UploadedFile>(
    file: File,
    keep: (uploaded: T) => void,
    options?: UploadOptions,
  ) {
    const own = begin(file, keep, options)
    await running.get(own)
    own.drop()
    return own.state === 'done'
  }

  /**
   * Waits for running uploads. Resolves false, with a toast, if one failed, or if it may have filled
   * in fields that the user has not seen yet.
   */
  async function settled(): Promise<boolean> {
    let close = () => {}
    // A toast, such as that of another upload, closes the mask. Without it the user could leave the
    // form, which would cancel the uploads.
    const hold = () => {
      if (running.size && !mask.value) close = showLoading('正在上传')
    }
    const release = watch(mask, hold, { immediate: true, flush: 'sync' })
    // These count even if they are dropped when they fail.
    const awaited = [...running.keys()]
    while (running.size) await Promise.all(running.values())
    release()
    close()
    const isComplete = [...awaited, ...uploads].every(({ state }) => state !== 'failed')
    const isUnseen = isComplete && awaited.some((one) => one.isRecognition)
    if (!isComplete) showToast('有文件未上传成功，请重试或删除')
    if (isUnseen) showToast('营业执照已识别，请核对后再提交')
    return isComplete && !isUnseen
  }

  onScopeDispose(() => uploads.forEach((one) => one.drop()))

  return {
    begin,
    upload,
    settled,
    isUploading: computed(() => [...uploads].some(({ state }) => state === 'running')),
  }
}

type Uploads = ReturnType<typeof createUploads>

const formKey = Symbol('uploads') as InjectionKey<Uploads>

/**
 * The uploads of a form, including those of its photo tiles and file lists. They run in parallel;
 * a submit waits for `settled`.
 */
export function useUploads(): Uploads {
  const uploads = createUploads()
  provide(formKey, uploads)
  return uploads
}

/** Returns the uploads of the enclosing form, for a file field. */
export const useFormUploads = (): Uploads => inject(formKey, createUploads, true)
