import { reactive, watch } from 'vue'
import { logUnexpected } from '@/api/failures'
import type { ReceivedWeight, ToStoreRow } from '@/api/plantReceiveApi'
import { isOk } from '@/api/request'
import { getAutoWeight } from '@/api/wasteCommonApi'
import { confirmWeight } from '@/components/system/waste/yardWeight'
import type { PagedList } from '@/composables/usePagedList'
import { textOf } from '@/utils/serverData'

/** Holds the received weight and remark of each listed batch until the list restarts. */
export function useReceivedWeights({ rows }: Pick<PagedList<unknown>, 'rows'>) {
  const entries = reactive(new Map<string, ReceivedWeight>())
  /** The newest weighbridge request of each row. */
  const readings = new Map<string, unknown>()

  watch(
    rows,
    (now) => {
      if (now.length) return
      entries.clear()
      readings.clear()
    },
    { flush: 'sync' },
  )

  const entryOf = ({ id }: ToStoreRow): ReceivedWeight =>
    entries.get(id) ?? { checkWeight: '', diffRemark: '' }

  function enter(row: ToStoreRow, change: Partial<ReceivedWeight>) {
    // A reading that is still on its way must not replace a weight typed since.
    if ('checkWeight' in change) readings.delete(row.id)
    entries.set(row.id, { ...entryOf(row), ...change })
  }

  async function weigh(row: ToStoreRow) {
    const request = getAutoWeight(textOf(row.carNumber))
    readings.set(row.id, request)
    try {
      const reply = await request
      if (readings.get(row.id) !== request || (reply?.code && !isOk(reply))) return
      const checkWeight = await confirmWeight(reply?.oilcount)
      if (checkWeight) enter(row, { checkWeight })
    } catch (error) {
      logUnexpected(error)
    }
  }

  return { entryOf, enter, weigh }
}
