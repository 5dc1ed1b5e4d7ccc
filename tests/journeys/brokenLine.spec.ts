import { once } from 'node:events'
import http, { type IncomingHttpHeaders, type RequestListener } from 'node:http'
import { type AddressInfo, connect } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { expect, test } from '@playwright/test'
import { expectNotice, openAddress, pullDown, startHost } from './fixtures'
import { openLine, testOverLine } from './line'
import { button, cards, choose, pickToday, top } from './steps'

// What the host does when a line breaks, and with the writes that a browser then repeats by itself.
test.describe.configure({ mode: 'default' })

let received: IncomingHttpHeaders[] = []
let respond: RequestListener
const upstream = http.createServer((request, response) => {
  received.push(request.headers)
  respond(request, response)
})
let server: string
let host: Awaited<ReturnType<typeof startHost>>

test.beforeAll(async () => {
  await once(upstream.listen(0, '127.0.0.1'), 'listening')
  server = `http://127.0.0.1:${(upstream.address() as AddressInfo).port}`
  host = await startHost({
    MAIN_SERVER: server,
    OIL_SERVER: server,
    NATIONAL_ORIGIN: server,
    // Never connects, since the server speaks plain HTTP.
    WEIGHING_SERVER: server.replace('http', 'https'),
  })
})

test.afterAll(async () => {
  await host.stop()
  upstream.close()
})

test.beforeEach(() => (received = []))

/** Sends a write as the app does; `cut` holds back what follows that many bytes. */
function write(id: string, { path = '/prod-api/save', size = 10, cut = 1000, user = 'A' }) {
  const headers = { 'x-write-id': id, 'x-session-cookie': user, 'content-length': size }
  const request = http.request(host.origin + path, {
    method: 'POST',
    headers: { ...headers, authorization: user },
  })
  request.on('error', () => {}).write(Buffer.alloc(Math.min(cut, size)))
  return request
}

async function written(...args: Parameters<typeof write>) {
  const [response] = (await once(write(...args), 'response')) as [http.IncomingMessage]
  if (response.headers['x-write-id'] !== args[0]) return 'unnamed'
  return `${response.statusCode} ${(await buffer(response)).length}`
}

test('a write is forwarded once, and its repeat gets the first response', async () => {
  // The server has the whole write when the phone is cut off.
  let finish: (() => void) | undefined
  respond = (request, response) =>
    void buffer(request).then(() => (finish = () => response.writeHead(201).end('saved')))
  const first = write('a', {})
  await expect.poll(() => finish).toBeDefined()
  first.destroy()
  const repeat = written('a', {})
  await new Promise((resolve) => setTimeout(resolve, 200))
  finish!()
  expect([await repeat, await written('a', {})]).toEqual(['201 5', '201 5'])
  expect(received).toHaveLength(1)
  expect(received[0]).not.toHaveProperty('x-write-id')

  respond = (_, response) => response.end('other')
  expect(await written('a', { user: 'B' })).toBe('200 5')
  expect(received).toHaveLength(2)
})

test('a write of which only a part arrived is forwarded again', async () => {
  const sizes: number[] = []
  respond = (request, response) =>
    void buffer(request).then(
      ({ length }) => (sizes.push(length), response.end()),
      () => sizes.push(-1),
    )
  for (const isNoticed of [true, false]) {
    const first = write(`part ${isNoticed}`, { size: 1000, cut: 900 })
    await expect.poll(() => received.length).toBe(1)
    if (isNoticed) {
      first.destroy()
      await expect.poll(() => sizes).toEqual([-1])
    }
    expect(await written(`part ${isNoticed}`, { size: 1000 })).toBe('200 0')
    await expect.poll(() => sizes.sort()).toEqual([-1, 1000])
    received = []
    sizes.length = 0
    first.destroy()
  }
})

test("a repeat never reaches the server, whatever the first one's outcome", async () => {
  const toLogin: RequestListener = (_, response) =>
    response.writeHead(302, { location: `${server}/login.jsp` }).end()
  const cases: [path: string, outcome: RequestListener, reply: string, repeated?: string][] = [
    ['/oil-server/save', toLogin, '401 0'],
    ['/prod-api/large', (_, response) => response.end(Buffer.alloc(9e6)), '200 9000000', '504 0'],
    ['/prod-api/broken', ({ socket }) => socket.destroy(), '502 102'],
    ['/prod-api/408', (_, response) => response.writeHead(408).end(), '504 0'],
    ['/prod-api/421', (_, response) => response.writeHead(421).end(), '504 0'],
  ]
  for (const [path, outcome, reply, repeated = reply] of cases) {
    received = []
    respond = (request, response) =>
      void request.resume().on('end', () => outcome(request, response))
    expect([await written(path, { path }), await written(path, { path })]).toEqual([
      reply,
      repeated,
    ])
    expect(received, path).toHaveLength(1)
  }
})

