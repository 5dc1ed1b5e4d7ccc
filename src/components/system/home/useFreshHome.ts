import { silently } from '@/api/request'
import { onPageReturn } from '@/composables/onPageReturn'
import { currentRoute, onPullDown } from '@/runtime/pages'
import { useTimers } from '@/runtime/timers'

/**
 * Reloads a dashboard every ten seconds while the home is on top, on each return to it and on a
 * pull-down. A reload is skipped while the previous one is still running.
 */
export function useFreshHome(load: () => Promise<unknown>): void {
  let running: Promise<unknown> | undefined
  const refresh = () => (running ??= load().finally(() => (running = undefined)))

  useTimers().every(10_000, () => {
    if (currentRoute() === 'pages/index') void silently(refresh)
  })
  onPageReturn(refresh)
  onPullDown(refresh)
}
