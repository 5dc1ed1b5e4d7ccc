import { onMounted, onScopeDispose, type Ref } from 'vue'

/**
 * Calls `onNear` whenever the element comes close to view. The returned function checks again,
 * since an element that stays in view fires no new event.
 */
export function useSentinel(
  element: Readonly<Ref<HTMLElement | null>>,
  onNear: () => void,
): () => void {
  let observer: IntersectionObserver | undefined
  const look = () => {
    if (!observer || !element.value) return
    observer.unobserve(element.value)
    observer.observe(element.value)
  }
  onMounted(() => {
    observer = new IntersectionObserver(
      (entries) => entries.some((entry) => entry.isIntersecting) && onNear(),
      { rootMargin: '300px' },
    )
    look()
  })
  onScopeDispose(() => observer?.disconnect())
  return look
}

/**
 * Tracks whether the element is in or near the visible part of `scroller`, starting from `isNear`.
 */
export function useNear(
  element: Readonly<Ref<HTMLElement | null>>,
  scroller: Readonly<Ref<HTMLElement | null>>,
  isNear: Ref<boolean>,
): void {
  let observer: IntersectionObserver | undefined
  onMounted(() => {
    observer = new IntersectionObserver(
      (entries) => (isNear.value = entries[entries.length - 1]!.isIntersecting),
      { root: scroller.value, rootMargin: '800px' },
    )
    if (element.value) observer.observe(element.value)
  })
  onScopeDispose(() => observer?.disconnect())
}