test('a write that found no server is forwarded when the server is back', async () => {
  upstream.once('clientError', (_, socket) => setTimeout(() => socket.destroy(), 500))
  const unconnected = () => written('unconnected', { path: '/weighing-server/save' })
  expect(await Promise.all([unconnected(), unconnected()])).toEqual(['unnamed', 'unnamed'])

  const { port } = upstream.address() as AddressInfo
  upstream.close()
  upstream.closeAllConnections()
  expect(await written('early', {})).toBe('unnamed')
  await once(upstream.listen(port, '127.0.0.1'), 'listening')
  respond = (_, response) => response.writeHead(503).end()
  expect(await written('early', {})).toBe('unnamed')
  respond = (_, response) => response.end('saved')
  expect(await written('early', {})).toBe('200 5')
})

test('a failed GET is not repeated', async () => {
  const statuses = []
  for (const outcome of [503, 0]) {
    respond = ({ socket }, response) =>
      void (outcome ? response.writeHead(outcome).end() : socket.destroy())
    statuses.push((await fetch(`${host.origin}/prod-api/updateBinding`)).status)
  }
  expect(statuses).toEqual([503, 502])
  expect(received).toHaveLength(2)
})

test('over HTTP/1.0 a response that breaks off does not look complete', async () => {
  const ends: string[] = []
  for (const isBroken of [false, true]) {
    let finish = () => {}
    respond = (_, response) => {
      response.write('part')
      finish = () => void (isBroken ? response.destroy() : response.end())
    }
    const socket = connect(Number(new URL(host.origin).port), '127.0.0.1')
    socket.on('end', () => ends.push('end')).on('error', () => ends.push('error'))
    socket.on('data', () => finish()).write('GET /prod-api/export HTTP/1.0\r\n\r\n')
    await new Promise((resolve) => socket.on('close', resolve))
  }
  expect(ends).toEqual(['end', 'error'])
})

test("a national page's own save reaches its system once", async ({ page }) => {
  const ways = {
    xhr: "var x = new XMLHttpRequest(); x.open('POST', '/save?xhr'); x.send('a=1')",
    fetch: "fetch('/save?fetch', { method: 'POST', body: 'a=1' })",
  }
  const buttons = Object.entries(ways).map(([name, code]) => `<button onclick="${code}">${name}`)
  const saved: string[] = []
  respond = async (request, response) => {
    const body = (await buffer(request)).toString()
    if (body) saved.push(`${request.url} ${body}`)
    response.writeHead(200, { 'content-type': 'text/html' }).end(buttons.join(''))
  }

  await page.goto(host.origin)
  const port = /"relayPort":(\d+)/.exec(await page.content())![1]
  const line = await openLine(`http://127.0.0.1:${port}`)
  await page.evaluate((src) => {
    document.body.replaceChildren(Object.assign(document.createElement('iframe'), { src }))
  }, `${line.origin}/new`)
  for (const name of Object.keys(ways)) {
    line.loseReply('/save')
    const saving = page.waitForResponse(/save/)
    await page.frameLocator('iframe').getByRole('button', { name }).click()
    expect((await saving).status()).toBe(200)
    expect(line.sent(`/save?${name}`)).toBe(2)
  }
  line.close()
  expect(saved).toEqual(['/save?xhr a=1', '/save?fetch a=1'])
})

