import { onMounted, onScopeDispose, type Ref, ref } from 'vue'
import type { Page } from './pages'

const longest = 90
const enough = 50

/** Pulling the top of a page down runs its `onPullDown` handlers. */
export function usePullDown(body: Readonly<Ref<HTMLElement | null>>, page: Page) {
  const offset = ref(0)
  const isBusy = ref(false)
  let start: number | undefined

  const canPull = () => !!page.hooks.pullDown?.size && !isBusy.value

  /**
   * Returns true when the page and any scroller under the finger, such as a table, are at the top.
   */
  function isAtTop(event: TouchEvent): boolean {
    let touched = event.target as Element | null
    while (touched && touched !== body.value && !touched.scrollTop) touched = touched.parentElement
    return !touched?.scrollTop
  }

  function onStart(event: TouchEvent) {
    start = canPull() && isAtTop(event) ? event.touches[0]?.clientY : undefined
  }

  function onMove(event: TouchEvent) {
    if (start === undefined) return
    const way = (event.touches[0]?.clientY ?? start) - start
    offset.value = way > 8 ? Math.min(longest, (way - 8) / 2) : 0
    if (offset.value && event.cancelable) event.preventDefault()
  }

  async function onEnd() {
    start = undefined
    if (offset.value > enough) {
      isBusy.value = true
      offset.value = 44
      await Promise.allSettled(page.emit('pullDown'))
      isBusy.value = false
    }
    offset.value = 0
  }

  onMounted(() => {
    const element = body.value
    if (!element) return
    const stop = new AbortController()
    const passive = { passive: true, signal: stop.signal }
    element.addEventListener('touchstart', onStart, passive)
    element.addEventListener('touchmove', onMove, { passive: false, signal: stop.signal })
    element.addEventListener('touchend', () => void onEnd(), passive)
    element.addEventListener('touchcancel', () => void onEnd(), passive)
    stops.push(() => stop.abort())
  })
  const stops: (() => void)[] = []
  onScopeDispose(() => stops.forEach((stop) => stop()))

  return { offset, isBusy }
}
