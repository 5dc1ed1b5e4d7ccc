import {
  type ComponentPublicInstance,
  nextTick,
  onMounted,
  onScopeDispose,
  reactive,
  type Ref,
  watch,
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

const scrollBehavior = () =>
  matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth'

type Card = Element | ComponentPublicInstance | null

/**
 * Returns a function to call after a tap has added a card; it scrolls the new card into view.
 * `cards` is the template ref of the `v-for`, or of the card itself.
 */
export function useScrollToAdded(cards: Readonly<Ref<Card | Card[]>>): () => void {
  function show() {
    const card = [cards.value].flat().at(-1)
    const element = card instanceof Element ? card : (card?.$el as Element | undefined)
    element?.scrollIntoView({ block: 'nearest', behavior: scrollBehavior() })
  }
  return () => void nextTick(show)
}

declare module 'vue' {
  interface HTMLAttributes {
    onReveal?: (event: Event) => void
  }
}

const controls = 'input, textarea, button'

/**
 * Brings a field on screen with its message and focuses it, or the first control in it. What hides
 * it, such as a closed tab or fold, listens for the event "reveal" and opens.
 */
export async function showField(field: HTMLElement): Promise<void> {
  field.dispatchEvent(new Event('reveal', { bubbles: true }))
  await nextTick()
  const control = field.querySelector<HTMLElement>(controls) ?? field
  control.focus({ preventScroll: true })
  const row = field.closest('.form-row') ?? field
  row.scrollIntoView({ block: 'start' })
}

/**
 * Returns the control whose label a message names, such as "行驶证" in "请先上传行驶证!", or a label and
 * the title of its card: "请填写废物2的重量！". The longest name wins; among equal ones, a row that holds
 * one of `preferred`.
 */
export function controlNamed(
  message: string,
  page: Element,
  preferred: readonly Element[],
): HTMLElement | undefined {
  const text = message.replace(/【|】的?/g, '')
  const labels = page.querySelectorAll('.form-label, .photo-add, td input')
  const named = [...labels].flatMap((label) => {
    const name = label.getAttribute('aria-label') ?? label.textContent ?? ''
    const short = name.replace(/[(（/].*|[\s：:]/g, '')
    const row = label.closest<HTMLElement>('.form-row, .photo-add, td')
    if (!row || !short || !text.includes(short)) return []
    const title = row.closest('article')?.querySelector('h2, h3')?.textContent ?? ''
    return { row, length: short.length + (text.includes(title) ? title.length : 0) }
  })
  const longest = Math.max(...named.map(({ length }) => length))
  const rows = named.filter(({ length }) => length === longest).map(({ row }) => row)
  const row = rows.find((one) => preferred.some((field) => one.contains(field))) ?? rows[0]
  return row?.matches('button') ? row : (row?.querySelector(controls) ?? undefined)
}

/** Tracks whether a table's box hides columns beyond its left and right edges, and scrolls there. */
export function useHiddenSides(box: Readonly<Ref<HTMLElement | null>>) {
  const hidden = reactive({ left: false, right: false, headHeight: 0 })
  let observer: ResizeObserver | undefined

  onMounted(() => {
    const element = box.value
    if (!element) return
    // Scroll positions are fractional, so the last pixels do not count.
    const measure = () => {
      hidden.left = element.scrollLeft > 2
      hidden.right = element.scrollWidth - element.clientWidth - element.scrollLeft > 2
      hidden.headHeight = element.querySelector('thead')?.offsetHeight ?? 0
    }
    element.addEventListener('scroll', measure, { passive: true })
    observer = new ResizeObserver(measure)
    for (const one of [element, ...element.children]) observer.observe(one)
  })
  onScopeDispose(() => observer?.disconnect())

  /** Scrolls by the width of the box, less the part that stays in place. */
  function scrollSideways(direction: 1 | -1, fixedWidth: number) {
    const width = (box.value?.clientWidth ?? 0) - fixedWidth
    box.value?.scrollBy({ left: direction * width, behavior: scrollBehavior() })
  }
  return { hidden, scrollSideways }
}
