import { wait } from './timers'

/** An address longer than this stays out of the browser's address line; the stack still holds it. */
const longestAddress = 1500
const storageKey = 'openPages'

interface Handlers {
  /** The user went back with the browser, to a stack of this length. */
  back(length: number): void
  /** The user typed another page's address. */
  open(address: string): void
}

/**
 * Keeps one entry of the browser's history for every open page. The page stack leads and never
 * waits; the browser follows one step after the other.
 */
export class BrowserHistory {
  private steps = Promise.resolve()
  private isMoving = false

  constructor(private readonly handlers: Handlers) {}

  /** The pages that were open before a reload, or the one that the address names. */
  restore(): string[] {
    const typed = this.typedAddress()
    const open = this.remembered()
    const at = this.depth()
    if (at !== undefined && open[at] && this.shorten(open[at]) === (typed || open[at])) {
      return open.slice(0, at + 1)
    }
    return typed ? [typed] : []
  }

  begin(open: string[]): void {
    this.write('replaceState', open)
    window.addEventListener('popstate', () => this.onPopState())
  }

  push(open: string[]): void {
    // A typed address has made its entry already.
    this.follow(() => this.write(this.depth() === undefined ? 'replaceState' : 'pushState', open))
  }

  replace(open: string[]): void {
    this.follow(() => this.write('replaceState', open))
  }

  restart(open: string[]): void {
    this.follow(async () => {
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

  /** The press on back was not taken: stands the browser where the stack is. */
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
      // Only a reload misses it.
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

  private async travel(to: number): Promise<void> {
    const from = this.depth() ?? to + 1
    if (from === to) return
    this.isMoving = true
    const { navigation } = window as Partial<Pick<Window, 'navigation'>>
    const index = (navigation?.currentEntry?.index ?? 0) + to - from
    const entry = navigation?.entries()[index]
    if (entry) await navigation!.traverseTo(entry.key).finished?.catch(() => {})
    else await this.stepTo(to)
    this.isMoving = false
  }

  /** Pages shown in frames leave entries of their own, so one step may not be enough. */
  private async stepTo(to: number): Promise<void> {
    for (let tries = 0; tries < 20 && this.depth() !== to; tries++) {
      const arrived = new Promise<void>((resolve) => {
        window.addEventListener('popstate', () => resolve(), { once: true })
      })
      window.history.go(to - (this.depth() ?? to + 1))
      await Promise.race([arrived, wait(1000)])
    }
  }

  private onPopState(): void {
    if (this.isMoving) return
    const depth = this.depth()
    if (depth !== undefined) return this.handlers.back(depth + 1)
    const typed = this.typedAddress()
    const open = this.remembered()
    // The address of the page on top, typed again, has only wiped its entry.
    if (typed === this.shorten(open.at(-1) ?? '')) this.replace(open)
    else this.handlers.open(typed)
  }
}
