import { onScopeDispose, readonly, ref } from 'vue'

/** False while the app is in the background. */
export const useIsAppVisible = () => useWindowState(() => !document.hidden)

/** False while the app is in the background or the phone is offline. */
export const useIsAppConnected = () => useWindowState(() => !document.hidden && navigator.onLine)

function useWindowState(read: () => boolean) {
  const state = ref(read())
  const update = () => (state.value = read())
  const changes = [
    [document, 'visibilitychange'],
    [window, 'online'],
    [window, 'offline'],
  ] as const
  for (const [target, type] of changes) target.addEventListener(type, update)
  onScopeDispose(() => {
    for (const [target, type] of changes) target.removeEventListener(type, update)
  })
  return readonly(state)
}
