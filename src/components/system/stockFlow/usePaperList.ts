import { computed, watch } from 'vue'
import {
  type ApprovalListSettings,
  useApprovalList,
} from '@/components/common/decision/useApprovalList'
import { dictStates } from '@/components/common/display/status'
import { useDicts } from '@/composables/useDicts'
import { isRechecking, onRefresh } from '@/runtime/refreshPages'

/** The office's approval list of weigh tickets, settlements or warehouse orders. */
export function usePaperList<T extends { poundId: string }>(settings: ApprovalListSettings<T>) {
  const { dicts } = useDicts('rk_js_status')
  const approvals = useApprovalList<T>({ rowKey: 'poundId', tabs: ['DCL', 'YQR'], ...settings })

  // Another tab, search or filter drops the ticks, so that no hidden row is decided.
  const { list, selection } = approvals
  watch(list.state, (state) => state === 'first' && selection.clear(), { flush: 'sync' })
  onRefresh(() => isRechecking() || selection.clear())

  return {
    approvals,
    states: computed(() => dictStates(dicts.rk_js_status, { YQR: 'theme', YBH: 'danger' })),
  }
}
