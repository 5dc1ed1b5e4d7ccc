import { nextTick, onMounted, watch, type Ref, type WatchSource } from 'vue'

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
