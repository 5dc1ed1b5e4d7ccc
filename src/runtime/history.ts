import { wait } from './timers'

/** Longer addresses are left out of the address bar; the stack still holds them. */
const longestAddress = 1500
const storageKey = 'openPages'
/** Browsers keep at least this many entries. Beyond it the length may stop growing. */
const longestHistory = 50

interface Handlers {
  /** Called on browser back with the new stack length; 0 leaves the app. */
  back(length: number): void
  /** Called when the user types another page's address. */
  open(address: string): void
}

/**
 * Keeps one browser history entry per open page. The page stack changes immediately; history
 * follows one queued step at a time.
 */
export class BrowserHistory {
  private steps = Promise.resolve()
  private isMoving = false
  private isGuarded = false
  /** The length of the history after the last push. Any more entries are a frame's. */
  private ownLength = 0

  constructor(private readonly handlers: Handlers) {}

  /** Returns the pages that were open before a reload, or the one in the address bar if accepted. */
  restore(accepts: (typed: string) => boolean): string[] {
    const typed = this.typedAddress()
    const open = this.remembered()
    const at = Math.min(this.depth() ?? -1, open.length - 1)
    if (open[at] && this.shorten(open[at]) === (typed || open[at])) {
      return open.slice(0, at + 1)
    }
    return typed && accepts(typed) ? [typed] : []
  }

  begin(open: string[]): void {
    if (this.depth() === open.length) this.backTo(open)
    else this.write('replaceState', open)
    window.addEventListener('popstate', () => this.onPopState())
  }

  push(open: string[]): void {
    this.follow(async () => {
      await this.catchUp(open.length - 2)
      // A typed address already has an entry, and the guard entry can be reused.
      const hasEntry = this.depth() === undefined || this.isGuarded
      this.isGuarded = false
      this.write(hasEntry ? 'replaceState' : 'pushState', open)
      this.ownLength = window.history.length
    })
  }

  /**
   * Drops the entries that a removed frame added to the top page's. Each would swallow a back
   * press. Only a push from the entry beneath removes them.
   */
  dropFrameEntries(open: string[]): void {
    this.follow(async () => {
      const { length } = window.history
      if (open.length < 2 || (length === this.ownLength && length < longestHistory)) return
      await this.travel(open.length - 2)
      this.write('pushState', open)
      this.ownLength = window.history.length
    })
  }

  replace(open: string[]): void {
    this.guard(false)
    this.follow(async () => {
      await this.catchUp(open.length - 1)
      this.write('replaceState', open)
    })
  }

  /**
   * Adds an extra entry while a popup is open on the bottom page, so that back closes the popup
   * instead of leaving the app.
   */
  guard(isWanted: boolean): void {
    this.follow(async () => {
      if (isWanted === this.isGuarded) return
      this.isGuarded = isWanted
      if (isWanted) window.history.pushState({ depth: 1 }, '')
      else await this.travel(0)
    })
  }

  restart(open: string[]): void {
    this.follow(async () => {
      this.isGuarded = false
      await this.travel(0)
      this.write('replaceState', open)
    })
  }

  backTo(open: string[]): void {
    this.follow(async () => {
      await this.travel(open.length - 1)
      this.write('replaceState', open)
    })
  }

  /** Moves the browser back in line with the stack after a page consumed the back press. */
  settleAt(open: string[]): void {
    this.follow(() => this.travel(open.length - 1))
  }

  leave(stayed: () => void): void {
    this.follow(async () => {
      window.history.go(-1 - (this.depth() ?? 0))
      await wait(600)
      stayed()
    })
  }

  private follow(step: () => void | Promise<void>): void {
    this.steps = this.steps.then(step).catch((error: unknown) => console.warn('history', error))
  }

  private depth(): number | undefined {
    return (window.history.state as { depth?: number } | null)?.depth
  }

  private shorten(address: string): string {
    return address.length > longestAddress ? address.slice(0, address.indexOf('?')) : address
  }

  private write(how: 'pushState' | 'replaceState', open: string[]): void {
    const address = open[open.length - 1] ?? ''
    window.history[how]({ depth: open.length - 1 }, '', `#${this.shorten(address)}`)
    try {
      sessionStorage.setItem(storageKey, JSON.stringify(open))
    } catch {
      // Only restoring after a reload is affected.
    }
  }

  private remembered(): string[] {
    try {
      return JSON.parse(sessionStorage.getItem(storageKey) ?? '[]') as string[]
    } catch {
      return []
    }
  }

  private typedAddress(): string {
    return window.location.hash.slice(1)
  }

  /** The browser is an entry behind when the back press that closed a dialog also opens a page. */
  private async catchUp(to: number): Promise<void> {
    if ((this.depth() ?? to) < to) await this.travel(to)
  }

  private async travel(to: number): Promise<void> {
    const from = this.depth() ?? to + 1
    if (from === to) return
    this.isMoving = true
    const { navigation } = window as Partial<Pick<Window, 'navigation'>>
    const index = (navigation?.currentEntry?.index ?? 0) + to - from
    const entry = navigation?.entries()[index]
    if (entry) await this.move(() => navigation!.traverseTo(entry.key).finished)
    else await this.stepTo(to)
    this.isMoving = false
  }

  /** Frames add history entries of their own, so one step may not be enough. */
  private async stepTo(to: number): Promise<void> {
    for (let tries = 0; tries < 20 && this.depth() !== to; tries++) {
      await this.move(() => window.history.go(to - (this.depth() ?? to + 1)))
    }
  }

  /** Resolves on the navigation event, which may fire after the move itself. */
  private async move(go: () => unknown): Promise<void> {
    const told = new Promise<void>((resolve) => {
      window.addEventListener('popstate', () => resolve(), { once: true })
    })
    await Promise.resolve(go()).catch(() => {})
    await Promise.race([told, wait(1000)])
  }

  private onPopState(): void {
    if (this.isMoving) return
    const depth = this.depth()
    if (depth === 0 && this.isGuarded) {
      this.isGuarded = false
      return this.handlers.back(0)
    }
    if (depth !== undefined) return this.handlers.back(depth + 1)
    const typed = this.typedAddress()
    const open = this.remembered()
    // Retyping the top page's address only clears its history state.
    if (typed === this.shorten(open.at(-1) ?? '')) this.replace(open)
    else this.handlers.open(typed)
  }
}
