import { computed } from 'vue'
import { getAllWasteList } from '@/api/wasteCommonApi'
import { usePrefetched } from '@/composables/usePrefetched'
import { useDicts } from '@/composables/useDicts'

/** What a lab report is chosen from. */
export function useReportOptions() {
  const { dicts, hasFailed, ensure } = useDicts('inspect_report_type')
  const catalogue = usePrefetched(async () => {
    const { code, rows = [] } = await getAllWasteList()
    return { code, data: rows.map((waste) => ({ ...waste, text: waste.name, value: waste.id })) }
  })

  /** For what did not come when the page opened. */
  function askAgain() {
    if (hasFailed.value) void ensure()
    void catalogue.isKnown()
  }

  return {
    types: computed(() => dicts.inspect_report_type),
    wastes: computed(() => catalogue.value.value ?? []),
    askAgain,
  }
}
