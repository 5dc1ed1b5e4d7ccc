import {
  nextTick,
  onMounted,
  onScopeDispose,
  reactive,
  watch,
  type ComponentPublicInstance,
  type Ref,
  type WatchSource,
} from 'vue'

/**
 * Scrolls the selected entry into view when the list appears and whenever `changed` does; without a
 * selection, scrolls to the top.
 */
export function useScrollToChosen(
  list: Readonly<Ref<HTMLElement | null>>,
  changed?: WatchSource,
): void {
  function show() {
    const chosen = list.value?.querySelector<HTMLElement>('[aria-selected="true"]')
    const middle = chosen ? chosen.offsetTop - (list.value?.clientHeight ?? 0) / 2 : 0
    list.value?.scrollTo({ top: middle })
  }
  onMounted(show)
  if (changed) watch(changed, () => nextTick(show))
}

type Card = Element | ComponentPublicInstance | null

/**
 * Returns a function to call after a tap has added a card; it scrolls the new card into view.
 * `cards` is the template ref of the `v-for`, or of the card itself.
 */
export function useScrollToAdded(cards: Readonly<Ref<Card | Card[]>>): () => void {
  function show() {
    const card = [cards.value].flat().at(-1)
    const element = card instanceof Element ? card : (card?.$el as Element | undefined)
    const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
    element?.scrollIntoView({ block: 'nearest', behavior: isStill ? 'auto' : 'smooth' })
  }
  return () => void nextTick(show)
}

/** Tracks whether a box has more content beyond its left and right edges. */
export function useHiddenSides(
  box: Readonly<Ref<HTMLElement | null>>,
): Readonly<{ left: boolean; right: boolean }> {
  const sides = reactive({ left: false, right: false })
  let observer: ResizeObserver | undefined

  onMounted(() => {
    const element = box.value
    if (!element) return
    // Scroll positions are fractional, so the last pixels do not count.
    const measure = () => {
      sides.left = element.scrollLeft > 2
      sides.right = element.scrollWidth - element.clientWidth - element.scrollLeft > 2
    }
    element.addEventListener('scroll', measure, { passive: true })
    observer = new ResizeObserver(measure)
    for (const one of [element, ...element.children]) observer.observe(one)
  })
  onScopeDispose(() => observer?.disconnect())
  return sides
}
