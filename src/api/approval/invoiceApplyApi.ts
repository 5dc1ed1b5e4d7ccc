import { decide, getData, getRows, type Params, withQuery } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { ApprovalRecord } from './approvalRecord'

export type InvoiceApply = Served<
  {
    id: Id
    createName: string
    deptName: string
    createTime: string
    /** The buyer's invoice title. */
    purchaseHead: string
    /** A code of the dictionary "invoice_type". */
    billType: Id
    invoiceAmount: number | string
    /** "Y" when the money has been received. */
    isFinishPayment: string
    /** "YQR" completed, "YBH" rejected, "YCH" withdrawn. */
    status: string
    /** A JSON list of `{ name, url }`, or URLs joined by ",". */
    attachment: string
    processRecordVoList: ApprovalRecord[]
    childNode: Id
    /** Set on the rows of a batch decision. */
    isCheck: boolean
  },
  'id'
>

interface InvoiceDecision {
  /** Whole records. */
  list: InvoiceApply[]
  status: 'YQR' | 'YBH'
  remark: string
  staff: string
}

const root = '/biz/invoiceApply'

export const getInvoiceApplyList = (params: Params) => getRows<InvoiceApply>(`${root}/list`, params)

export const getInvoiceApplyDetails = ({ id }: { id: Id }) =>
  getData<InvoiceApply>(`${root}/${encodeURIComponent(id)}`)

export const postInvoiceApply = (body: InvoiceDecision) => decide(`${root}/approve`, body)

export const invoiceAttachmentPath = (fileUrl: string) =>
  withQuery(`${root}/ossDownloadSimple`, { fileUrl })
