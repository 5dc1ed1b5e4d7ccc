import { decide, getData, getRows, type Params, post } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { ApprovalRecord } from './approvalRecord'

type Figure = number | string

/** Weights are in tonnes, unit prices and costs in yuan per tonne. */
export type OutApplyMain = Served<
  {
    id: Id
    applicantName: string
    applicationDate: string
    status: string
    outCode: string
    receiverName: string
    outDate: string
    /** "N" while the signed-in user still has to decide. */
    isAudit: string
    applyForm: {
      wasteName: string
      weight: Figure
      processingCost: Figure
      disposalAmount: Figure
      disposalUnitPrice: Figure
      profitPerTon: Figure
      /** The freight of the whole application; only the first row's counts. */
      transportCost: Figure
      grossProfit: Figure
      remark: string
    }[]
    tripartiteForm: {
      processingCompanyId: Id
      processingCompanyName: string
      wasteName: string
      weight: Figure
      processingCost: Figure
      /** Of these two, only the first row of each company counts. */
      transportCost: Figure
      totalCost: Figure
    }[]
    outDetails: {
      wasteName: string
      weight: Figure
      cfCompanyName: string
      earliestTransferDate: string
      wasteCode: string
      remark: string
    }[]
    approvalProcessRecords: ApprovalRecord[]
  },
  'id'
>

export type Approver = Served<{
  userId: Id
  nickName: string
  roleName: string
  roleKey: string
  /** The log-in name, which is the phone number. */
  userName: string
}>

interface OutDecision {
  id: Id
  status: 'TY' | 'BH'
  role: string
  remark: string
}

interface Reassignment {
  /** One id, or several joined by ",". */
  id: string
  role: string
  isTurn: 'Y'
  nextApplyRoleKey: Approver['roleKey']
  nextApplyUserId: Approver['userId']
  nextApplyName: Approver['nickName']
  nextApplyRoleName: Approver['roleName']
}

const root = '/biz/outApplyMain'

export const getAuditList = (params: Params) =>
  getRows<OutApplyMain>(`${root}/getAuditList`, params)

export const getOutApplyMainInfo = (id: Id) =>
  getData<OutApplyMain>(`${root}/${encodeURIComponent(id)}`)

export const outApplyMainAudit = (body: OutDecision | Reassignment) => decide(`${root}/audit`, body)

export const outApplyMainWithdraw = (body: object) => post(`${root}/withdraw`, body)

export const getUserList = (params: Params) => getRows<Approver>('/system/user/list2', params)
