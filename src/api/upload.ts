import { appConfig } from '@/appConfig'
import { showToast } from '@/runtime/notices'
import { sendForm, sendHttp } from '@/runtime/network'
import { getClientId, getToken } from '@/store/authStorage'
import {
  codeOf,
  errorText,
  isOk,
  messageOf,
  networkErrorText,
  reportExpiry,
  sessionHeaders,
  withQuery,
  type DataReply,
  type Params,
} from './request'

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

/** Sends a file with the standard reading of the reply. It closes no mask: its caller does. */
export async function serverUpload<T>(options: UploadOptions): Promise<DataReply<T>> {
  const token = getToken()
  const answer = await sendHttp({
    url: appConfig.baseUrl + withQuery(options.url, options.params),
    method: 'post',
    headers: {
      ...options.header,
      ...(options.headers?.isToken !== false && sessionHeaders()),
    },
    body: formOf(options),
    timeout: options.timeout ?? 10000,
  }).catch((error: unknown) => {
    const text = errorText(error)
    showToast(text === networkErrorText ? text.slice(0, -1) : text, { ms: 3000 })
    throw error
  })

  const reply = parse<T>(answer.data)
  if (!reply && answer.status === 200) {
    showToast(unreadableText, { ms: 3000 })
    throw new Error(unreadableText)
  }
  const code = codeOf(reply, answer.status)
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
  url: string
  fileName?: string
  /** What some servers call it. */
  name?: string
}

export interface FileUpload {
  /** Path on the main server; one that also reads the picture answers with what it found. */
  url?: string | undefined
  onProgress?: (part: number) => void
  signal?: AbortSignal
}

/**
 * Uploads a picture or file for a form and resolves with its address. It shows no notice and touches
 * no mask, so that several may run side by side; when it rejects, the message is for the user.
 */
export async function uploadFile<T = UploadedFile>(
  file: File,
  options: FileUpload = {},
): Promise<T> {
  const token = getToken()
  const faultText = `上传${file.type.startsWith('image/') ? '图片' : '文件'}出错`
  const answer = await sendForm(
    {
      url: appConfig.baseUrl + (options.url ?? '/system/oss/upload'),
      headers: token ? { Authorization: `Bearer ${token}`, Clientid: getClientId() } : {},
      body: formOf({ file }),
    },
    options.onProgress ?? (() => {}),
    options.signal,
  ).catch(() => {
    throw new Error(`${faultText}，请检查网络后重试`)
  })
  const reply = parse<T>(answer.data)
  const code = reply?.code ?? answer.status
  if (Number(code) === 401 && token === getToken()) void reportExpiry()
  if (!isOk({ code })) throw new Error(reply?.msg || faultText)
  if (!reply?.data) throw new Error(faultText)
  return reply.data
}
