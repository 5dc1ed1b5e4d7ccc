import { once } from 'node:events'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import type { Page } from '@playwright/test'
import { expect, openAddress, startHost, test as base } from './fixtures'
import { button, top } from './steps'

// A national site of this test's own, written as old sites are: GBK, a session cookie, inner frames.

const savePath = '/transServer/commonBill/saveDetail'
const gbk = '\xc1\xaa\xb5\xa5'

interface Site {
  origin: string
  app: string
  /** The markup of each path. Any other path is a page that saves. */
  pages: Record<string, string>
  /** The response headers of the paths that are not pages. */
  headers: Record<string, Record<string, string>>
  /** Bodies are read as latin1. */
  received: { url: string; type?: string; body: string }[]
}

const savingPage = `<button id="save" onclick="fetch('${savePath}', { method: 'POST' })">save</button>`

const test = base.extend<{ reports: unknown[] }, { site: Site }>({
  site: [
    async ({ origin }, use) => {
      const server = http.createServer(async (request, response) => {
        const { url = '', headers } = request
        const body = (await buffer(request)).toString('latin1')
        site.received.push({ url, type: headers['content-type'], body })
        if (url.endsWith('?cut')) return request.socket.destroy()
        if (site.headers[url]) {
          return response.writeHead(200, site.headers[url]).end(site.pages[url], 'latin1')
        }
        if (url.startsWith(savePath)) {
          // The second byte of this GBK character is a backslash.
          const saved = '{"countryPlanNo":"GJ1","name":"\xd5\x5c"}'
          response.writeHead(headers.cookie === 'session=1' ? 200 : 403, {
            'content-type': 'application/json;charset=GBK',
          })
          return response.end(url.endsWith('?broken') ? '<html>' : saved, 'latin1')
        }
        response.writeHead(200, {
          'content-type': 'text/html; charset=GBK',
          'set-cookie': 'session=1; Path=/',
          'x-frame-options': 'SAMEORIGIN',
        })
        response.end(`<title>${gbk}</title>${site.pages[url] ?? savingPage}`, 'latin1')
      })
      await once(server.listen(0, '127.0.0.1'), 'listening')
      const national = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
      const host = await startHost({
        MAIN_SERVER: origin,
        NATIONAL_ORIGIN: national,
        SITE_URL: `${national}/new`,
      })
      const site: Site = {
        origin: national,
        app: host.origin,
        pages: {},
        headers: {},
        received: [],
      }
      await use(site)
      await host.stop()
      server.close()
    },
    { scope: 'worker' },
  ],

  /** Signs in on the site's host, and collects the steps that the app reports. */
  reports: [
    async ({ page, logIn, site }, use) => {
      Object.assign(site, { pages: {}, headers: {}, received: [] })
      await logIn('13800000001')
      const session = await page.evaluate(() => ({ ...localStorage }))
      await page.goto(`${site.app}/manifest.webmanifest`)
      await page.evaluate((stored) => void Object.assign(localStorage, stored), session)
      await page.goto(`${site.app}/#/pages/index`)
      await top(page).waitFor()
      const reports: unknown[] = []
      await page.route('**/updateJoin', (route) => {
        reports.push(route.request().postDataJSON())
        const data = { redirectAppUrl: `${site.origin}/start` }
        return route.fulfill({ json: { code: 200, data } })
      })
      await use(reports)
    },
    { auto: true },
  ],
})

// A scripted click that cannot be cancelled is opened by the app, and blocked by the browser.
test.use({ expectedErrors: ['Blocked opening'] })

const outer = (page: Page) => top(page).frameLocator('iframe')
const heading = (page: Page, name: string) => top(page).getByRole('heading', { name })
const pressBackKey = (page: Page) => page.evaluate(() => history.back())

async function relayOf(site: Site) {
  const port = /"relayPort":(\d+)/.exec(await (await fetch(site.app)).text())![1]
  return `http://127.0.0.1:${port}`
}

async function openReport(page: Page, site: Site) {
  await page.evaluate(() => {
    Object.assign(localStorage, { generationId: '"G1"', pageType: '"LDADDQR"' })
  })
  const url = encodeURIComponent(`${site.origin}/new`)
  await openAddress(page, `/pages/common/webview/index?url=${url}`)
}

async function expectOneReport(page: Page, reports: unknown[]) {
  await expect(heading(page, '联单运输开始上报')).toBeVisible()
  expect(reports).toEqual([{ id: 'G1', countryPlanNo: 'GJ1', nationalStatus: 'LDADDQR' }])
  await expect(page.getByRole('alertdialog')).toBeHidden()
}

