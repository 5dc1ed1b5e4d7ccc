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
