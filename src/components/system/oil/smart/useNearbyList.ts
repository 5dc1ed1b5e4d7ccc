import { ref } from 'vue'
import { usePagedList, type PagedListOptions } from '@/composables/usePagedList'
import { requestPermissions } from '@/runtime/permissions'
import { locate } from '@/utils/getLocation'

/**
 * A paged list whose requests carry the user's position, which is read once. Without a position
 * the list stays empty until a search, a filter or a pull-down reloads it.
 */
export function useNearbyList<T, R = object, Q extends object = object>(
  options: PagedListOptions<T, R, Q>,
) {
  const hasNoPosition = ref(false)
  let isFirstLoad = true

  const located = requestPermissions(['location']).then(async (isGranted) => {
    const place = isGranted ? await locate() : undefined
    hasNoPosition.value = !place
    return place && { latitude: place.latitude, longitude: place.longitude }
  })

  const list = usePagedList<T, R, Q>({
    ...options,
    async load(params) {
      const needsPosition = isFirstLoad
      isFirstLoad = false
      const position = await located
      if (needsPosition && !position) return { code: 200 } as R & { code: number }
      return options.load({ ...params, ...position })
    },
  })

  return { list, hasNoPosition }
}
