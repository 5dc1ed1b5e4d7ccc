import { inject } from 'vue'
import { emitEvent, onEvent } from './events'
import { onPageHide, onPageShow, type Page, pageKey, topPage } from './pages'

const changed = 'refreshPage'
let changes = 0

/**
 * Tells every open page that a record has changed. The page on top reloads at once, each page
 * beneath when it is next shown. Pass a page that is about to leave, or that reloads by itself, as
 * `except`.
 */
export function refreshPages(...except: (Page | undefined)[]): void {
  changes++
  emitEvent(changed, except)
}

let isRecheck = false
/** True while the page on top reloads for `recheckPages`. */
export const isRechecking = () => isRecheck

/**
 * Reloads the pages after a save that may or may not have been recorded. The page on top keeps what
 * the user has searched and typed there, and an approval list its ticks.
 */
export function recheckPages(...except: (Page | undefined)[]): void {
  isRecheck = true
  try {
    refreshPages(...except)
  } finally {
    isRecheck = false
  }
}

/**
 * Runs `reload` after each `refreshPages`, once the page is on top. `onReturn` runs when the page is
 * shown again and nothing has changed.
 */
export function onRefresh(reload: () => unknown, onReturn?: () => unknown): void {
  const page = inject(pageKey, undefined)
  let seen = changes
  let wasHidden = false

  function catchUp() {
    if (page && page !== topPage.value) return
    const work = seen === changes ? wasHidden && onReturn : reload
    seen = changes
    wasHidden = false
    if (work) void work()
  }
  onPageHide(() => (wasHidden = true))
  onPageShow(catchUp)
  onEvent(changed, (except) => {
    if (!page || !(except as unknown[]).includes(page)) catchUp()
    // An earlier change still has to be shown.
    else if (seen === changes - 1) seen = changes
  })
}
