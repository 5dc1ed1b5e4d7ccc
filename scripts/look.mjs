/**
 * Takes 390 × 844 screenshots of pages as a stand-in account sees them:
 *
 *   node scripts/look.mjs [--port 8080] [--replies empty,nulls] [--fault silent] PHONE PAGE…
 *
 * PHONE is an account, "-" for nobody, or "auto" for each page's usual holder. A page without a
 * query gets the one from tests/journeys/pageQueries.ts. `--replies` takes one picture for each of
 * good, empty, nulls, hollow, long and failing that it lists. Pictures go to test-results/look/, and
 * console errors are printed.
 */
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { register } from 'tsx/esm/api'
import { findBrowser } from './browser.mjs'

register()
const { alterReplies } = await import('../tests/journeys/alteredReplies.ts')
const { holderOf, resolveOpening } = await import('../tests/journeys/pageOpening.ts')

const args = process.argv.slice(2)
const option = (name, fallback) => {
  const at = args.indexOf(`--${name}`)
  return at < 0 ? fallback : args.splice(at, 2)[1]
}
const port = option('port', process.env.PORT ?? '8080')
const fault = option('fault')
const modes = option('replies', 'good').split(',')
const wait = Number(option('wait', '900'))
const [phone, ...pages] = args
const origin = `http://127.0.0.1:${port}`
const desk = async (path, body = {}) =>
  (
    await fetch(`${origin}/desk/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
  ).json()

const { data: timezoneId } = await (await fetch(`${origin}/desk/timezone`)).json()
const browser = await chromium.launch({ executablePath: findBrowser() })
const context = await browser.newContext({
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId,
})
context.on('console', (message) => {
  if (['error', 'warning'].includes(message.type()))
    console.log(`  ${message.type()}: ${message.text()}`)
})
context.on('weberror', (error) => console.log(`  ${error.error().message}`))

// The TypeScript loader wraps named functions in this helper, also in those sent to the browser.
await context.addInitScript('window.__name = (work) => work')

let current = '-'
let token = ''
async function logIn(account) {
  if (account === current) return
  current = account
  const page = await context.newPage()
  if (account === '-') {
    await page.goto(origin)
    await page.evaluate('localStorage.clear()')
  } else {
    await desk('message/read', { userName: account })
    await page.goto(`${origin}/desk?login=${account}&open=/pages/index`)
    await page.waitForURL(/#\/pages\/index/)
    token = (await desk('session', { userName: account })).data.access_token
  }
  await page.close()
}

mkdirSync('test-results/look', { recursive: true })
for (const given of pages) {
  const [path] = given.split('?')
  await logIn(phone === 'auto' ? holderOf(path) || '-' : phone)
  const plain = { address: given, storage: {} }
  const { address, storage } =
    given === path
      ? await resolveOpening(path, origin, token).catch(
          (error) => (console.log(error.message), plain),
        )
      : plain
  if (fault) await desk('faults', { kind: fault })
  for (const mode of modes) {
    const page = await context.newPage()
    await page.addInitScript(alterReplies, mode)
    await page.addInitScript((records) => {
      for (const [key, value] of records)
        globalThis.localStorage.setItem(key, JSON.stringify(value))
    }, Object.entries(storage))
    await page.goto(`${origin}/#${address}`)
    await page.waitForTimeout(wait)
    const name = [current, path.slice(1).replaceAll('/', '-'), fault, mode !== 'good' && mode]
    const file = `test-results/look/${name.filter(Boolean).join('-')}.png`
    await page.screenshot({ path: file })
    await page.close()
    console.log(file)
  }
  if (fault) await desk('faults/clear')
}
await browser.close()
