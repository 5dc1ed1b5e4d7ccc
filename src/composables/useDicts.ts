import { computed, reactive } from 'vue'
import { type DictEntry, getDicts } from '@/api/dictApi'
import { dealDict, type Option } from '@/utils/ranvo'
import { useSideRequest } from './useSideRequest'

type Options = Option<DictEntry>[]

/** Server dictionaries as picker options, by type. Each is a side request, and empty until loaded. */
export function useDicts<K extends string>(...types: K[]) {
  const dicts = reactive({} as Record<K, Options>) as Record<K, Options>
  const requests = types.map((type) => {
    dicts[type] = []
    return useSideRequest(
      () => getDicts(type),
      (reply) => (dicts[type] = dealDict(reply.data ?? [])),
    )
  })

  return {
    dicts,
    /** Resolves when every first request has ended, whether or not it succeeded. */
    ready: Promise.all(requests.map((one) => one.ready)),
    hasFailed: computed(() => requests.some((one) => one.hasFailed.value)),
    /** Waits for all dictionaries, repeating failed requests. Resolves false if one is missing. */
    ensure: async () => (await Promise.all(requests.map((one) => one.ensure()))).every(Boolean),
  }
}
