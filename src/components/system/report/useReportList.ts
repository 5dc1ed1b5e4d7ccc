import { openDocument } from '@/api/download'
import type { FileEntry } from '@/api/report/inspectReportApi'
import type { DataReply, ListReply } from '@/api/request'
import { send } from '@/composables/send'
import { usePagedList } from '@/composables/usePagedList'
import { useSubmit } from '@/composables/useSubmit'
import { choosePictures, useUploads } from '@/composables/useUploads'
import { pickFiles } from '@/runtime/files'
import { isNoticeOpen, showDialog, showLoading, showToast } from '@/runtime/notices'
import { openPage, type PagePath } from '@/runtime/pages'
import { requestChooserPermissions } from '@/runtime/permissions'
import { PicturePreview } from '@/utils/ranvo'
import type { Id } from '@/utils/serverData'
import { fileKind, type ReportFile } from './inspectReport'

export type ReportKind = 'image' | 'file'

export interface PickedReport {
  kind: ReportKind
  files: readonly File[]
}

/** Lists, opens, deletes and uploads the reports of one kind. */
export function useReportList<T extends { id?: Id | null }>(options: {
  load: (page: { pageNum: number; pageSize: number }) => Promise<ListReply<T>>
  remove: (id: string) => Promise<DataReply>
  form: PagePath
  /** Upload path, if it is not the common one. */
  url?: string
  /** Called whenever the list reloads. */
  onRefresh?: () => void
}) {
  const forget = () => options.onRefresh?.()
  const list = usePagedList({
    load: options.load,
    beforePullDown: forget,
    beforeRefresh: forget,
  })

  function refresh() {
    forget()
    return list.refresh()
  }

  const { submit: remove } = useSubmit(async ({ id }: T) => {
    const { confirm } = await showDialog({ text: '请确认是否删除选中化验单！' })
    if (!confirm || !id) return
    const texts = { loading: '处理中,请稍后...', done: '删除成功！', failed: '删除失败！' }
    if (!(await send(() => options.remove(String(id)), texts))) return
    forget()
    await list.settle()
  })

  const uploads = useUploads()

  /** Uploads the files, offering to retry failed ones. Returns undefined if the user gives up. */
  async function uploadAll(files: readonly File[]): Promise<FileEntry[] | undefined> {
    const sent = new Map<File, FileEntry>()
    for (;;) {
      const close = showLoading('正在上传中...')
      const waiting = files.filter((file) => !sent.has(file))
      await Promise.all(
        waiting.map((file) =>
          uploads.upload(
            file,
            // The server joins the names by commas.
            ({ url, fileName }) =>
              sent.set(file, {
                fileName: (fileName ?? file.name).replaceAll(',', '，'),
                fileUrl: url,
              }),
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

  /** Uploads files and saves them as a report. Returns true once it is stored. */
  async function report(
    { kind, files }: PickedReport,
    save: (report: { isHand: 'PZ' | 'WJ'; fileList: FileEntry[] }) => Promise<DataReply>,
  ): Promise<boolean> {
    const fileList = await uploadAll(files)
    if (!fileList) return false
    const isHand = kind === 'image' ? 'PZ' : 'WJ'
    const texts = { loading: '正在上传中...', done: '上传成功！' }
    // Files that are picked again get new addresses, and would make another report.
    while (!(await send(() => save({ isHand, fileList }), texts))) {
      const question = { text: '上传失败！是否重新上传？', confirmText: '重新上传' }
      // An open dialog says that the report may be stored, and to look first.
      if (isNoticeOpen() || !(await showDialog(question)).confirm) {
        void list.refresh()
        return false
      }
    }
    void refresh()
    return true
  }

  const open = (type: 'add' | 'view' | 'edit', row?: T) =>
    openPage(options.form, row?.id ? { type, id: row.id } : { type })

  return { list, remove, report, open }
}

/** Lets the user pick the files of a report. Undefined if there are none. */
export async function pickReport(kind: ReportKind): Promise<PickedReport | undefined> {
  const files = kind === 'image' ? await choosePictures(Infinity) : await chooseDocument()
  return files.length ? { kind, files } : undefined
}

const endings = ['.docx', '.xlsx', '.pdf', '.doc']

async function chooseDocument(): Promise<File[]> {
  if (!(await requestChooserPermissions(['storage']))) {
    showToast('选择文件失败，请检查是否授权！')
    return []
  }
  const files = await pickFiles({ accept: endings.join() })
  // Some pickers ignore `accept`.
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
