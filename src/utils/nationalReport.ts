import type { CreatedOrder } from '@/api/socialSourceRegisterApi'
import { showToast } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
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
