import { computed, reactive } from 'vue'
import type { DeliveryOrder } from '@/api/waste/deliveryOrderApi'
import { isOnSelectedCard, useFields } from '@/composables/useFields'
import type { PagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { showToast } from '@/runtime/notices'
import { sum } from '@/utils/decimal'
import { type LeavingEntry, leavingRow, validateLeaving } from './deliveryWeight'
import { type Package, packageKey } from './packageKey'

/** Holds the out weights and remarks of packages until they are sent, and the ticks of their list. */
export function useLeaving(list: PagedList<DeliveryOrder>) {
  const { inTickOrder, isSelected, toggle } = useSelection(list)
  const fields = useFields({ needs: isOnSelectedCard })

  const entries = reactive(new Map<string, LeavingEntry>())
  const entryOf = (row: DeliveryOrder): LeavingEntry =>
    entries.get(packageKey(row)) ?? { checkWeight: '', remark: row.remark ?? '' }
  const enter = (row: DeliveryOrder, entry: LeavingEntry) => entries.set(packageKey(row), entry)

  /** The selected rows as they are posted. */
  const leaving = computed(() => inTickOrder.value.map((row) => leavingRow(row, entryOf(row))))
  const total = computed(() => {
    const typed = inTickOrder.value.map((row) => entryOf(row).checkWeight)
    return fields.ifValid(sum(leaving.value.map((row) => row.checkWeight)), typed)
  })

  function tick(row: DeliveryOrder) {
    if (entryOf(row).checkWeight || isSelected(row)) toggle(row)
    else showToast('请填写出库重量！')
  }

  /** Returns false and shows a toast when the selection cannot be sent. */
  const check = () => fields.check(() => validateLeaving(leaving.value))

  /** Forgets the entries of packages that were sent or removed. */
  const forget = (rows: readonly Package[]) =>
    rows.forEach((row) => entries.delete(packageKey(row)))

  return { leaving, total, isSelected, entryOf, enter, tick, check, forget }
}
