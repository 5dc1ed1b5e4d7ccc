import { onPageHide, onPageShow } from '@/runtime/pages'

/** Each time the page comes on top again: what was done on another page counts from then on. */
export function onPageReturn(work: () => unknown): void {
  let wasHidden = false
  onPageHide(() => (wasHidden = true))
  onPageShow(() => {
    if (wasHidden) void work()
  })
}
