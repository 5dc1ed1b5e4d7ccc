import { useTimers } from '@/runtime/timers'

/**
 * Listeners for `v-bind` that run `act` when something is held for half a second; the tap that ends
 * the hold opens nothing. A finger that scrolls holds nothing.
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
