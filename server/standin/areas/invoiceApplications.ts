/*
 * Serves invoice applications and their approval. An ApprovalChain configured here turns the
 * progress of a decision into the status stored on the invoice, and the routes hand it rows from
 * the invoices table for the tabs, the details and the decisions. The same chain seeds the table,
 * one invoice for each entry of stages, so the samples include open, rejected and withdrawn
 * applications.
 */
import { approvers } from '../../../src/utils/roles'
import type { Api } from '../core/api'
import { actorOf, ApprovalChain, confirmCodes, type SeedOptions } from '../core/approvalChain'
import { filter, numericId, page, refuse, type Row, table, when } from '../core/engine'
import { downloadStored, seedFile } from '../core/files'
import { accountOf, companies } from '../records/accounts'
import { clients } from '../records/clients'

interface Invoice extends Row {
  createName: string
  deptName: string
  createTime: string
  purchaseHead: string
  billType: number
  invoiceAmount: string
  isFinishPayment: string
  attachment: string | null
  /**
   * The seed builds its invoices without status or history; the chain supplies both.
   */
  status?: string
  processRecordVoList?: object[]
}

const statuses = { open: 'SPZ', passed: 'YQR', rejected: 'YBH', withdrawn: 'YCH' }

const chain = new ApprovalChain<Invoice>({
  chain: approvers.invoice,
  codes: confirmCodes,
  historyKey: 'processRecordVoList',
  // A step of 0 gives WTS whatever the outcome. From step 1 on the outcome picks the code, so open
  // at step 2 becomes SPZ.
  fields: ({ outcome, step }) => ({ status: step ? statuses[outcome] : 'WTS' }),
  allowsEarly: true,
  // The details page counts the history rows to find the current step.
  recordsSkipped: true,
  message: () => ({ type: 'KPSQ', name: '开票申请' }),
})

/**
 * The position counts as well as the options: entry n is dated n + 1 days ago and uses client row
 * n, so a further entry needs a further client.
 */
const stages: SeedOptions[] = [
  { notifies: true },
  {},
  {},
  { passes: 1, notifies: true },
  { passes: 2, notifies: true },
  { passes: Infinity },
  { passes: 1, end: 'rejected' },
  { end: 'withdrawn' },
]

const invoices = table<Invoice>(() => {
  const applicant = accountOf('13800000006')!
  const files = [seedFile('付款回单.png'), seedFile('对账单#12&附页.pdf', ['双方核对无误。'])]
  // An attachment comes in three shapes: a JSON list of names and addresses, bare addresses joined
  // by commas, or null. Whatever reads it has to tell them apart.
  const attachments = [
    JSON.stringify(files.map(({ fileName, url }) => ({ name: fileName, url }))),
    files.map(({ url }) => url).join(','),
    null,
  ]
  return stages.map((options, at) => {
    const daysAgo = 1 + at
    // Since 5 and 8 share no factor, the eight rows use each multiple from 0 to 7 once, in mixed
    // order: row 0 gives 12800.50, row 1 gives 31050.50 and row 3 gives 38350.50.
    const invoice = {
      id: numericId(),
      createName: applicant.nickName,
      deptName: '市场部',
      createTime: when(-daysAgo),
      purchaseHead: clients.rows[at]!.clientName,
      billType: 1 + (at % 2),
      invoiceAmount: (12800.5 + ((at * 5) % 8) * 3650).toFixed(2),
      isFinishPayment: at % 3 ? 'N' : 'Y',
      attachment: attachments[at % 3] ?? null,
    }
    return chain.seed(invoice, applicant, { ...options, daysAgo })
  })
})

/** Invoice applications, which salespeople make on the desktop. */
export default function invoiceApplicationArea(api: Api): void {
  const root = '/biz/invoiceApply'
  api.get(`${root}/list`, ({ query, user }) => {
    // The chain picks the tab's rows by status and by the role the user acts in; the name filter
    // and paging then work on that selection.
    const rows = chain.tab(invoices.rows, query['status'], actorOf(user, query['role']))
    return page(filter(rows, query, { purchaseHead: 'has' }), query)
  })
  api.get(`${root}/:id`, ({ params, user }) => chain.read(invoices.get(params['id']), user))
  api.post(`${root}/approve`, ({ body, user }) => {
    const { list, staff, status, remark } = body
    chain.decideAll(invoices.rows, list, actorOf(user, staff), status, remark)
  })
  api.get(`${root}/ossDownloadSimple`, ({ query, user }) => {
    // The company check comes before the file is looked up, so users outside the platform company
    // are refused whatever address they send.
    if (user.company.companyId !== companies.platform.companyId) refuse('无权查看该数据！')
    return downloadStored(query['fileUrl'])
  })
}
