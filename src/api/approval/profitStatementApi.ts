import { callAssumed } from '@/api/assumedEndpoints'
import type { DataReply, ListReply, Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { ApprovalRecord } from './approvalRecord'

/** A row of one of the three tables; their columns name the fields. */
type TableRow = Record<string, number | string>

export type ProfitStatement = Served<
  {
    id: Id
    salesperson: string
    companyName: string
    applicationDate: string
    states: string
    childNode: Id
    approvalProcessRecordVos: ApprovalRecord[]
    profitDetails: TableRow[]
    recoveries: TableRow[]
    costDetails: TableRow[]
  },
  'id'
>

export const getProfitStatementList = (params: Params) =>
  callAssumed<ListReply<ProfitStatement>>('getProfitStatementList', params)

export const getProfitStatementInfo = (id: Id) =>
  callAssumed<DataReply<ProfitStatement>>('getProfitStatementInfo', { id })

export const postFlowApprover = (body: {
  id: Id
  states: 'TY' | 'BH'
  role: string
  remark: string
}) => callAssumed('profitStatementApprove', body)
