import type { StatusStates } from '@/components/common/display/status'
import type { Served } from '@/utils/serverData'

/** A weigh ticket's states as the driver sees them. An unpushed or withdrawn one has no tag. */
export const ticketStates: StatusStates = {
  DQR: { text: '待确认', tone: 'warn' },
  YQR: { text: '已确认', tone: 'theme' },
  YBH: { text: '已驳回', tone: 'danger' },
}

/** A settlement waits for the driver at "WTS", and for the office at "DQR". */
export const settlementStates: StatusStates = {
  ...ticketStates,
  WTS: { text: '待确认', tone: 'warn' },
  DQR: { text: '待确认', tone: 'info' },
}

type Decided = Served<{ status: string; ackTime: string; rejectTime: string; remark: string }>

/** When a document was confirmed, or when and why it was rejected. */
export const decisionLines = ({ status, ackTime, rejectTime, remark }: Decided) => [
  status === 'YQR' && { label: '确认时间', value: ackTime },
  status === 'YBH' && { label: '驳回时间', value: rejectTime },
  status === 'YBH' && { label: '审批意见', value: remark },
]

/** A driver who is also the supplier signs once; otherwise the supplier signs too. */
export const signatureHint = (paper: Served<{ supplierName: string; userName: string }>) =>
  `请在本页面签司机${paper.supplierName === paper.userName ? '' : '和供应商'}的姓名`
