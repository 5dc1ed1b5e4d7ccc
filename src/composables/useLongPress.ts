import { useTimers } from '@/runtime/timers'

/**
 * Returns listeners for `v-bind` that run `act` after a press of half a second. The click that ends
 * the press is suppressed, and scrolling cancels it.
 */
export function useLongPress() {
  const { after } = useTimers()
  let letGo = () => {}
  let wasHeld = false

  return (act: () => unknown) => ({
    style: { userSelect: 'none' as const, WebkitTouchCallout: 'none' },
    onPointerdown: () => {
      wasHeld = false
      letGo()
      letGo = after(500, () => {
        wasHeld = true
        void act()
      })
    },
    onPointerup: () => letGo(),
    onPointerleave: () => letGo(),
    onPointercancel: () => letGo(),
    onContextmenu: (event: Event) => event.preventDefault(),
    onClick: (event: Event) => {
      if (wasHeld) event.stopPropagation()
      wasHeld = false
    },
  })
}
