import { type InvoiceApply, postInvoiceApply } from '@/api/approval/invoiceApplyApi'
import type { StatusStates } from '@/components/common/display/status'
import { appStore } from '@/store/user'

export const invoiceStates: StatusStates = {
  YCH: { text: '已撤回', tone: 'plain' },
  YBH: { text: '已驳回', tone: 'danger' },
  YQR: { text: '已完成', tone: 'theme' },
  '*': { text: '待审核', tone: 'warn' },
}

export const paymentStates: StatusStates = {
  Y: { text: '已收款', tone: 'theme' },
  '*': { text: '未收款', tone: 'warn' },
}

export const decideInvoices = (list: InvoiceApply[], isPass: boolean, remark: string) =>
  postInvoiceApply({ list, status: isPass ? 'YQR' : 'YBH', remark, staff: appStore.actingRole })

/** The current node follows from the history, whatever `childNode` the server sent. */
export const invoiceNode = (invoice: InvoiceApply) => (invoice.processRecordVoList?.length ?? 0) + 1

export interface Attachment {
  name: string
  url: string
  /** The name's extension, or the whole name when it has none. */
  type: string
}

const after = (separator: string, text: string) => text.slice(text.lastIndexOf(separator) + 1)

function entriesOf(text: string): (Partial<Record<'name' | 'url', unknown>> | null)[] {
  try {
    const parsed: unknown = JSON.parse(text)
    return Array.isArray(parsed) ? parsed : []
  } catch {
    return text.split(',').map((url) => ({ name: after('/', url), url }))
  }
}

/** Parses a JSON list or comma-joined URLs. Entries without a name or URL are skipped. */
export function attachmentsOf(attachment: unknown): Attachment[] {
  if (typeof attachment !== 'string' || !attachment.trim()) return []
  return entriesOf(attachment).flatMap((entry) => {
    const { name, url } = entry ?? {}
    if (typeof name !== 'string' || typeof url !== 'string' || !name || !url) return []
    return { name, url, type: after('.', after('/', name)) }
  })
}

export const canPreview = ({ type }: Attachment) => ['png', 'jpg', 'jpeg'].includes(type)
