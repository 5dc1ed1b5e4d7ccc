import { onMounted, onScopeDispose, type Ref } from 'vue'

/** Calls `onNear` each time the element comes close to view, in whatever scrolls around it. */
export function useSentinel(element: Readonly<Ref<HTMLElement | null>>, onNear: () => void): void {
  let observer: IntersectionObserver | undefined
  onMounted(() => {
    observer = new IntersectionObserver(
      (entries) => entries.some((entry) => entry.isIntersecting) && onNear(),
      { rootMargin: '300px' },
    )
    if (element.value) observer.observe(element.value)
  })
  onScopeDispose(() => observer?.disconnect())
}
