/** What a web page loads to speak to the app: an address of this scheme, which never opens. */
export const callbackAddress = 'app://webview/callback'

const isCallback = (address: unknown) => String(address).startsWith(callbackAddress)

/** The address when it is one of the web, and nothing for `javascript:` and its kin. */
export function webAddress(address: unknown): string | undefined {
  try {
    const url = new URL(String(address))
    return /^https?:$/.test(url.protocol) ? url.href : undefined
  } catch {
    return undefined
  }
}

/** Not every browser tells of navigation yet. */
export type WebWindow = Omit<Window & typeof globalThis, 'navigation'> & { navigation?: Navigation }

/** The window of a frame whose document the app may read: one of its own origin. */
export function readableWindow(frame: HTMLIFrameElement | null): WebWindow | undefined {
  try {
    const inner = frame?.contentWindow as WebWindow | null | undefined
    return inner?.document ? inner : undefined
  } catch {
    return undefined
  }
}

const bridged = new WeakSet<WebWindow>()

/**
 * Hands every load of the callback address to `take` and cancels it, whether the document goes
 * there itself, by a link, or in a frame of its own. It leaves nothing in the browser's history.
 */
export function catchCallbacks(inner: WebWindow, take: (address: string) => void): void {
  // A document that writes itself anew is loaded again in the same window.
  if (bridged.has(inner)) return
  bridged.add(inner)

  if (inner.navigation) {
    inner.navigation.addEventListener('navigate', (event) => {
      const { url } = event.destination
      if (!isCallback(url)) return
      event.preventDefault()
      take(url)
    })
  } else {
    inner.document.addEventListener('click', (event) => {
      const link = (event.target as Element | null)?.closest('a')
      if (!link || !isCallback(link.href)) return
      event.preventDefault()
      take(link.href)
    })
  }

  const frames = inner.HTMLIFrameElement.prototype
  const source = Object.getOwnPropertyDescriptor(frames, 'src')!
  Object.defineProperty(frames, 'src', {
    ...source,
    set(address: unknown) {
      if (isCallback(address)) take(String(address))
      else source.set!.call(this, address)
    },
  })
  frames.setAttribute = function (name: string, value: string) {
    if (name.toLowerCase() === 'src') this.src = value
    else inner.Element.prototype.setAttribute.call(this, name, value)
  }
}

/** A message counts only when it comes from the frame's own document. */
export function callbackIn(event: MessageEvent, frame: HTMLIFrameElement | null) {
  const isOwn = !!frame && event.source === frame.contentWindow
  return isOwn && typeof event.data === 'string' && isCallback(event.data) ? event.data : undefined
}
