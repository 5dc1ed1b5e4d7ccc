import { onScopeDispose, readonly, ref } from 'vue'

/** False while the app is in the background. */
export function useIsAppVisible() {
  const isVisible = ref(!document.hidden)
  const update = () => (isVisible.value = !document.hidden)
  document.addEventListener('visibilitychange', update)
  onScopeDispose(() => document.removeEventListener('visibilitychange', update))
  return readonly(isVisible)
}
