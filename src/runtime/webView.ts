/** A framed page talks to the app by posting an address that starts like this. */
const callbackAddress = 'app://webview/callback'

/** Returns an http(s) address, and nothing for `javascript:` and other schemes. */
export function webAddress(address: unknown): string | undefined {
  try {
    const url = new URL(String(address))
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}

/** Not every browser has the Navigation API yet. */
export type WebWindow = Omit<Window & typeof globalThis, 'navigation'> & { navigation?: Navigation }

/** Returns the frame's window if its document has the app's origin. */
export function readableWindow(frame: HTMLIFrameElement | null): WebWindow | undefined {
  try {
    const inner = frame?.contentWindow as WebWindow | null | undefined
    return inner?.document ? inner : undefined
  } catch {
    return undefined
  }
}

/** Returns a callback address, but only one posted by the frame's own document at `origin`. */
export function callbackIn(event: MessageEvent, frame: HTMLIFrameElement | null, origin: string) {
  const isTrusted = !!frame && event.source === frame.contentWindow && event.origin === origin
  return isTrusted && typeof event.data === 'string' && event.data.startsWith(callbackAddress)
    ? event.data
    : undefined
}
