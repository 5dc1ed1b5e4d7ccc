import { numericId, table, today, when, type Row } from '../core/engine'

/** A request for temporary workers. Its ids never collide with those of transit orders. */
export interface WorkerRequest extends Row {
  applicationDepartment: string
  handler: string
  reason: string
  workDate: string
  workType: string
  workerCount: string
  workDuration: string
  budget: string
  includeTax: string
  remark: string
  createTime: string
  /** The step that is due; 6 once the last approver has agreed. */
  childNode: number
}

export const workerRequests = table<WorkerRequest>(
  () =>
    [
      ['宏达精密废桶装车', '3', '4小时', '600', '需自带防护手套'],
      ['华晨电子废酸液分装', '2', '1天', '800', ''],
    ].map(([reason = '', workerCount = '', workDuration = '', budget = '', remark = ''], at) => ({
      id: numericId(),
      applicationDepartment: '市场部',
      handler: '孙晓明',
      reason,
      workDate: today(3 + at),
      workType: '装卸',
      workerCount,
      workDuration,
      budget,
      includeTax: at ? 'Y' : 'N',
      remark,
      createTime: when(-2 - at),
      childNode: 6,
    })),
  numericId,
)

export const approvedWorkerRequests = () => workerRequests.rows.filter((row) => row.childNode === 6)
