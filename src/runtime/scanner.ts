import { markRaw, shallowRef, type Component } from 'vue'
import { topPage, type Page } from './pages'

/** The phone's scanner, drawn over the page that opened it. */
export const openScanner = shallowRef<{
  page: Page | undefined
  layer: Component
  /** Without a text the scan was called off. */
  finish: (text?: string) => void
}>()

let running: Promise<string> | undefined

/**
 * Opens the camera over the whole screen and answers with the text of the first code, as it was
 * read. Rejects when the user closes it. Ask for the camera first: `await ask(['camera'])`.
 */
export function scanCode(): Promise<string> {
  running ??= scan().finally(() => (running = undefined))
  return running
}

async function scan(): Promise<string> {
  const page = topPage.value
  const { default: layer } = await import('./ScannerLayer.vue')
  if (page !== topPage.value) throw new Error('scan: its page was left')
  return new Promise((resolve, reject) => {
    const own = {
      page,
      layer: markRaw(layer),
      finish(text?: string) {
        if (openScanner.value !== own) return
        openScanner.value = undefined
        if (text === undefined) reject(new Error('scan: closed without a code'))
        else resolve(text)
      },
    }
    openScanner.value = own
  })
}
