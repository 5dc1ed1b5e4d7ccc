import { appConfig } from '@/appConfig'
import { type SavedFile, saveFile } from '@/runtime/files'
import { type HttpResponse, sendHttp } from '@/runtime/network'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { systemInfo, thePhone } from '@/runtime/phone'
import { readableAddress } from '@/runtime/storedFiles'
import { wait } from '@/runtime/timers'
import { getToken } from '@/store/authStorage'
import { checkCode, refusalIn, replyIn } from './request'
import { reportReplaced, sessionHeaders } from './session'

const downloadFolder = '收转运'
const failedText = '文件下载失败，请稍后重试'

/** Returns false for an empty body and for a JSON reply, even a successful one. */
const holdsFile = ({ data }: HttpResponse<ArrayBuffer>) => data.byteLength > 0 && !replyIn(data)

/** Requests the storage permission and continues whatever the user chooses. */
export function createDir(_folder: string, then: () => void): void {
  void thePhone()
    .then((phone) => phone.requestPermission('storage'))
    .then(then, () => showToast('无法获取权限，文件下载将出错'))
}

async function reportSaved({ name, open }: SavedFile): Promise<void> {
  const isIOS = systemInfo().osName === 'iOS'
  const saved = isIOS
    ? { text: open ? '如需保存到本地，需要打开文件点击储存' : `文件已保存：${name}` }
    : { title: '文件已保存，保存目录为：', text: `/${downloadFolder}/${name}`, cancelText: '关闭' }
  const buttons = open ? { confirmText: '打开文件' } : { confirmText: '关闭', showCancel: false }
  const { confirm } = await showDialog({ ...saved, ...buttons })
  if (confirm) await open?.()
}

/** Downloads a file from the main server, saves it and offers to open what the browser can show. */
export function downLoadFile(file: { fileUrl: string; originalName: string }): void {
  // The mask goes up before the permission request, so that a second tap does nothing.
  const close = showLoading('正在下载')
  const download = async () => {
    const result = await fetchServerFile(file.fileUrl).finally(close)
    if (result === 'failed') showToast(failedText)
    else if (result !== 'refused')
      await reportSaved(saveFile(result.data, file.originalName, result.type))
  }
  if (systemInfo().osName === 'iOS') void download()
  else createDir(downloadFolder, () => void download())
}

/**
 * Fetches a file from the main server. Resolves with "refused" when the server sent an error, even
 * under HTTP 200: its message or the expiry dialog has been shown. Resolves with "failed", without
 * a message, for any other failure.
 */
export async function fetchServerFile(
  fileUrl: string,
  timeout = 600000,
): Promise<{ data: ArrayBuffer; type: string } | 'refused' | 'failed'> {
  if (reportReplaced()) return 'refused'
  const sentToken = getToken()
  const response = (await sendHttp({
    url: appConfig.baseUrl + fileUrl,
    headers: sentToken
      ? { ...sessionHeaders(), 'Content-Type': 'application/octet-stream;charset=utf-8' }
      : {},
    timeout,
    responseType: 'arraybuffer',
  }).catch(() => undefined)) as HttpResponse<ArrayBuffer> | undefined
  if (!response || ![200, 401].includes(response.status)) return 'failed'

  const refusal = response.status === 401 ? { code: 401 } : refusalIn(response)
  if (!refusal) {
    const type = response.headers['content-type'] ?? ''
    const isFile = holdsFile(response) && !type.startsWith('application/json')
    return isFile ? { data: response.data, type } : 'failed'
  }
  try {
    checkCode({}, Number(refusal.code), refusal, sentToken)
  } catch {
    // checkCode has shown the message.
  }
  return 'refused'
}

/** Saves a stored document, given its full address, and opens it if the browser can show it. */
export async function openDocument({ url, name }: { url: string; name: string }): Promise<void> {
  const close = showLoading('正在下载')
  try {
    const response = (await sendHttp({
      url: readableAddress(url),
      timeout: 600000,
      responseType: 'arraybuffer',
    })) as HttpResponse<ArrayBuffer>
    const isDocument = response.status === 200 && !refusalIn(response) && holdsFile(response)
    if (!isDocument) throw new Error('no document')
    const file = saveFile(response.data, name, response.headers['content-type'])
    showToast('下载成功！', { icon: 'success' })
    await wait(1000)
    await file.open?.()
  } catch {
    showToast(failedText)
  } finally {
    close()
  }
}

export function base64ToImage(text: string): void {
  const close = showLoading('正在下载保存...')
  try {
    const bytes = Uint8Array.from(atob(text.replace(/^data:[^,]*,/, '')), (c) => c.charCodeAt(0))
    saveFile(bytes, `${Date.now()}.png`, 'image/png')
    close()
    void showDialog({
      title: '系统提示',
      text: '图片保存成功，可在手机相册中查看！',
      showCancel: false,
    })
  } catch {
    close()
    showToast('图片保存失败')
  }
}
