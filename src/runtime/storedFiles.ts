import { installedSettings } from './settings'

/** The file servers that the host proxies for the app. */
export const fileOrigins = () => (installedSettings()['fileOrigins'] ?? []) as string[]

/**
 * Returns an address from which the app may read a stored file. File servers send no CORS headers
 * and may speak plain HTTP, so their files come through the host. Other addresses stay as they are.
 */
export function readableAddress(address: string): string {
  const origin = /^https?:/i.test(address) && originOf(address)
  const isStored = origin && fileOrigins().includes(origin)
  return isStored ? `/file-server?url=${encodeURIComponent(address)}` : address
}

function originOf(address: string): string | undefined {
  try {
    return new URL(address).origin
  } catch {
    return undefined
  }
}

/** Loads a stored picture through the host when the browser could not load it directly. */
export function reloadBlockedPictures(): void {
  const onError = (event: Event) => {
    const picture = event.target
    if (!(picture instanceof HTMLImageElement)) return
    const address = readableAddress(picture.src)
    if (address === picture.src) return
    event.stopPropagation()
    picture.src = address
  }
  window.addEventListener('error', onError, true)
}
