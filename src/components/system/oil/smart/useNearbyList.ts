import { ref } from 'vue'
import { type PagedListOptions, usePagedList } from '@/composables/usePagedList'
import { requestPermissions } from '@/runtime/permissions'
import { wait } from '@/runtime/timers'
import { locate } from '@/utils/getLocation'

/** Indoors a position can take 20 seconds. */
const patienceMs = 2000

/**
 * A paged list whose requests carry the user's position. Only a radius waits until it is known;
 * otherwise the list loads without it after a moment, and again when it arrives, unless the user has
 * scrolled on. If the permission is refused, the list stays empty until a search, a filter or a
 * pull-down reloads it.
 */
export function useNearbyList<T, R, Q extends { kilometre: number | '' }>(
  options: PagedListOptions<T, R, Q>,
) {
  const hasNoPosition = ref(false)
  let position: { latitude: number; longitude: number } | undefined
  /** The position that page 1 was loaded with: all pages of a list must have the same order. */
  let origin: typeof position
  let isRefused = false
  let starts = 0
  let isScrolled = false

  async function findUser() {
    isRefused = !(await requestPermissions(['location']))
    const place = isRefused ? undefined : await locate()
    position = place && { latitude: place.latitude, longitude: place.longitude }
  }
  const search = findUser().catch(() => {})
  const patience = Promise.race([search, wait(patienceMs)])

  const nothing = { code: 200 } as R & { code: number }

  const list = usePagedList<T, R, Q>({
    ...options,
    async load(params) {
      isScrolled = params.pageNum > 1
      if (!isScrolled) {
        const own = ++starts
        hasNoPosition.value = false
        await (params.kilometre ? search : patience)
        if (own !== starts) return nothing
        origin = position
        hasNoPosition.value = !position
        if (own === 1 && isRefused) return nothing
      }
      return options.load({ ...params, ...origin })
    },
  })
  void search.then(() => {
    if (position && hasNoPosition.value && !isScrolled) void list.refresh()
  })

  return { list, hasNoPosition }
}
