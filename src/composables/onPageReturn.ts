import { onPageHide, onPageShow } from '@/runtime/pages'

/** Runs `work` each time the page is shown again, but not the first time. */
export function onPageReturn(work: () => unknown): void {
  let wasHidden = false
  onPageHide(() => (wasHidden = true))
  onPageShow(() => {
    if (wasHidden) void work()
  })
}
