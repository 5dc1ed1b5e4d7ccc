import { onScopeDispose } from 'vue'

/** Tells how much of the screen the on-screen keyboard takes; 0 when it has closed. */
export function onKeyboardHeight(listener: (height: number) => void): void {
  const view = window.visualViewport
  if (!view) return
  // Some phones shrink the whole page for the keyboard, others lay it over: either way the view
  // is lower than it was. Less than this is the browser's own bar.
  const least = 120
  let open = { width: view.width, height: view.height }
  let last = 0
  const onResize = () => {
    if (view.width !== open.width || view.height > open.height) {
      open = { width: view.width, height: view.height }
    }
    const taken = Math.round(open.height - view.height)
    const height = taken > least ? taken : 0
    if (height !== last) listener((last = height))
  }
  view.addEventListener('resize', onResize)
  onScopeDispose(() => view.removeEventListener('resize', onResize))
}
