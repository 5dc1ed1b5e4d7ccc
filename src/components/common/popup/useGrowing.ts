import { computed, ref, watch, type Ref } from 'vue'

const step = 30

/**
 * The beginning of a long list that is at hand, growing as it is scrolled: thousands of rows at once
 * keep a cheap phone busy for seconds. It begins long enough to hold `first`.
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
