/**
 * Opens every page with good, null-filled, bare, overlong and failing replies. `PAGES=<regex>` limits the
 * paths.
 */
import type { Page, Request } from '@playwright/test'
import { routeTable, textPagePath } from '../../src/routes'
import { alterReplies, type ReplyMode } from './alteredReplies'
import { expect, test } from './fixtures'
import { holderOf, resolveOpening } from './pageOpening'
import { basePage, visit } from './pageVisit'

const wanted = new RegExp(process.env['PAGES'] ?? '')
const built = routeTable
  .map((route) => route.path)
  .filter((path) => wanted.test(path) && path !== textPagePath)

const groupSize = 20
const groups = [...new Set(built.map(holderOf))].flatMap((phone) => {
  const paths = built.filter((path) => holderOf(path) === phone)
  return Array.from({ length: Math.ceil(paths.length / groupSize) }, (_, at) => ({
    phone,
    paths: paths.slice(at * groupSize, (at + 1) * groupSize),
  }))
})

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
          await page.goto(`/?${++documents}#${basePage}`)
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
