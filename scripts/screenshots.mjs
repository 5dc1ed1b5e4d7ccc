/**
 * Takes the README's screenshots from a running stand-in (`npm start`) and writes them to docs/:
 * `node scripts/screenshots.mjs`. The stand-in is reset first. PORT is read as the host reads it.
 */
import { fileURLToPath } from 'node:url'
import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

const origin = `http://127.0.0.1:${process.env.PORT ?? 8080}`
const shots = [
  ['work', '13800000001', '/pages/work/index'],
  ['orders', '13800000001', '/pages/system/socialSources/driver/myOrder'],
  ['producer', '13800000021', '/pages/index'],
  ['transport', '13800000031', '/pages/system/transport/work/assignPlan/index'],
]

const { data: timezoneId } = await (await fetch(`${origin}/desk/timezone`)).json()
const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage({
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  isMobile: true,
  locale: 'zh-CN',
  timezoneId,
})

await page.request.post(`${origin}/desk/reset`, { data: {} })
for (const [name, userName, address] of shots) {
  // An unread announcement would cover the page.
  await page.request.post(`${origin}/desk/message/read`, { data: { userName } })
  await page.goto(`${origin}/desk?login=${userName}&open=${address}`)
  await page.waitForURL((url) => url.hash === `#${address}`)
  await page.waitForLoadState('networkidle')
  // Charts take a second to draw.
  await page.waitForTimeout(2000)
  const path = fileURLToPath(new URL(`../docs/${name}.png`, import.meta.url))
  await page.screenshot({ path })
  console.log(path)
}
await browser.close()
