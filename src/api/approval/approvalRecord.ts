import type { Id } from '@/utils/serverData'

/** A row of an approval's history. */
export interface ApprovalRecord {
  createName: string
  /** The decision or state of that step. */
  childStatus: string
  remark: string
  createTime: string
}

/** The fields that commission tables and transport-cost settlements share. */
export interface MonthlyCost {
  id: Id
  /** The name in the heading of the details page. */
  title: string
  createTime: string
  /** For the list: "CH" withdrawn, "BH" rejected, "YWC" completed. */
  states: string
  /** For the stamp: "YWC" passed, "YBH" rejected. */
  status: string
  childNode: Id
  approvalProcessRecordVos: ApprovalRecord[]
}

export interface MonthlyCostDecision {
  list: { id: Id }[]
  states: 'TY' | 'BH'
  remark: string
  role: string
}
