/**
 * Opens every page with good, null-filled, bare, overlong and failing replies. `PAGES=<regex>` limits the
 * paths.
 */
import type { Page, Request } from '@playwright/test'
import { routeTable } from '../../src/routes'
import { alterReplies, type ReplyMode } from './alteredReplies'
import { expect, test } from './fixtures'
import { holderOf, resolveOpening } from './pageOpening'

const wanted = new RegExp(process.env['PAGES'] ?? '')
const built = routeTable.map((route) => route.path).filter((path) => wanted.test(path))

const groupSize = 20
const groups = [...new Set(built.map(holderOf))].flatMap((phone) => {
  const paths = built.filter((path) => holderOf(path) === phone)
  return Array.from({ length: Math.ceil(paths.length / groupSize) }, (_, at) => ({
    phone,
    paths: paths.slice(at * groupSize, (at + 1) * groupSize),
  }))
})

/** A page without requests; the others open on top of it, which is cheaper than a new document. */
const base = '/pages/mine/about/index?base=1'

declare global {
  interface Window {
    /** Whether a script or style sheet is loading, or has finished since the last call. */
    isCodeArriving: () => Promise<boolean>
  }
}

/** A lazily loaded part shows nothing at first, so only its requests tell that it is missing. */
async function watchCode(page: Page) {
  const loading = new Set<Request>()
  let hasArrived = false
  const end = (request: Request) => loading.delete(request) && (hasArrived = true)
  page.on('request', (request) => /\.(js|css)$/.test(request.url()) && loading.add(request))
  page.on('requestfinished', end)
  page.on('requestfailed', end)
  page.on('domcontentloaded', () => loading.clear())
  await page.exposeFunction('isCodeArriving', () => {
    const isArriving = hasArrived || loading.size > 0
    hasArrived = false
    return isArriving
  })
}

/** Runs in the browser: opens a page, waits until it is quiet, inspects it and goes back. */
async function visit(given: { address: string; storage: object; mode: ReplyMode }) {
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
    ...(text.match(/.{0,12}(null|undefined|NaN|Invalid Date|\[object ).{0,12}/g) ?? []).map(
      (found) => `shows "${found}"`,
    ),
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

test.use({ expectedErrors: [''], reducedMotion: 'reduce' })

for (const { phone, paths } of groups) {
  test(`pages of ${phone || 'nobody'}, from ${paths[0]}`, async ({ page, desk, origin }) => {
    test.setTimeout(30000 + paths.length * 15000)
    const errors: string[] = []
    page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
    page.on('pageerror', (error) => errors.push(error.message))
    await watchCode(page)
    await page.addInitScript(alterReplies, 'good' as const)

    let token = ''
    if (phone) {
      await desk.post('message/read', { userName: phone })
      await page.goto(`/desk?login=${phone}&open=/pages/index`)
      await page.waitForURL(/#\/pages\/index/)
      token = (await desk.post<{ access_token: string }>('session', { userName: phone }))
        .access_token
    }

    const found: string[] = []
    let documents = 0
    let isAtBase = false
    for (const path of paths) {
      const opening = await resolveOpening(path, origin, token)
      const open = async (mode: ReplyMode) => {
        if (!isAtBase) {
          await page.goto(`/?${++documents}#${base}`)
          await page.locator('.page-shell > :first-child:not(:has(.page-late))').first().waitFor()
        }
        errors.length = 0
        const result = await page.evaluate(visit, { ...opening, mode })
        isAtBase = result.isBack
        for (const fault of new Set([...errors, ...result.faults])) {
          found.push(`${path} (${mode}): ${fault.split('\n')[0]}`)
        }
        return result
      }

      const good = await open('good')
      if (!good.sent) continue
      if ((await open('nulls')).hasNested) await open('hollow')
      const bare = await open('bare')
      if (bare.hasRetry && !good.hasRetry) found.push(`${path} (bare): shows a failure`)
      await open('long')
      const failing = await open('failing')
      if (failing.empties > good.empties) found.push(`${path} (failing): shows "暂无数据"`)
      const lost = good.lines.find((line) => line && !failing.lines.includes(line))
      if (lost && !failing.hasRetry) found.push(`${path} (failing): no retry for "${lost}"`)
    }
    expect(found.length, found.join('\n')).toBe(0)
  })
}
