import { computed } from 'vue'
import {
  useApprovalList,
  type ApprovalListSettings,
} from '@/components/common/decision/useApprovalList'
import { dictStates } from '@/components/common/display/status'
import { useDicts } from '@/composables/useDicts'

/** The office's approval list of weigh tickets, settlements or warehouse orders. */
export function usePaperList<T extends { poundId: string }>(settings: ApprovalListSettings<T>) {
  const { dicts } = useDicts('rk_js_status')
  return {
    approvals: useApprovalList<T>({ rowKey: 'poundId', tabs: ['DCL', 'YQR'], ...settings }),
    states: computed(() => dictStates(dicts.rk_js_status, { YQR: 'theme', YBH: 'danger' })),
  }
}