const onTap = (code: string) =>
  `<button id="go" type="button" onclick="go()">go</button><script>function go() { ${code} }</script>`

const writtenFrame = (markup: string) => `<body><script>
  var frame = document.body.appendChild(document.createElement('iframe'))
  frame.contentDocument.write(${JSON.stringify(markup).replaceAll('</', '<\\/')})
</script>`

/** The documents that can hold the markup under test: their pages and their frame locator. */
const places = {
  'the page': { pages: (markup: string) => ({ '/new': markup }), frame: outer },
  'an inner frame': {
    pages: (markup: string) => ({ '/new': '<iframe src="/inner"></iframe>', '/inner': markup }),
    frame: (page: Page) => outer(page).frameLocator('iframe'),
  },
  'a written frame': {
    pages: (markup: string) => ({ '/new': writtenFrame(markup) }),
    frame: (page: Page) => outer(page).frameLocator('iframe'),
  },
}

const link = (attributes: string) => `<a id="go" href="/next" ${attributes}>go</a>`
const detachedLink = `var a = document.createElement('a'); a.href = '/next'; a.target = '_blank';`

const waysOn = {
  _blank: link('target="_blank"'),
  _TOP: link('target="_TOP" onclick="event.stopPropagation()"'),
  _parent: link('target="_parent"'),
  'unknown name, set by a handler': link(`onclick="this.target = 'detail'"`),
  'base target': `<base target="_blank">${link('')}`,
  formtarget: '<form action="/next"><button id="go" formtarget="_top">go</button></form>',
  'form.submit()': `<form action="/next" target="_blank"><input name="target"></form>
    ${onTap('document.forms[0].submit()')}`,
  'detached link': onTap(`${detachedLink} a.click()`),
  'detached link, by event': onTap(`${detachedLink} a.dispatchEvent(new MouseEvent('click'))`),
  'open()': onTap(`window.open('/next', 'detail', 'width=600').focus()`),
  'open() in _top': onTap(`window.open('/next', '_top')`),
  'open(), then location': onTap(`window.open('').location = '/next'`),
  'open(), later location.href': onTap(
    `var w = window.open('about:blank'); setTimeout(function () { w.location.href = '/next' })`,
  ),
}

