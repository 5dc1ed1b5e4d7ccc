import { watch } from 'vue'
import { openDialogs, showDialog } from './notices'

/** A blocked chooser rejects with one of these; a blocked tab is null. */
const isBlocked = (error: unknown) =>
  error instanceof DOMException && /^(NotAllowed|Security)Error$/.test(error.name)

const dialogsClosed = () =>
  new Promise<void>((resolve) => {
    const isOpen = () => openDialogs.length > 0
    watch(isOpen, () => resolve(), { once: true, flush: 'sync' })
  })

/**
 * Opens something that browsers allow only for some five seconds after a tap: a file or device
 * chooser, or a new tab, for which WebKit hardly allows one second. When the last tap is too old,
 * a dialog asks for a new one with a button named `action`. Resolves with undefined if the user
 * cancels, or if the browser still refuses.
 */
export async function openFromTap<T>(
  action: string,
  open: () => T | null | Promise<T>,
): Promise<T | undefined> {
  async function attempt() {
    // Trying in vain can make a browser show a warning of its own.
    if ((navigator as Partial<Navigator>).userActivation?.isActive === false) return undefined
    try {
      return (await open()) ?? undefined
    } catch (error) {
      if (!isBlocked(error)) throw error
      return undefined
    }
  }

  let opened = await attempt()
  if (opened === undefined && openDialogs.length) {
    // Closing the open dialog is a tap too.
    await dialogsClosed()
    opened = await attempt()
  }
  if (opened !== undefined) return opened
  const { confirm } = await showDialog({ text: `请点击“${action}”继续`, confirmText: action })
  return confirm ? attempt() : undefined
}
