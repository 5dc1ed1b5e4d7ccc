import { silently } from '@/api/request'
import { currentRoute, onPullDown } from '@/runtime/pages'
import { useTimers } from '@/runtime/timers'
import { onPageReturn } from '@/composables/onPageReturn'

/**
 * Keeps a dashboard fresh: loads it now, every ten seconds while the home is on top, at each return
 * to it and when it is pulled down. On a slow line a load is not overtaken by the next one.
 */
export function useFreshHome(load: () => Promise<unknown>): void {
  let running: Promise<unknown> | undefined
  const refresh = () => (running ??= load().finally(() => (running = undefined)))

  useTimers().every(10_000, () => {
    if (currentRoute() === 'pages/index') void silently(refresh)
  })
  onPageReturn(refresh)
  onPullDown(refresh)
  void refresh()
}
