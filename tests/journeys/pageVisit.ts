import type { ReplyMode } from './alteredReplies'

/** A page without requests; the others open on top of it, which is cheaper than a new document. */
export const basePage = '/pages/mine/about/index?base=1'

declare global {
  interface Window {
    /** Whether a script or style sheet is loading, or has finished since the last call. */
    isCodeArriving: () => Promise<boolean>
  }
}

/** Runs in the browser: opens a page, waits until it is quiet, inspects it and goes back. */
export async function visit(given: { address: string; storage: object; mode: ReplyMode }) {
  const pause = () => new Promise((resolve) => setTimeout(resolve, 20))
  const top = () => document.querySelector<HTMLElement>('.page-shell:not(.is-beneath)')!
  const isLoading = () =>
    window.traffic.pending > 0 ||
    !!top().querySelector('.page-late.is-waiting, .list-waiting') ||
    !!document.querySelector('.notice-mask')

  /** The touch target includes an invisible `::after` around a small control. */
  function isTooSmall(control: Element) {
    const { width, height } = (control.closest('label') ?? control).getBoundingClientRect()
    const around = getComputedStyle(control, '::after')
    const isShort = (own: number, added: string) => Math.max(own, parseFloat(added) || 0) < 43.5
    return width > 0 && (isShort(width, around.width) || isShort(height, around.height))
  }

  const stored = { ...localStorage }
  for (const [key, value] of Object.entries(given.storage)) {
    localStorage.setItem(key, JSON.stringify(value))
  }
  Object.assign(window.traffic, { mode: given.mode, sent: 0, hasNested: false })
  const basePage = top()
  location.hash = given.address

  const deadline = Date.now() + 10000
  for (let quiet = 0; quiet < 3 && Date.now() < deadline;) {
    await pause()
    const isArriving = await window.isCodeArriving()
    quiet = isArriving || top() === basePage || isLoading() ? 0 : quiet + 1
  }

  const shell = top()
  const inputs = [...shell.querySelectorAll<HTMLInputElement>('input, textarea')]
  const text = [document.body.innerText, ...inputs.map((input) => input.value)].join('\n')
  const faults = [
    ...(
      text.match(/.{0,12}(null|undefined|NaN|Invalid Date|\[object |\dT\d\d:).{0,12}/g) ?? []
    ).map((found) => `shows "${found}"`),
    ...[...shell.querySelectorAll('img')]
      .filter((picture) => picture.src && picture.complete && !picture.naturalWidth)
      .map((picture) => `no picture: ${picture.src}`),
  ]
  const isWide = (box: Element) => box.scrollWidth > box.clientWidth + 1
  if ([shell, ...shell.querySelectorAll('.frame-body')].some(isWide))
    faults.push('scrolls sideways')
  if (shell.querySelector('.injected')) faults.push('renders markup from the server')
  if (given.mode === 'good') {
    // The target of a card's title is the whole card.
    const controls = shell.querySelectorAll('button:enabled:not(.list-card h3 > *), input:enabled')
    for (const control of [...controls].filter(isTooSmall))
      faults.push(`touch target under 44 px: ${control.outerHTML.slice(0, 120)}`)
  }
  if (isLoading()) faults.push('never stops loading')
  const { sent, hasNested } = window.traffic
  // Without digits, so that a clock does not make two visits differ.
  const lines = shell.innerText.replace(/\d/g, '').split('\n')
  const hasRetry = [...shell.querySelectorAll('button')].some((button) =>
    /重试|重新加载/.test(button.innerText),
  )

  window.traffic.mode = 'good'
  if (basePage.isConnected) history.back()
  for (let tries = 0; tries < 25 && basePage.isConnected && top() !== basePage; tries++)
    await pause()
  localStorage.clear()
  Object.assign(localStorage, stored)
  const isBack = top() === basePage && !document.querySelector('.notice-layer, .notice-mask')
  const empties = text.split('暂无数据').length - 1
  return { faults, sent, hasNested, isBack, empties, lines, hasRetry }
}
