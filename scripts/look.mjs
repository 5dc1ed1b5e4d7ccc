/**
 * Takes pictures of pages as a person of the stand-in sees them, 390 by 844:
 *
 *   node scripts/look.mjs [--port 8080] [--fault silent] PHONE /pages/index [/pages/mine/index …]
 *
 * PHONE is an account, or "-" for nobody. Pictures go to test-results/look/; what the console says is
 * printed.
 */
import { mkdirSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

const args = process.argv.slice(2)
const option = (name, fallback) => {
  const at = args.indexOf(`--${name}`)
  return at < 0 ? fallback : args.splice(at, 2)[1]
}
const port = option('port', process.env.PORT ?? '8080')
const fault = option('fault')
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

const browser = await chromium.launch({ executablePath: findBrowser() })
const context = await browser.newContext({
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
})
context.on('console', (message) => {
  if (['error', 'warning'].includes(message.type()))
    console.log(`  ${message.type()}: ${message.text()}`)
})
context.on('weberror', (error) => console.log(`  ${error.error().message}`))

if (phone !== '-') {
  await desk('message/read', { userName: phone })
  const page = await context.newPage()
  await page.goto(`${origin}/desk?login=${phone}&open=/pages/index`)
  await page.waitForURL(/#\/pages\/index/)
  await page.close()
}
if (fault) await desk('faults', { kind: fault })

mkdirSync('test-results/look', { recursive: true })
for (const address of pages) {
  const page = await context.newPage()
  await page.goto(`${origin}/#${address}`)
  await page.waitForTimeout(wait)
  const name = address.replace(/^\/|\?.*$/g, '').replaceAll('/', '-')
  const file = `test-results/look/${phone}-${name}${fault ? `-${fault}` : ''}.png`
  await page.screenshot({ path: file })
  await page.close()
  console.log(file)
}
if (fault) await desk('faults/clear')
await browser.close()
