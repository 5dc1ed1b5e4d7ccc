import { ref } from 'vue'
import type { Params } from '@/api/request'

/**
 * A search text that counts from the next reload on, confirmed or not. Later pages keep the text
 * that page 1 was requested with.
 */
export function useTypedSearch<R>(key: string, request: (params: Params) => R, initial = '') {
  const typed = ref(initial)
  let applied = initial

  function load(params: Params & { pageNum: number }): R {
    if (params.pageNum === 1) applied = typed.value
    return request({ ...params, [key]: applied })
  }

  return { typed, load }
}
