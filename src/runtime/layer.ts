import { markRaw, shallowRef, type Component } from 'vue'
import { showLoading, showToast } from './notices'
import { topPage, type Page } from './pages'
import { wait } from './timers'

/** Drawn over the whole page that opened it, and gone with it: the scanner, a map to pick from. */
export const openLayer = shallowRef<{
  page: Page | undefined
  component: Component
  props: object
  finish: (answer?: unknown) => void
}>()

/** What has not come after a while is given up, so that the phone can be used again. */
async function componentOf(load: () => Promise<{ default: Component }>) {
  const close = showLoading()
  const loaded = await Promise.race([load(), wait(15000)]).catch(() => undefined)
  close()
  return loaded?.default
}

/**
 * Opens a component over the page on top and answers with what it finishes with. It gets the
 * function `finish` as a property; without an answer it was closed.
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
