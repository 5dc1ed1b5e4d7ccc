/*
 * Keeps the requests for temporary workers and configures the approval chain they pass through.
 * The chain reports an outcome and a step, and the fields callback translates these into the
 * columns of the row. The seeds are put through the same chain, so their state and history match
 * what it would write.
 */
import { approvers } from '../../../src/utils/roles'
import { ApprovalChain, type SeedOptions } from '../core/approvalChain'
import { numericId, type Row, table, today, when } from '../core/engine'
import { type Account, accountOf } from './accounts'

/** A request for temporary workers. Its ids never collide with those of transit orders. */
export interface WorkerRequest extends Row {
  applicationDepartment: string
  handler: string
  salesmanName: string
  reason: string
  workDate: string
  workType: string
  workerCount: string
  workDuration: string
  budget: string
  includeTax: string
  remark: string
  createTime: string
  states?: string
  /** The step that is due; 1 after a rejection, and past the last one at the end. */
  childNode?: number
  approvalProcessRecordList?: object[]
}

/**
 * Translates the chain's outcomes into the codes stored in the row.
 */
const states = { open: 'SPZ', passed: 'YWC', rejected: 'BH', withdrawn: 'CH' }

/**
 * The type is written out because the initializer mentions workerChain itself, which TypeScript
 * cannot infer. The mention sits in a callback, so the constant is assigned by the time it is
 * read.
 */
export const workerChain: ApprovalChain<WorkerRequest> = new ApprovalChain<WorkerRequest>({
  chain: approvers.temporaryWorkers,
  historyKey: 'approvalProcessRecordList',
  // A rejection puts childNode back to 1, whichever step it happened at.
  fields: ({ outcome, node }) => ({
    states: states[outcome],
    childNode: outcome === 'rejected' ? 1 : node,
  }),
  // A rejected request is pending for its applicant as well, not only for approvers.
  alsoPending: (row, { user }, { outcome }) =>
    outcome === 'rejected' && workerChain.isApplicant(row, user),
  message: () => ({ type: 'lsg', name: '临时工用工申请' }),
})

export const applicantFields = ({ nickName }: Account) => ({
  applicationDepartment: '市场部',
  handler: nickName,
  salesmanName: nickName,
})

/**
 * The last element says how far the request has got; Infinity passes every step.
 */
type Seed = [reason: string, count: string, duration: string, budget: string, stage: SeedOptions]

const seeds: Seed[] = [
  ['宏达精密废桶装车', '3', '4小时', '600', { passes: Infinity }],
  ['华晨电子废酸液分装', '2', '1天', '800', { passes: Infinity }],
  ['科达仪器厂贮存间清理', '2', '6小时', '500', { notifies: true }],
  ['宏图印刷废油墨桶打包', '4', '1天', '1200', { passes: 1, notifies: true }],
  ['星辰涂料漆渣装袋', '3', '2天', '1800', { passes: 2, notifies: true }],
  ['博睿生物实验室废液搬运', '2', '3小时', '360', { passes: 3, notifies: true }],
  ['金鼎电镀污泥装车', '6', '1天', '3000', { passes: 1, end: 'rejected' }],
]

export const workerRequests = table<WorkerRequest>(() => {
  const salesman = accountOf('13800000006')!
  return seeds.map(([reason, workerCount, workDuration, budget, stage], at) => {
    // Ids count up from 7000901 in the order of the seeds.
    const row = {
      id: String(7_000_901 + at),
      ...applicantFields(salesman),
      reason,
      workDate: today(3 + at),
      workType: '装卸',
      workerCount,
      workDuration,
      budget,
      includeTax: at % 2 ? 'Y' : 'N',
      remark: at ? '' : '需自带防护手套',
      createTime: when(-2 - at),
    }
    // daysAgo repeats the offset of createTime, so the approval history starts on the day of the
    // request.
    return workerChain.seed(row, salesman, { ...stage, daysAgo: 2 + at })
  })
}, numericId)

/**
 * Filters by the chain's own reading of the row, not by the stored code.
 */
export const approvedWorkerRequests = () =>
  workerRequests.rows.filter((row) => workerChain.position(row).outcome === 'passed')
