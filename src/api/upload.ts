import { appConfig } from '@/appConfig'
import { newWriteId, sendForm, sendHttp } from '@/runtime/network'
import { showToast } from '@/runtime/notices'
import { getToken } from '@/store/authStorage'
import {
  codeOf,
  type DataReply,
  errorText,
  isOk,
  messageOf,
  networkErrorText,
  type Params,
  withQuery,
} from './request'
import { endOilSession, oilCookie, oilHeaders, reportExpiry, sessionHeaders } from './session'

export interface UploadOptions {
  /** Path on the main server. */
  url: string
  file: File
  name?: string
  formData?: Record<string, string>
  params?: Params
  header?: Record<string, string>
  headers?: { isToken?: boolean }
  timeout?: number
}

const loggedOutText = '当前账户已退出登录，为了更好保护您的隐私，请重新登录。'
const unreadableText = '上传失败，服务器返回的内容无法识别。'

function formOf(options: Pick<UploadOptions, 'file' | 'name' | 'formData'>): FormData {
  const form = new FormData()
  for (const [name, value] of Object.entries(options.formData ?? {})) form.append(name, value)
  form.append(options.name ?? 'file', options.file, options.file.name)
  return form
}

function parse<T>(text: unknown): DataReply<T> | undefined {
  try {
    const reply: unknown = JSON.parse(text as string)
    return reply && typeof reply === 'object' ? (reply as DataReply<T>) : undefined
  } catch {
    return undefined
  }
}

/** Uploads a file and handles the reply code like any request. The caller closes its own mask. */
export async function serverUpload<T>(options: UploadOptions): Promise<DataReply<T>> {
  const token = getToken()
  const response = await sendHttp({
    url: appConfig.baseUrl + withQuery(options.url, options.params),
    method: 'post',
    headers: {
      ...options.header,
      ...(options.headers?.isToken !== false && sessionHeaders()),
    },
    body: formOf(options),
    writeId: newWriteId(),
    timeout: options.timeout ?? 10000,
  }).catch((error: unknown) => {
    const text = errorText(error)
    showToast(text === networkErrorText ? text.slice(0, -1) : text, { ms: 3000 })
    throw error
  })

  const reply = parse<T>(response.data)
  if (!reply && response.status === 200) {
    showToast(unreadableText, { ms: 3000 })
    throw new Error(unreadableText)
  }
  const code = codeOf(reply, response.status)
  if (code === 401) {
    if (token === getToken()) void reportExpiry(true)
    throw loggedOutText
  }
  if (code !== 200) {
    showToast(messageOf(code, reply), { ms: 3000 })
    throw code === 500 ? '500' : code
  }
  return reply!
}

export interface UploadedFile {
  /** The file's address; for the oil server, its path there. */
  url: string
  fileName?: string
  /** Some endpoints send the file name in this field. */
  name?: string
}

export type UploadServer = 'main' | 'oil'

export interface FileUpload {
  server?: UploadServer | undefined
  /** Another path on the main server, such as the licence recognition. */
  url?: string | undefined
  /** A recognition's fields are of use even when the reply has no address. */
  isRecognition?: boolean | undefined
  onProgress?: (part: number) => void
  signal?: AbortSignal
}

/** Returns the display URL of a stored picture. The oil server stores bare paths. */
export function storedPictureAddress(value: string | null | undefined, server?: UploadServer) {
  if (!value || server !== 'oil' || /^(https?|blob|data):/i.test(value)) return value ?? ''
  return appConfig.baseFyUrl + value.replace(/^\/+/, '')
}

function uploadRequest(file: File, { server, url = '/system/oss/upload' }: FileUpload) {
  if (server !== 'oil') {
    return { url: appConfig.baseUrl + url, headers: sessionHeaders(), body: formOf({ file }) }
  }
  return {
    url: `${appConfig.baseFyUrl}mobileoil!uploadImg.do`,
    headers: oilHeaders(),
    body: formOf({ file, name: 'uploadImg' }),
  }
}

/**
 * Uploads a form's picture or file and resolves with its address. It shows no toast and no mask, so
 * several can run at once. It rejects with a message for the user.
 */
export async function uploadFile<T = UploadedFile>(
  file: File,
  options: FileUpload = {},
): Promise<T> {
  const token = getToken()
  const cookie = oilCookie()
  const failureText = `上传${file.type.startsWith('image/') ? '图片' : '文件'}出错`
  const response = await sendForm(
    uploadRequest(file, options),
    options.onProgress ?? (() => {}),
    options.signal,
  ).catch(() => {
    throw new Error(`${failureText}，请检查网络后重试`)
  })
  const reply = parse<T>(response.data)
  const code = reply?.code ?? response.status
  const hasExpired = Number(code) === 401 && (options.server !== 'oil' || endOilSession(cookie))
  if (hasExpired && token === getToken()) void reportExpiry()
  if (!isOk({ code })) throw new Error(reply?.msg || failureText)
  if (options.server === 'oil') {
    const path = response.data.trim()
    // An error page or a JSON reply is not a path.
    if (!path || /[<{\n]/.test(path)) throw new Error(failureText)
    return { url: path, fileName: file.name } as T
  }
  const stored = reply?.data as Partial<UploadedFile> | null | undefined
  if (!(options.isRecognition ? stored : stored?.url)) throw new Error(failureText)
  return stored as T
}
