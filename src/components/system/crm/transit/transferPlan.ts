import type {
  ClientStockBatch,
  TransferPlanApplication,
  TransitDetails,
  WorkerRequest,
} from '@/api/crm/salesmanTransitPlanApi'
import type { InfoLine } from '@/components/common/display/infoLines'
import { isMissing, textOf } from '@/utils/serverData'

export type PlanForm = Omit<TransferPlanApplication, 'wasteList' | 'planPicture'>

export interface PlanLine {
  batch?: ClientStockBatch
  direction: string
}

const required = [
  ['companyId', '企业名称'],
  ['contact', '联系人'],
  ['phone', '联系电话'],
  ['transitTime', '计划转移时间'],
] as const

/** Returns the message for the first missing entry, or "". */
export function validatePlan(form: PlanForm, lines: readonly PlanLine[]): string {
  const missing = required.find(([field]) => !textOf(form[field]).trim())
  if (missing) return `请先填写${missing[1]}!`
  if (!lines.length) return '请至少添加一条危废信息后提交'
  return lines.some(({ batch, direction }) => isMissing(batch?.receiptId) || !direction.trim())
    ? '危废信息中【危废名称】和【终端处置去向】不能为空'
    : ''
}

export const planBody = (form: PlanForm, lines: readonly PlanLine[], pictures: string[]) => ({
  ...Object.fromEntries(Object.entries(form).filter(([, value]) => !isMissing(value))),
  wasteList: lines.map(({ batch, direction }) => ({ ...batch, direction })),
  planPicture: pictures.join(','),
})

const requestFields = [
  ['applicationDepartment', '申请部门'],
  ['handler', '经办人'],
  ['reason', '用工事由'],
  ['workDate', '用工日期'],
  ['workType', '用工类型'],
  ['workerCount', '用工人数'],
  ['workDuration', '用工时长'],
  ['budget', '用工费用预算'],
  ['includeTax', '是否包含个人所得税'],
  ['remark', '备注'],
] as const

/** Returns the worker request that is bound to an order. The order's `id` and `remark` are its own. */
export function boundRequest({ approvalVo, ...order }: TransitDetails): WorkerRequest | undefined {
  if (!approvalVo || isMissing(approvalVo.id)) return undefined
  const repeated = requestFields
    .filter(([field]) => field !== 'remark' && !isMissing(order[field]))
    .map(([field]) => [field, order[field]])
  return { ...approvalVo, ...Object.fromEntries(repeated) }
}

export const requestLines = (request: WorkerRequest): InfoLine[] =>
  requestFields.map(([field, label]) => {
    if (field === 'includeTax') return { label, value: request[field] === 'Y' ? '是' : '否' }
    return { label, value: request[field], unit: field === 'budget' ? ' 元' : '' }
  })

/** Returns the confirmation body. A picked request's id and fields take the place of the order's. */
export const affirmBody = (
  order: TransitDetails,
  picked: WorkerRequest | undefined,
  affirmRemark: string,
) => ({
  ...order,
  ...(picked && {
    ...Object.fromEntries(requestFields.map(([field]) => [field, picked[field]])),
    id: picked.id,
    applicationDepartment: picked.applicationDepartment ?? '',
  }),
  affirmRemark,
})
