import { computed, reactive, watch } from 'vue'
import type { DeliveryOrder } from '@/api/deliveryOrderApi'
import { isOnSelectedCard, useFields } from '@/composables/useFields'
import type { PagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { showToast } from '@/runtime/notices'
import { sum } from '@/utils/decimal'
import { type LeavingEntry, leavingRow, validateLeaving } from './deliveryWeight'

/** Holds the out weights, remarks and ticks of a list of packages until the list restarts. */
export function useLeaving(list: PagedList<DeliveryOrder>) {
  const { inTickOrder, isSelected, toggle } = useSelection(list)
  const fields = useFields({ needs: isOnSelectedCard })

  /** The user's entries, by package id. */
  const entries = reactive(new Map<string, LeavingEntry>())
  watch(list.rows, (rows) => !rows.length && entries.clear(), { flush: 'sync' })
  const entryOf = ({ id, remark }: DeliveryOrder): LeavingEntry =>
    entries.get(id) ?? { checkWeight: '', remark: remark ?? '' }

  /** The selected rows as they are posted. */
  const leaving = computed(() => inTickOrder.value.map((row) => leavingRow(row, entryOf(row))))
  const total = computed(() => sum(leaving.value.map((row) => row.checkWeight)))

  function tick(row: DeliveryOrder) {
    if (entryOf(row).checkWeight || isSelected(row)) toggle(row)
    else showToast('请填写出库重量！')
  }

  /** Returns false and shows a toast when the selection cannot be sent. */
  const check = () => fields.check(() => validateLeaving(leaving.value))

  return { leaving, total, isSelected, entries, entryOf, tick, check }
}
