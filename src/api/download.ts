import { appConfig } from '@/appConfig'
import { saveFile, type SavedFile } from '@/runtime/files'
import { sendHttp, type HttpAnswer } from '@/runtime/network'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { systemInfo, thePhone } from '@/runtime/phone'
import { wait } from '@/runtime/timers'
import { getToken } from '@/store/authStorage'
import { checkCode, refusalIn, sessionHeaders } from './request'

export const downloadFolder = '收转运'

/**
 * Asks for the phone's storage and goes on whatever the user answers. The folder comes with its first
 * file.
 */
export function createDir(_folder: string, then: () => void): void {
  void thePhone()
    .then((phone) => phone.requestPermission('storage'))
    .then(then, () => showToast('无法获取权限，文件下载将出错'))
}

function offerToOpen(file: SavedFile): void {
  const dialog =
    systemInfo().osName === 'iOS'
      ? { text: '如需保存到本地，需要打开文件点击储存', confirmText: '打开文件' }
      : {
          title: '文件已保存，保存目录为：',
          text: `/${downloadFolder}/${file.name}`,
          confirmText: '打开文件',
          cancelText: '关闭',
        }
  void showDialog(dialog).then(({ confirm }) => confirm && file.open())
}

/**
 * Fetches a file from the main server and saves it. The server reports its failures as JSON, also
 * under status 200: those are shown, never saved.
 */
export function downLoadFile(file: { fileUrl: string; originalName: string }): void {
  // Before the question for the storage, so that a second tap finds the mask.
  const close = showLoading('正在下载')
  if (systemInfo().osName === 'iOS') void download(file).finally(close)
  else createDir(downloadFolder, () => void download(file).finally(close))
}

async function download({ fileUrl, originalName }: { fileUrl: string; originalName: string }) {
  const sentToken = getToken()
  try {
    const answer = (await sendHttp({
      url: appConfig.baseUrl + fileUrl,
      headers: sentToken
        ? { ...sessionHeaders(), 'Content-Type': 'application/octet-stream;charset=utf-8' }
        : {},
      timeout: 600000,
      responseType: 'arraybuffer',
    })) as HttpAnswer<ArrayBuffer>
    const refusal = [200, 401].includes(answer.status) ? refusalIn(answer) : undefined
    if (refusal) checkCode({}, Number(refusal.code), refusal, sentToken)
    else if (answer.status === 200) {
      offerToOpen(saveFile(answer.data, originalName, answer.headers['content-type']))
    }
  } catch {
    // A refusal has been shown; a broken download ends without a word.
  }
}

/** Saves and opens a document that stands at an address of its own. */
export async function openDocument({ url, name }: { url: string; name: string }): Promise<void> {
  const close = showLoading('正在下载')
  try {
    const request = { url, timeout: 600000, responseType: 'arraybuffer' } as const
    const answer = (await sendHttp(request)) as HttpAnswer<ArrayBuffer>
    if (answer.status !== 200 || refusalIn(answer)) throw new Error('no document')
    const file = saveFile(answer.data, name, answer.headers['content-type'])
    showToast('下载成功！', { icon: 'success' })
    await wait(1000)
    file.open()
  } catch {
    showToast('文件下载失败，请稍后重试')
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
