import { create, decide, getData, getRows, type Params, put } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { ApprovalRecord } from './approvalRecord'

export interface WorkerRequestFields {
  id: Id
  applicationDepartment: string
  handler: string
  reason: string
  workDate: string
  workType: string
  workerCount: number | string
  workDuration: string
  /** In yuan. */
  budget: number | string
  /** "Y" when the budget includes personal income tax. */
  includeTax: string
  remark: string
}

/** A request for temporary workers. A new one has no `id`. */
export type TemporaryWorkerApproval = Served<
  WorkerRequestFields & {
    salesmanName: string
    /** Code of the dictionary "out_initiate_state". */
    states: string
    childNode: Id
    createTime: string
    approvalProcessRecordList: ApprovalRecord[]
  }
>

const root = '/biz/temporaryWorkerApproval'

export const getTemporaryWorkList = (params: Params) =>
  getRows<TemporaryWorkerApproval>(`${root}/list`, params)

export const getTemporaryWorkInfo = (id: Id) =>
  getData<TemporaryWorkerApproval>(`${root}/${encodeURIComponent(id)}`)

export const temporaryWorkApprove = (body: {
  id: Id
  states: 'TY' | 'BH'
  role: string
  remark: string
}) => decide(`${root}/approve`, body)

export const temporaryWorkerApproval = (request: TemporaryWorkerApproval) => create(root, request)

/** Resubmits a rejected request. */
export const temporaryWorkerApprovalEdit = (request: TemporaryWorkerApproval) => put(root, request)
