import { onScopeDispose } from 'vue'

/** Tells how much of the screen the on-screen keyboard covers; 0 when it has closed. */
export function onKeyboardHeight(listener: (height: number) => void): void {
  const view = window.visualViewport
  if (!view) return
  let last = 0
  const onResize = () => {
    const covered = Math.round(window.innerHeight - view.height)
    const height = covered > 120 ? covered : 0
    if (height !== last) listener((last = height))
  }
  view.addEventListener('resize', onResize)
  onScopeDispose(() => view.removeEventListener('resize', onResize))
}
