import { openDocument } from '@/api/download'
import type { FileEntry } from '@/api/inspectReportApi'
import { isOk, type DataReply, type ListReply } from '@/api/request'
import { pickFiles } from '@/runtime/files'
import { modal } from '@/runtime/modal'
import { showDialog, showLoading, showToast } from '@/runtime/notices'
import { exposeToPages, onPullDown, openPage, type PagePath } from '@/runtime/pages'
import { requestPermissions } from '@/runtime/permissions'
import { fileKind, type ReportFile } from './inspectReport'
import { PicturePreview } from '@/utils/ranvo'
import { usePagedList } from '@/composables/usePagedList'
import { useSubmit } from '@/composables/useSubmit'
import { choosePictures, useUploads } from '@/composables/useUploads'

export type ReportKind = 'image' | 'file'

/** The reports of one kind: listed, opened, deleted, and made of files. */
export function useReportList<T extends { id?: string }>(options: {
  load: (page: { pageNum: number; pageSize: number }) => Promise<ListReply<T>>
  remove: (id: string) => Promise<DataReply>
  form: PagePath
  /** Where the server takes the files, when that is not the common path. */
  url?: string
  /** The list begins anew. */
  onRefresh?: () => void
}) {
  const list = usePagedList<T>({ load: options.load })
  const forget = () => options.onRefresh?.()
  onPullDown(forget)

  function refresh() {
    forget()
    return list.refresh()
  }
  exposeToPages({ refresh })

  const { submit: remove } = useSubmit(async ({ id }: T) => {
    const { confirm } = await showDialog({ text: '请确认是否删除选中化验单！' })
    if (!confirm || !id) return
    const close = showLoading('处理中,请稍后...')
    if (!isOk(await options.remove(id).finally(close))) return
    modal.msgSuccess('删除成功！')
    void refresh()
  })

  const uploads = useUploads()

  /** Those of a failed upload can be sent again; nothing when the user gives up. */
  async function send(files: readonly File[]): Promise<FileEntry[] | undefined> {
    const sent = new Map<File, FileEntry>()
    for (;;) {
      const close = showLoading('正在上传中...')
      const waiting = files.filter((file) => !sent.has(file))
      await Promise.all(
        waiting.map((file) =>
          uploads.upload(
            file,
            // The server joins the names by commas.
            ({ url, fileName = file.name }) =>
              sent.set(file, { fileName: fileName.replaceAll(',', '，'), fileUrl: url }),
            { url: options.url, isQuiet: true },
          ),
        ),
      ).finally(close)
      if (sent.size === files.length) return files.map((file) => sent.get(file)!)
      const { confirm } = await showDialog({
        text: `上传失败！${files.length - sent.size}个文件未上传，是否重新上传？`,
        confirmText: '重新上传',
      })
      if (!confirm) return undefined
    }
  }

  /** Makes a report of files that the user picks; true when it is stored. */
  async function report(
    kind: ReportKind,
    save: (report: { isHand: 'PZ' | 'WJ'; fileList: FileEntry[] }) => Promise<DataReply>,
  ): Promise<boolean> {
    const files = kind === 'image' ? await choosePictures(Infinity) : await chooseDocument()
    const fileList = files.length ? await send(files) : undefined
    if (!fileList) return false
    const close = showLoading('正在上传中...')
    const reply = await save({ isHand: kind === 'image' ? 'PZ' : 'WJ', fileList }).finally(close)
    if (!isOk(reply)) return false
    modal.msgSuccess('上传成功！')
    void refresh()
    return true
  }

  const open = (type: 'add' | 'view' | 'edit', row?: T) =>
    openPage(options.form, row?.id ? { type, id: row.id } : { type })

  return { list, refresh, remove, report, open }
}

const endings = ['.docx', '.xlsx', '.pdf', '.doc']

async function chooseDocument(): Promise<File[]> {
  if (!(await requestPermissions(['storage']))) {
    showToast('选择文件失败，请检查是否授权！')
    return []
  }
  const files = await pickFiles({ accept: endings.join() })
  // Phones offer other files too.
  if (files.every(({ name }) => endings.some((end) => name.toLowerCase().endsWith(end)))) {
    return files
  }
  showToast('获取文件失败，请重新选择！')
  return []
}

export function openReportFile(files: readonly ReportFile[], { url, name }: ReportFile): void {
  const kind = fileKind(url)
  if (kind === 'document') return void openDocument({ url, name })
  if (kind !== 'picture') return showToast('暂不支持打开该文件')
  const pictures = files.filter((file) => fileKind(file.url) === 'picture')
  PicturePreview(
    pictures.map((file) => file.url),
    url,
  )
}