for (const [place, { pages, frame }] of Object.entries(places)) {
  test(`new windows and _top open in the app's frame, from ${place}`, async ({
    page,
    site,
    reports,
  }) => {
    test.slow()
    for (const [way, markup] of Object.entries(waysOn)) {
      await test.step(way, async () => {
        site.pages = pages(markup)
        reports.length = 0
        await openReport(page, site)
        await frame(page).locator('#go').click()
        await outer(page).locator('#save').click()
        await expectOneReport(page, reports)
        expect(page.context().pages()).toHaveLength(1)
        await button(top(page), '返回').click()
        await button(page, '离开').click()
        await expect(page).toHaveURL(/#\/pages\/index$/)
      })
    }
  })
}

test('a menu frame drives its neighbour, and a link that the page handles stays put', async ({
  page,
  site,
}) => {
  site.pages = {
    '/new': '<frameset rows="*,*"><frame src="/menu"><frame name="main" src="/empty"></frameset>',
    '/menu': `${link('target="main"')}
      <a id="tab" href="/never" target="navTab">tab</a>
      <script>onclick = function (e) { if (e.target.target == 'navTab') return false }</script>`,
    '/empty': '',
  }
  await openReport(page, site)
  const menu = outer(page).frameLocator('[src="/menu"]')
  await menu.locator('#tab').click()
  await menu.locator('#go').click()
  await expect(outer(page).frameLocator('[name=main]').locator('#save')).toBeVisible()
  expect(site.received.map(({ url }) => url)).not.toContain('/never')
})

test("an inner frame's form reaches _top with its GBK text, file and button", async ({
  page,
  site,
}) => {
  const { pages, frame } = places['an inner frame']
  site.pages =
    pages(`<form action="/next" method="post" enctype="multipart/form-data" target="_top">
    <input name="action" value="${gbk}"><input name="submit" type="file">
    <button id="go" name="step" value="2">go</button></form>`)
  await openReport(page, site)
  const file = { name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('ticket') }
  await frame(page).locator('[type=file]').setInputFiles(file)
  await frame(page).locator('#go').click()
  await expect(outer(page).locator('#save')).toBeVisible()
  expect(site.received.filter(({ url }) => url === '/next').map(({ body }) => body)).toEqual([
    expect.stringMatching(`"action"\\s+${gbk}[^]*"a.txt"[^]*ticket[^]*"step"\\s+2`),
  ])
})

const xhr = (onDone: string, setUp = '', isAsync = true) => `var x = new XMLHttpRequest()
  x.onreadystatechange = function () { if (x.readyState == 4) { ${onDone} } }
  x.open('post', '${savePath}', ${isAsync}); ${setUp}; x.send('a=1')`
const close = 'frameElement.remove()'

const saves = {
  fetch: `fetch('${savePath}', { method: 'POST' }).then(function () { ${close} })`,
  XHR: xhr(close),
  'synchronous XHR': `${xhr('', '', false)}; if (x.status == 200) ${close}`,
  'XHR for a blob': xhr(close, `x.responseType = 'blob'`),
  'XHR for bytes': xhr(close, `x.responseType = 'arraybuffer'`),
}

for (const place of ['an inner frame', 'a written frame'] as const) {
  test(`a save is reported although ${place} closes on the answer`, async ({
    page,
    site,
    reports,
  }) => {
    for (const [way, code] of Object.entries(saves)) {
      await test.step(way, async () => {
        site.pages = places[place].pages(onTap(code))
        reports.length = 0
        await openReport(page, site)
        await places[place].frame(page).locator('#go').click()
        await expectOneReport(page, reports)
      })
    }
  })
}

test('a reused XHR reports each save once, and nothing else', async ({ page, site }) => {
  site.pages['/new'] = onTap(`var urls = ['/list', '${savePath}', '/list']
    ${xhr(`if (urls.length) { x.open('post', urls.shift()); x.send() }
      else parent.postMessage('done', '*')`)}`)
  // The app takes one report at a time, so duplicates show only in the messages.
  await page.route('**/updateJoin', () => {})
  await openReport(page, site)
  const messages = await page.evaluateHandle(() => {
    const texts: string[] = []
    addEventListener('message', ({ data }) => texts.push(/api[A-Z]\w+|^done/.exec(data)?.[0] ?? ''))
    return texts
  })
  await outer(page).locator('#go').click()
  await expect
    .poll(async () => (await messages.jsonValue()).filter(Boolean))
    .toEqual(['apiResponse', 'apiResponse', 'done'])
})

test.describe('a save without a readable answer', () => {
  test.use({ expectedErrors: ['net::ERR_FAILED', 'status of 502'] })

  for (const [title, query] of [
    ['解析失败', 'broken'],
    ['请求失败', 'lost'],
    ['请求失败', 'cut'],
  ]) {
    test(`shows ${title} for a ${query} one, although its frame closes`, async ({ page, site }) => {
      const { pages, frame } = places['an inner frame']
      const setUp = `x.open('post', '${savePath}?${query}'); x.responseType = 'json'`
      site.pages = pages(onTap(xhr(close, setUp)))
      await page.route(/\?lost$/, (route) => route.abort())
      await openReport(page, site)
      await frame(page).locator('#go').click()
      await expect(page.getByRole('alertdialog')).toContainText(title!)
    })
  }

  test('shows one dialog for a row of failures', async ({ page, site }) => {
    const save = `fetch('${savePath}?broken', { method: 'POST' })`
    site.pages['/new'] = `<button id="go" onclick="${`${save};`.repeat(3)}">go</button>`
    await openReport(page, site)
    await outer(page).locator('#go').click()
    await page.getByRole('alertdialog').getByRole('button').click()
    await expect(page.getByRole('alertdialog')).toBeHidden()
    expect(site.received.filter(({ url }) => url.startsWith(savePath))).toHaveLength(3)
  })
})

test('a page saves without a type, with its own JSON, a set domain and a script labelled as HTML', async ({
  page,
  site,
  reports,
}) => {
  site.headers = {
    '/new': { 'set-cookie': 'session=1' },
    '/save.jsp': { 'content-type': 'text/html' },
  }
  site.pages = {
    '/new': `<html><script src="/save.jsp"></script>${onTap('send()')}`,
    '/save.jsp': `var JSON = {}; document.domain = 'national.example'
      var send = function () { ${xhr('')} }`,
  }
  await openReport(page, site)
  await outer(page).locator('#go').click()
  await expectOneReport(page, reports)
})

test('a page in a tab of its own cannot be filled in', async ({ page, site }) => {
  await page.goto(`${await relayOf(site)}/new`, { waitUntil: 'commit' })
  await expect(page.getByText('回到应用中填写')).toBeVisible()
  await expect(page.locator('#save')).toHaveCount(0)
})

test('addresses in data lead to the relay, and files pass unchanged', async ({ site }) => {
  const relay = await relayOf(site)
  const html = { 'content-type': 'text/html' }
  const cases: [headers: Record<string, string>, start: string, origin: string][] = [
    [html, '', relay],
    [{ 'content-type': 'text/plain' }, '', relay],
    [{ 'content-type': 'text/xml' }, '', relay],
    [{}, '', relay],
    [{}, '\0', site.origin],
    [{ ...html, 'content-disposition': 'attachment; filename=a.xls' }, '', site.origin],
  ]
  for (const [headers, start, origin] of cases) {
    site.headers['/data'] = headers
    site.pages['/data'] = `${start}${site.origin}/next`
    expect(await (await fetch(`${relay}/data`)).text()).toBe(`${start}${origin}/next`)
  }
})

test('the relay passes any body and content type unchanged', async ({ site }) => {
  const relay = await relayOf(site)
  const types = ['application/json;charset:utf-8', 'application/json, charset=utf-8', 'json', '']
  for (const method of ['POST', 'PUT', 'DELETE']) {
    for (const type of [...types, 'multipart/form-data; boundary=a', undefined]) {
      await fetch(relay + savePath, {
        method,
        headers: type === undefined ? {} : { 'content-type': type },
        body: Buffer.from(gbk, 'latin1'),
      })
      expect(site.received.pop()).toEqual({ url: savePath, type, body: gbk })
    }
  }
})

test.describe('after moving about in a frame', () => {
  const step = (to: string) => `<a id="${to}" href="/${to}">go</a>`
  const beneath = /#\/pages\/work\/index$/

  async function moveAbout(page: Page) {
    await outer(page).locator('#second').click()
    await outer(page).locator('#third').click()
    await outer(page).locator('#save').waitFor()
  }

  test.beforeEach(async ({ page, site }) => {
    site.pages = { '/new': step('second'), '/start': step('second'), '/second': step('third') }
    await openAddress(page, '/pages/work/index')
  })

  for (const way of ['key', 'arrow']) {
    test(`one press of the back ${way} leaves 提交订单`, async ({ page, site }) => {
      await openReport(page, site)
      for (const next of ['联单运输开始上报', '提交订单']) {
        await moveAbout(page)
        await outer(page).locator('#save').click()
        await expect(heading(page, next)).toBeVisible()
      }
      await expect(page.getByText('请向门店出示二维码')).toBeVisible()
      await expect(page).toHaveURL(/submitOrder/)
      await (way === 'key' ? pressBackKey(page) : button(top(page), '返回').click({ delay: 500 }))
      await expect(page).toHaveURL(/#\/pages\/index$/)
      await expect(page.locator('.page-shell')).toHaveCount(1)
      await pressBackKey(page)
      await expect(page).toHaveURL(/webmanifest$/)
    })
  }

  test('one press leaves the next national page', async ({ page, site }) => {
    await openReport(page, site)
    await moveAbout(page)
    await outer(page).locator('#save').click()
    await outer(page).locator('#second').waitFor()
    await pressBackKey(page)
    await button(page, '离开').click()
    await expect(page).toHaveURL(beneath)
    await expect(page.locator('iframe')).toHaveCount(0)
  })

  test('a closed web application leaves no presses behind', async ({ page, site }) => {
    await page.route(`${site.origin}/*`, async (route) => {
      const body = site.pages[new URL(route.request().url()).pathname] ?? savingPage
      await route.fulfill({ contentType: 'text/html', body })
    })
    await openAddress(page, '/pages/mine/about/index')
    await button(top(page), /^ICP备案号/).click()
    await moveAbout(page)
    await pressBackKey(page)
    await expect(outer(page).locator('#third')).toBeVisible()
    await button(top(page), '关闭').click()
    await expect(page).toHaveURL(/about\/index$/)
    await pressBackKey(page)
    await expect(page).toHaveURL(beneath)
  })
})

test('a site that forbids framing opens in the browser', async ({ page, expectedErrors }) => {
  expectedErrors.push('X-Frame-Options')
  await openAddress(page, '/pages/mine/about/index')
  await button(top(page), /^ICP备案号/).click()
  const [tab] = await Promise.all([
    page.waitForEvent('popup'),
    top(page).getByRole('link', { name: '在浏览器中打开' }).click(),
  ])
  await expect(tab.locator('#save')).toBeVisible()
})
