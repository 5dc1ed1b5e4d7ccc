import type { CreatedOrder } from '@/api/socialSources/socialSourceRegisterApi'
import { appConfig } from '@/appConfig'
import { showDialog } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import { decodeQuery } from '@/runtime/query'
import { setStored } from '@/runtime/storage'
import { webAddress } from '@/runtime/webView'

/** The steps reported to the national system: new manifest, transport start, transport end. */
export type ReportStep = 'LDADDQR' | 'LDYSKSQR' | 'LDYSJSQR'

/** Opens the national page in which the driver reports a step of an order. */
export function openReport(
  step: ReportStep,
  report: Pick<CreatedOrder, 'generationId' | 'redirectAppUrl'> & { orderId?: string },
): void {
  if (!report.redirectAppUrl) {
    // The form is empty by now, and without the first sentence the driver would fill it in again.
    const text = '订单已提交，请勿重复提交！获取报送页面链接失败，请稍后再试！'
    return void showDialog({ title: '系统提示', text, showCancel: false })
  }
  setStored('generationId', report.generationId)
  setStored('orderId', report.orderId)
  setStored('pageType', step)
  openPage('/pages/common/webview/index', { url: report.redirectAppUrl })
}

const titles: Record<string, string> = {
  '': '新增联单上报',
  LDADDQR: '新增联单上报',
  LDYSKSQR: '联单运输开始上报',
  LDYSJSQR: '联单运输结束上报',
}

export const reportTitle = (step: string) => titles[step] ?? ''

/** Returns the relay's address for a national page, and nothing for a page of any other origin. */
export function relayAddress(address: string | undefined): string | undefined {
  const checked = webAddress(address)
  const url = checked ? new URL(checked) : undefined
  if (url?.origin !== appConfig.nationalOrigin) return undefined
  return appConfig.relayOrigin + url.pathname + url.search + url.hash
}

export interface BridgeMessage {
  type?: string
  apiUrl?: string
  matchedPath?: string
  status?: number
  data?: string
  error?: string
}

/** Parses the message in a callback address. Returns nothing when it is malformed. */
export function readMessage(address: string): BridgeMessage | undefined {
  const data = decodeQuery(address.slice(address.indexOf('?') + 1))['data']
  return parseRecord(data)
}

/** Parses the response to a save. Only a 2xx status counts as saved. */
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
