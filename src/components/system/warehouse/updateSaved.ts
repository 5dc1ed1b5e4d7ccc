import { getOutBatchList } from '@/api/warehouse/outApplyApi'
import { send } from '@/composables/send'
import { textOf } from '@/utils/serverData'
import { packagesOf, saveCategory, savedCategories } from './outbound'

/**
 * Brings the saved categories of a plan up to date with what colleagues have scanned on their phones.
 * Returns false when a request failed.
 */
export async function updateSaved(planId: string): Promise<boolean> {
  for (const saved of savedCategories(planId)) {
    const place = { wasteCode: textOf(saved.wasteCode), outApplyDetailId: textOf(saved.id) }
    const request = () => getOutBatchList({ id: planId, ...place })
    const reply = await send(request, { loading: '加载中,请稍后...' })
    if (!reply) return false
    if (reply.data) saveCategory(saved, packagesOf(reply.data, saved))
  }
  return true
}