for (const isBetween of [false, true]) {
  testOverLine(
    `a problem is reported once, ${isBetween ? 'with another save in between' : 'whoever answers'}`,
    async ({ page, logIn, line }) => {
      await logIn('13800000001')
      const pages = '/pages/system/socialSources/common/problemRecoder'
      await openAddress(page, `${pages}/problemFeedback`)
      const problems = page.getByRole('listitem')
      await expect(problems.first()).toBeVisible()
      const before = await problems.count()
      await button(page, '新增问题反馈').click()
      await choose(page, '反馈类型', '系统问题')
      await page.getByLabel('问题描述').fill('地磅读数不变')
      await choose(page, '紧急程度', '非常紧急')

      // The browser repeats the request by itself, and the log-in page of a WiFi answers.
      const submit = button(top(page), '提交')
      const isUnreadable = () =>
        expectNotice(page, '服务器返回的内容无法识别，请稍后再试。', () => submit.click())
      line.loseReply('/feedbackCenter ')
      line.intercept('/feedbackCenter ')
      await isUnreadable()
      line.intercept('/feedbackCenter ')
      await isUnreadable()

      if (isBetween) {
        await openAddress(page, '/pages/mine/info/edit')
        await top(page).getByLabel('用户昵称').fill('志强')
        await expectNotice(page, '修改成功', () => button(top(page), '提交').click())
        await page.goBack()
      }
      await submit.click()
      await expect(problems.first()).toContainText('地磅读数不变')
      await expect(problems).toHaveCount(before + 1)
      expect(line.sent('/feedbackCenter ')).toBe(4)
    },
  )
}

testOverLine(
  'a lost report is in the list, and its file is saved once',
  async ({ page, logIn, line }) => {
    const lose = (path: string) => (line.loseReply(path), line.intercept(path))
    await logIn('13800000041')
    await openAddress(page, '/pages/system/common/work/detectionManagement/environmentReport/index')
    await button(page, '手动添加').click()
    await page.getByLabel('分析单编码').fill('FX-1')
    await pickToday(page, '采样日期')
    lose('/handAdd ')
    await expectNotice(page, '服务器返回的内容无法识别', () => button(page, '提交').click())
    await page.goBack()
    await expect(cards(page).first()).toContainText('FX-1')
    await expect(page.getByText('列表（12）')).toBeVisible()

    lose('/fileAdd ')
    const choosing = page.waitForEvent('filechooser')
    await button(page, '附件上传').click()
    await (await choosing).setFiles({ name: '水.pdf', mimeType: '', buffer: Buffer.from('%PDF') })
    await button(page, '重新上传').click()
    await expect(cards(page).first()).toContainText('水.pdf')
    await expect(page.getByText('列表（13）')).toBeVisible()
  },
)

const reviews = '/pages/system/socialSources/common/reviewProcess/index'

testOverLine(
  'an approval counts once, although the home beneath reloads before the next try',
  async ({ page, logIn, line }) => {
    await logIn('13800000007')
    let reload = () => {}
    const hold = page.waitForRequest(/warnInfo\/list/)
    await page.route(/warnInfo\/list/, (route) => void (reload = () => void route.continue()))
    await pullDown(page)
    await hold
    await openAddress(page, reviews)
    await button(page, '利润测算审批').click()
    await cards(page).first().getByRole('heading').click()
    await button(page, '通过').click()
    await page.getByLabel('审批意见').fill('测算合理')
    line.loseReply('/approve')
    line.intercept('/approve')
    await expectNotice(page, '服务器返回的内容无法识别', () => button(page, '确认').click())
    const reloaded = page.waitForResponse(/warnInfo\/list/)
    reload()
    await (await reloaded).finished()
    await button(page, '通过').click()
    await expectNotice(page, '提交成功', () => button(page, '确认').click())
  },
)

testOverLine('a request that fails late leaves what was ticked since', async ({ page, logIn }) => {
  await logIn('13800000009')
  await openAddress(page, '/pages/system/socialSources/common/messageReminder')
  let fail = () => {}
  await page.route(/readAll/, (route) => void (fail = () => void route.fulfill({ body: '<p>' })))
  await button(page, '一键已读').click()
  await openAddress(page, reviews)
  await button(page, '出库申请').click()
  await cards(page).first().getByRole('checkbox').click()
  await expectNotice(page, '服务器返回的内容无法识别', async () => fail())
  await expect(page.getByText('已选1项')).toBeVisible()
})

testOverLine('a waste changed again after a lost reply is saved', async ({ page, logIn, line }) => {
  await logIn('13800000021')
  await openAddress(page, '/pages/system/waste/work/putWarehouseInfo/index')
  await page.getByRole('tab', { name: '登记记录' }).click()
  await button(page, '修改').first().click()
  await choose(page, '废物名称', '废油漆桶')
  const save = button(page, '确认登记')
  line.loseReply('/zcwfEdit ')
  line.intercept('/zcwfEdit ')
  await expectNotice(page, '服务器返回的内容无法识别', () => save.click())
  await choose(page, '废物名称', '废乳化液')
  await expectNotice(page, '提交成功！', () => save.click())
})
