import type { CreatedOrder } from '@/api/socialSourceRegisterApi'
import { showToast } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import { decodeQuery } from '@/runtime/query'
import { setStored } from '@/runtime/storage'

/** The steps that the national system is told of: new manifest, transport start, transport end. */
export type ReportStep = 'LDADDQR' | 'LDYSKSQR' | 'LDYSJSQR'

/** Opens a page of the national system in which the driver reports a step of his order. */
export function openReport(
  step: ReportStep,
  report: Pick<CreatedOrder, 'generationId' | 'redirectAppUrl'> & { orderId?: string },
): boolean {
  if (!report.redirectAppUrl) {
    showToast('获取报送页面链接失败，请稍后再试！')
    return false
  }
  setStored('generationId', report.generationId)
  setStored('orderId', report.orderId)
  setStored('pageType', step)
  return openPage('/pages/common/webview/index', { url: report.redirectAppUrl })
}

const titles: Record<string, string> = {
  '': '新增联单上报',
  LDADDQR: '新增联单上报',
  LDYSKSQR: '联单运输开始上报',
  LDYSJSQR: '联单运输结束上报',
}

export const reportTitle = (step: string) => titles[step] ?? ''

/** The request of the national pages that saves a manifest. */
export const savePath = (env: string) =>
  env === 'dev' || env === 'test'
    ? '/gfvedio/commonBill/saveDetail'
    : '/transServer/commonBill/saveDetail'

export interface BridgeMessage {
  type?: string
  apiUrl?: string
  matchedPath?: string
  status?: number
  data?: string
  error?: string
}

/** What the reporting script says with a callback address; nothing when it cannot be read. */
export function readMessage(address: string): BridgeMessage | undefined {
  const data = decodeQuery(address.slice(address.indexOf('?') + 1))['data']
  return parseRecord(data)
}

/** The answer to a save: only one of a good status counts as saved. */
export function savedManifest(message: BridgeMessage): { countryPlanNo?: string } | undefined {
  const isGood = Math.floor((message.status ?? 200) / 100) === 2
  return isGood ? parseRecord(message.data) : {}
}

function parseRecord<T extends object>(text: string | undefined): T | undefined {
  try {
    const value: unknown = JSON.parse(text ?? '')
    return value && typeof value === 'object' ? (value as T) : undefined
  } catch {
    return undefined
  }
}
