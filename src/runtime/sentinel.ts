import { onMounted, onScopeDispose, type Ref } from 'vue'

/**
 * Calls `onNear` each time the element comes close to view, in whatever scrolls around it. The
 * returned function asks again: an element that stays in view tells nothing by itself.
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

/** Whether the element is in or close to the part of `scroller` that shows; at first as `isNear` says. */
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
