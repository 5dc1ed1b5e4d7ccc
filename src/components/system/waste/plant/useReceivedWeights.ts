import { reactive } from 'vue'
import { logUnexpected } from '@/api/failures'
import { isOk } from '@/api/request'
import type { ReceivedWeight, ToStoreRow } from '@/api/waste/plantReceiveApi'
import { getAutoWeight } from '@/api/waste/wasteCommonApi'
import { type Package, packageKey } from '@/components/system/waste/packageKey'
import { confirmWeight } from '@/components/system/waste/yardWeight'
import { textOf } from '@/utils/serverData'

/** Holds the received weights and remarks of batches until they are stored. */
export function useReceivedWeights() {
  const entries = reactive(new Map<string, ReceivedWeight>())
  /** The newest weighbridge request of each row. */
  const readings = new Map<string, unknown>()

  const entryOf = (row: ToStoreRow): ReceivedWeight =>
    entries.get(packageKey(row)) ?? { checkWeight: '', diffRemark: '' }

  function enter(row: ToStoreRow, change: Partial<ReceivedWeight>) {
    // A reading that is still on its way must not replace a weight typed since.
    if ('checkWeight' in change) readings.delete(packageKey(row))
    entries.set(packageKey(row), { ...entryOf(row), ...change })
  }

  async function weigh(row: ToStoreRow) {
    const request = getAutoWeight(textOf(row.carNumber))
    readings.set(packageKey(row), request)
    try {
      const reply = await request
      if (readings.get(packageKey(row)) !== request || (reply?.code && !isOk(reply))) return
      const checkWeight = await confirmWeight(reply?.oilcount)
      if (checkWeight) enter(row, { checkWeight })
    } catch (error) {
      logUnexpected(error)
    }
  }

  /** Drops readings that are still on their way to batches that are being stored. */
  const ignoreReadings = (rows: readonly Package[]) =>
    rows.forEach((row) => readings.delete(packageKey(row)))

  /** Forgets the entries of batches that were stored or removed. */
  function forget(rows: readonly Package[]) {
    ignoreReadings(rows)
    for (const row of rows) entries.delete(packageKey(row))
  }

  return { entryOf, enter, weigh, ignoreReadings, forget }
}
