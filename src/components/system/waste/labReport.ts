import { showDialog } from '@/runtime/notices'
import { openPage } from '@/runtime/pages'
import type { ReportedBatch } from './registeredWaste'

/** Asks whether the lab report of a batch is ready, and opens the report page if so. */
export async function offerLabReport(batch: ReportedBatch): Promise<void> {
  const { id, code, wasteId, weight, wasteName } = batch
  const { confirm } = await showDialog({ title: '提示', text: '是否完成化验单？' })
  if (!confirm) return
  const query = { id, code, wasteId, weight, wasteName }
  openPage('/pages/system/common/work/detectionManagement/detectionReport/index', query)
}
