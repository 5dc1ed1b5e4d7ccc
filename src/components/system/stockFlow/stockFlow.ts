import type { Tone } from '@/components/common/display/status'

/** How the state of a weigh ticket or settlement reads to the driver; others have no words. */
const driverStates: Record<string, { text: string; tone: Tone }> = {
  WTS: { text: '待确认', tone: 'warn' },
  DQR: { text: '待确认', tone: 'warn' },
  YQR: { text: '已确认', tone: 'theme' },
  YBH: { text: '已驳回', tone: 'danger' },
}

export const driverState = (status: string | undefined) => driverStates[status ?? '']

/** Whoever delivers on his own account signs once; otherwise the supplier signs too. */
export const signatureHint = (paper: { supplierName: string; userName: string }) =>
  `请在本页面签司机${paper.supplierName === paper.userName ? '' : '和供应商'}的姓名`
