import { ref } from 'vue'
import type { Params } from '@/api/request'

/**
 * A search text that applies on the next reload, confirmed or not. Later pages reuse the text of
 * page 1.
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
