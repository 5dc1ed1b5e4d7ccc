import { computed } from 'vue'
import type { PagedList } from '@/composables/usePagedList'

/** Returns a source for `ListCount` that counts the loaded rows instead of all matching ones. */
export const loadedCount = ({ count, rows }: PagedList<unknown>) => ({
  count: computed(() => (count.value === '--' ? count.value : rows.value.length)),
})
