import { ref } from 'vue'
import { type PagedListOptions, usePagedList } from '@/composables/usePagedList'
import { requestPermissions } from '@/runtime/permissions'
import { wait } from '@/runtime/timers'
import { locate } from '@/utils/getLocation'

/** Indoors a position can take 20 seconds. */
const patienceMs = 2000

/**
 * A paged list whose requests carry the user's position once it is known. Only the first request
 * waits for it, briefly, and is repeated if the position arrives before the next one. If the
 * permission is refused, the list stays empty until a search, a filter or a pull-down reloads it.
 */
export function useNearbyList<T, R = object, Q extends object = object>(
  options: PagedListOptions<T, R, Q>,
) {
  const hasNoPosition = ref(false)
  let position: { latitude: number; longitude: number } | undefined
  let isRefused = false
  let loads = 0

  async function findUser() {
    isRefused = !(await requestPermissions(['location']))
    const place = isRefused ? undefined : await locate()
    position = place && { latitude: place.latitude, longitude: place.longitude }
  }
  const search = findUser().catch(() => {})

  const list = usePagedList<T, R, Q>({
    ...options,
    async load(params) {
      const isFirst = ++loads === 1
      if (isFirst) await Promise.race([search, wait(patienceMs)])
      hasNoPosition.value = !position
      if (isFirst && isRefused) return { code: 200 } as R & { code: number }
      return options.load({ ...params, ...position })
    },
  })
  void search.then(() => {
    if (position && hasNoPosition.value && loads === 1) void list.refresh()
  })

  return { list, hasNoPosition }
}
