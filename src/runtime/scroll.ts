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

interface NamedOptions {
  /** Empty fields that the form requires. */
  missing: readonly Element[]
  /** Limits the search, such as to the selected cards of a list. */
  needs: (control: HTMLElement) => boolean
}

/** Returns the names that messages use for a row: its label, and what its placeholder asks for. */
function namesOf(label: Element, row: HTMLElement): string[] {
  const asked = row.querySelector('.is-empty')?.textContent ?? ''
  const placeholder = row.querySelector('[placeholder]')?.getAttribute('placeholder') ?? ''
  const texts = [label.getAttribute('aria-label') ?? label.textContent ?? '', asked, placeholder]
  return texts
    .map((text) => text.replace(/^\s*(请先?(填写|输入|选择|上传)|添加图片)|[(（/].*|[\s：:]/g, ''))
    .filter(Boolean)
}

/**
 * Returns the control that a message names, such as "行驶证" in "请先上传行驶证!". A field comes first if
 * the message also names the title of its card, as in "请填写废物2的重量！", then a missing field, then
 * the longest name.
 */
export function controlNamed(
  message: string,
  page: Element,
  { missing, needs }: NamedOptions,
): HTMLElement | undefined {
  let text = message.replace(/【|】的?/g, '')
  const labels = page.querySelectorAll('.form-label, .photo-add, td input')
  const rows = [...labels].flatMap((label) => {
    const row = label.closest<HTMLElement>('.form-row, .photo-add, td')
    if (!row || !needs(row)) return []
    const title = row.closest('article')?.querySelector('h2, h3')?.textContent ?? ''
    const isMissing = missing.some((field) => row.contains(field))
    const rank = (text.includes(title) ? title.length * 1000 : 0) + (isMissing ? 100 : 0)
    return namesOf(label, row).map((name) => ({ row, name, rank }))
  })

  // "联系人电话" also contains the shorter label "联系人", which it does not name.
  const names = [...new Set(rows.map(({ name }) => name))].sort((a, b) => b.length - a.length)
  const named = new Set<string>()
  for (const name of names) {
    if (!text.includes(name)) continue
    named.add(name)
    text = text.replaceAll(name, ' ')
  }
  const score = ({ name, rank }: (typeof rows)[number]) => rank + name.length
  const [best] = rows.filter(({ name }) => named.has(name)).sort((a, b) => score(b) - score(a))
  return best?.row.matches('button')
    ? best.row
    : (best?.row.querySelector<HTMLElement>(controls) ?? undefined)
}

/** Tracks whether a table's box hides columns beyond its left and right edges, and scrolls there. */
export function useHiddenSides(box: Readonly<Ref<HTMLElement | null>>) {
  const hidden = reactive({ left: false, right: false })
  let observer: ResizeObserver | undefined

  onMounted(() => {
    const element = box.value
    if (!element) return
    // Scroll positions are fractional, so the last pixels do not count.
    const measure = () => {
      hidden.left = element.scrollLeft > 2
      hidden.right = element.scrollWidth - element.clientWidth - element.scrollLeft > 2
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
