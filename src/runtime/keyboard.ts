import { onScopeDispose } from 'vue'

/** Reports the on-screen keyboard's height; 0 when it closes. */
export function onKeyboardHeight(listener: (height: number) => void): void {
  const view = window.visualViewport
  if (!view) return
  // Some phones resize the page for the keyboard and others overlay it; both shrink the visual
  // viewport. Smaller changes are the browser's toolbar.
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
