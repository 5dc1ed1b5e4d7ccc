import { showLayer } from './layer'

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
  const text = await showLayer<string>(() => import('./ScannerLayer.vue'))
  if (text === undefined) throw new Error('scan: closed without a code')
  return text
}
