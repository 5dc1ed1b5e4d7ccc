import { onMounted, onScopeDispose, type Ref } from 'vue'

/**
 * Takes the focus into a layer that has opened, which also puts the keyboard away, and gives it back
 * to the button that opened it.
 */
export function useFocusWithin(layer: Readonly<Ref<HTMLElement | null>>): void {
  const opener = document.activeElement
  onMounted(() => layer.value?.focus({ preventScroll: true }))
  onScopeDispose(() => {
    if (opener instanceof HTMLButtonElement && opener.isConnected) {
      opener.focus({ preventScroll: true })
    }
  })
}
