import { computed, ref, shallowRef } from 'vue'
import type { TransitApplication } from '@/api/waste/producerTransitApi'
import { postedPackages } from '@/components/common/waste/transit'
import type { PagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { modal } from '@/runtime/modal'
import { sum } from '@/utils/decimal'
import { validateSummedWeights } from './numberRules'

export const applicationTabs = [
  { text: '待转运申请', value: 'DSQ,YTH' },
  { text: '转运记录', value: 'YSQ' },
]

/** Returns false and shows a toast when no transfer can be applied for with these packages. */
function mayApply(packages: readonly TransitApplication[]): boolean {
  const error = packages.length ? validateSummedWeights(packages) : '请先选中数据！'
  if (error) modal.msgError(error)
  return !error
}

/** Selects packages of a list and opens the application popup. `showRecords` runs after its reply. */
export function useTransitApplying(list: PagedList<TransitApplication>, showRecords: () => void) {
  const selection = useSelection(list, { key: 'figureCode' })
  const isApplying = ref(false)
  /** What the open popup applies for. A late reload may drop packages from the selection. */
  const applied = shallowRef<readonly TransitApplication[]>([])

  function sureOut() {
    applied.value = selection.inTickOrder.value
    isApplying.value = mayApply(applied.value)
  }

  function sendApply(isAccepted: boolean) {
    if (isAccepted) modal.msgSuccess('申请成功！')
    else modal.msgError('申请失败！')
    isApplying.value = false
    showRecords()
  }

  return {
    selection,
    dataList: computed(() => postedPackages(applied.value)),
    appliedWeight: computed(() => sum(applied.value.map((one) => one.weight))),
    optWeight: computed(() => selection.total('weight')),
    isApplying,
    sureOut,
    sendApply,
  }
}
