import { computed, ref } from 'vue'
import type { TransitApplication } from '@/api/waste/producerTransitApi'
import { postedPackages } from '@/components/common/waste/transit'
import type { PagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { modal } from '@/runtime/modal'
import { validateSummedWeights } from './numberRules'

export const applicationTabs = [
  { text: '待转运申请', value: 'DSQ,YTH' },
  { text: '转运记录', value: 'YSQ' },
]

/** Returns false and shows a toast when no transfer can be applied for with these packages. */
export function mayApply(packages: readonly TransitApplication[]): boolean {
  const error = packages.length ? validateSummedWeights(packages) : '请先选中数据！'
  if (error) modal.msgError(error)
  return !error
}

/** Selects packages of a list and opens the application popup. `showRecords` runs after its reply. */
export function useTransitApplying(list: PagedList<TransitApplication>, showRecords: () => void) {
  const selection = useSelection(list, { key: 'figureCode' })
  const isApplying = ref(false)

  function sureOut() {
    isApplying.value = mayApply(selection.selected.value)
  }

  function sendApply(isAccepted: boolean) {
    if (isAccepted) modal.msgSuccess('申请成功！')
    else modal.msgError('申请失败！')
    isApplying.value = false
    showRecords()
  }

  return {
    selection,
    dataList: computed(() => postedPackages(selection.inTickOrder.value)),
    optWeight: computed(() => selection.total('weight')),
    isApplying,
    sureOut,
    sendApply,
  }
}
