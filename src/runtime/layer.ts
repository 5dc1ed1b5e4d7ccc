import { type Component, markRaw, shallowRef } from 'vue'
import { showLoading, showToast } from './notices'
import { type Page, topPage } from './pages'
import { inTime } from './timers'

/** A full-screen layer owned by the page that opened it, such as the scanner or place picker. */
export const openLayer = shallowRef<{
  page: Page | undefined
  component: Component
  props: object
  finish: (answer?: unknown) => void
}>()

/** Times out, so that a stalled download does not block the screen. */
async function componentOf(load: () => Promise<{ default: Component }>) {
  const close = showLoading()
  const loaded = await inTime(load(), 15000).catch(() => undefined)
  close()
  return loaded?.default
}

/**
 * Opens a component over the top page and resolves with the value it passes to its `finish` prop,
 * or undefined when it is closed.
 */
export async function showLayer<T>(
  load: () => Promise<{ default: Component }>,
  props: object = {},
): Promise<T | undefined> {
  const page = topPage.value
  const component = await componentOf(load)
  if (!component) showToast('加载失败，请检查网络后重试')
  if (!component || page !== topPage.value) return undefined
  openLayer.value?.finish()
  return new Promise((resolve) => {
    const own = {
      page,
      component: markRaw(component),
      props,
      finish(answer?: unknown) {
        if (openLayer.value === own) openLayer.value = undefined
        resolve(answer as T | undefined)
      },
    }
    openLayer.value = own
  })
}
