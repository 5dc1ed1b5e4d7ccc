import { computed } from 'vue'
import { getAllWasteList } from '@/api/waste/wasteCommonApi'
import { useDicts } from '@/composables/useDicts'
import { useOptions } from '@/composables/useSideRequest'
import { textOf } from '@/utils/serverData'

/** The report types and the waste catalogue, as picker options. */
export function useReportOptions() {
  const { dicts } = useDicts('inspect_report_type')
  const { options: wastes } = useOptions(getAllWasteList, (waste) => ({
    ...waste,
    text: textOf(waste.name),
    value: textOf(waste.id),
  }))
  return { types: computed(() => dicts.inspect_report_type), wastes }
}
