import { showLayer } from './layer'

let running: Promise<string> | undefined

/**
 * Opens the full-screen scanner and resolves with the raw text of the first code. Rejects when the
 * user closes it. Call `requestPermissions(['camera'])` first.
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
