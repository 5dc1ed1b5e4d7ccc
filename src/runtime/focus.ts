import { onMounted, onScopeDispose, type Ref } from 'vue'

/** Puts the rest of the page out of reach of keys and screen readers; the answer brings it back. */
function shutOut(layer: HTMLElement): () => void {
  const others: Element[] = []
  let own: Element = layer
  while (own.parentElement && layer.closest('.page-shell')?.contains(own.parentElement)) {
    const beside = [...own.parentElement.children]
    others.push(...beside.filter((one) => one !== own && !one.hasAttribute('inert')))
    own = own.parentElement
  }
  for (const one of others) one.setAttribute('inert', '')
  return () => others.forEach((one) => one.removeAttribute('inert'))
}

/**
 * Takes the focus into a layer that has opened, which also puts the keyboard away, keeps it there,
 * and gives it back to the button that opened it.
 */
export function useFocusWithin(layer: Readonly<Ref<HTMLElement | null>>): void {
  const opener = document.activeElement
  let bringBack = () => {}
  onMounted(() => {
    if (!layer.value) return
    bringBack = shutOut(layer.value)
    layer.value.focus({ preventScroll: true })
  })
  onScopeDispose(() => {
    bringBack()
    if (opener instanceof HTMLButtonElement && opener.isConnected) {
      opener.focus({ preventScroll: true })
    }
  })
}
