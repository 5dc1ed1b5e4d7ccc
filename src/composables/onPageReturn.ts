import { inject, watch } from 'vue'
import { silently } from '@/api/request'
import { onPageHide, onPageShow, pageKey, topPage } from '@/runtime/pages'
import { useIsAppConnected } from '@/runtime/visibility'

/**
 * Runs `work` each time the page is shown again, but not the first time. A return to the app counts,
 * and so does the end of a break in the line.
 */
export function onPageReturn(work: () => unknown): void {
  const page = inject(pageKey, undefined)
  let wasHidden = false
  onPageHide(() => (wasHidden = true))
  onPageShow(() => {
    if (wasHidden) void work()
  })
  watch(useIsAppConnected(), (isConnected) => {
    if (isConnected && page === topPage.value) void silently(work)
  })
}
