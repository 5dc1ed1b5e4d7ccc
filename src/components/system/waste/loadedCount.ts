import { computed } from 'vue'
import type { PagedList } from '@/composables/usePagedList'

/** For a `ListCount` that shows the number of loaded rows instead of the server's total. */
export const loadedCount = ({ rows, count }: PagedList<unknown>) => ({
  count: computed(() => (count.value === '--' ? count.value : rows.value.length)),
})
