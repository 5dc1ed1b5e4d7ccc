import { markRaw, shallowRef, type Component } from 'vue'
import { topPage, type Page } from './pages'

/** Drawn over the whole page that opened it, and gone with it: the scanner, a map to pick from. */
export const openLayer = shallowRef<{
  page: Page | undefined
  component: Component
  props: object
  finish: (answer?: unknown) => void
}>()

/**
 * Opens a component over the page on top and answers with what it finishes with. It gets the
 * function `finish` as a property; without an answer it was closed.
 */
export async function showLayer<T>(
  load: () => Promise<{ default: Component }>,
  props: object = {},
): Promise<T | undefined> {
  const page = topPage.value
  const { default: component } = await load()
  if (page !== topPage.value) return undefined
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
