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

declare module 'vue' {
  interface HTMLAttributes {
    onReveal?: (event: Event) => void
  }
}

/**
 * Brings a field on screen and focuses it. What hides it, such as a closed tab or fold, listens for
 * the event "reveal" and opens.
 */
export async function showField(field: HTMLElement): Promise<void> {
  field.dispatchEvent(new Event('reveal', { bubbles: true }))
  await nextTick()
  field.focus()
}

/**
 * Returns the control whose label a message names, such as "行驶证" in "请先上传行驶证!". The longest
 * label wins; among equal ones, a row that holds one of `preferred`.
 */
export function controlNamed(
  message: string,
  page: Element,
  preferred: readonly Element[],
): HTMLElement | undefined {
  const named = [...page.querySelectorAll('.form-label, .photo-add')].flatMap((label) => {
    const name = (label.textContent ?? '').replace(/[(（/].*|[\s：:]/g, '')
    const row = label.closest<HTMLElement>('.form-row, .photo-add')
    return row && name && message.includes(name) ? [{ name, row }] : []
  })
  const longest = Math.max(...named.map(({ name }) => name.length))
  const rows = named.filter(({ name }) => name.length === longest).map(({ row }) => row)
  const row = rows.find((one) => preferred.some((field) => one.contains(field))) ?? rows[0]
  return row?.matches('button') ? row : (row?.querySelector('input, textarea, button') ?? undefined)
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
