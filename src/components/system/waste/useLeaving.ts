import { computed, reactive } from 'vue'
import type { DeliveryOrder } from '@/api/waste/deliveryOrderApi'
import { isOnSelectedCard, useFields } from '@/composables/useFields'
import type { PagedList } from '@/composables/usePagedList'
import { showToast } from '@/runtime/notices'
import { sum } from '@/utils/decimal'
import { type LeavingEntry, leavingRow, validateLeaving } from './deliveryWeight'
import { type Package, packageKey } from './packageKey'

/** Holds the out weights, remarks and ticks of packages until they are sent. */
export function useLeaving(list: PagedList<DeliveryOrder>) {
  const fields = useFields({ needs: isOnSelectedCard })

  const entries = reactive(new Map<string, LeavingEntry>())
  const entryOf = (row: DeliveryOrder): LeavingEntry =>
    entries.get(packageKey(row)) ?? { checkWeight: '', remark: row.remark ?? '' }
  const enter = (row: DeliveryOrder, entry: LeavingEntry) => entries.set(packageKey(row), entry)

  /** Keeps the tick of a package that a scan or a search hides for a while, as its weight stays too. */
  const ticked = reactive(new Set<string>())
  const isSelected = (row: Package) => ticked.has(packageKey(row))
  const selected = computed(() =>
    [...ticked].flatMap((key) => list.rows.value.find((row) => packageKey(row) === key) ?? []),
  )

  /** The selected rows as they are posted. */
  const leaving = computed(() => selected.value.map((row) => leavingRow(row, entryOf(row))))
  const total = computed(() => {
    const typed = selected.value.map((row) => entryOf(row).checkWeight)
    return fields.ifValid(sum(leaving.value.map((row) => row.checkWeight)), typed)
  })

  function tick(row: DeliveryOrder) {
    if (ticked.delete(packageKey(row))) return
    if (entryOf(row).checkWeight) ticked.add(packageKey(row))
    else showToast('请填写出库重量！')
  }

  /** Returns false and shows a toast when the selection cannot be sent. */
  const check = () => fields.check(() => validateLeaving(leaving.value))

  /** Forgets the entries and ticks of packages that were sent or removed. */
  const forget = (rows: readonly Package[]) =>
    rows.map(packageKey).forEach((key) => {
      entries.delete(key)
      ticked.delete(key)
    })

  return { leaving, total, isSelected, entryOf, enter, tick, check, forget }
}
