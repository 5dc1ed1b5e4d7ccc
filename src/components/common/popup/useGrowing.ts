import { computed, type Ref, ref, watch } from 'vue'

const step = 30

/**
 * Renders a long local list incrementally as it is scrolled, because thousands of rows at once
 * block a cheap phone for seconds. The initial slice includes `first`.
 */
export function useGrowing<T>(list: Readonly<Ref<readonly T[]>>, first: () => T | undefined) {
  const start = () => Math.max(0, list.value.indexOf(first() as T)) + step
  const length = ref(start())
  watch(list, () => (length.value = start()))

  function grow(event: Event) {
    const { scrollTop, clientHeight, scrollHeight } = event.target as HTMLElement
    if (scrollTop + 2 * clientHeight > scrollHeight) length.value += step
  }

  return { part: computed(() => list.value.slice(0, length.value)), grow }
}
