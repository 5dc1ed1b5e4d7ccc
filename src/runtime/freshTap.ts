import { showDialog } from './notices'

/** A blocked chooser rejects with one of these; a blocked tab is null. */
const isBlocked = (error: unknown) =>
  error instanceof DOMException && /^(NotAllowed|Security)Error$/.test(error.name)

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
  const attempt = async () => {
    try {
      return (await open()) ?? undefined
    } catch (error) {
      if (!isBlocked(error)) throw error
      return undefined
    }
  }
  // Trying in vain can make a browser show a warning of its own.
  const isFresh = (navigator as Partial<Navigator>).userActivation?.isActive !== false
  const opened = isFresh ? await attempt() : undefined
  if (opened !== undefined) return opened
  const { confirm } = await showDialog({ text: `请点击“${action}”继续`, confirmText: action })
  return confirm ? attempt() : undefined
}
