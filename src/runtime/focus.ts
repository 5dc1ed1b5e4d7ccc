import { onMounted, onScopeDispose, type Ref } from 'vue'

/** Makes the rest of the page inert. Returns a function that undoes it. */
function hideOutside(layer: HTMLElement): () => void {
  const others: Element[] = []
  let own: Element = layer
  while (own.parentElement && layer.closest('.page-shell')?.contains(own.parentElement)) {
    // Of layers that open together, each would hide the others, and none could be tapped.
    own.removeAttribute('inert')
    const beside = [...own.parentElement.children]
    others.push(...beside.filter((one) => one !== own && !one.hasAttribute('inert')))
    own = own.parentElement
  }
  for (const one of others) one.setAttribute('inert', '')
  return () => others.forEach((one) => one.removeAttribute('inert'))
}

/**
 * Moves focus into an opened layer (which also hides the keyboard), keeps it there, and returns it
 * to the opener on close.
 */
export function useFocusWithin(layer: Readonly<Ref<HTMLElement | null>>): void {
  const opener = document.activeElement
  let bringBack = () => {}
  onMounted(() => {
    if (!layer.value) return
    bringBack = hideOutside(layer.value)
    layer.value.focus({ preventScroll: true })
  })
  onScopeDispose(() => {
    bringBack()
    if (opener instanceof HTMLButtonElement && opener.isConnected) {
      opener.focus({ preventScroll: true })
    }
  })
}
