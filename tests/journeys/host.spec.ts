import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import http, { type IncomingHttpHeaders, type RequestListener } from 'node:http'
import https from 'node:https'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { gunzipSync, gzipSync } from 'node:zlib'
import { expect, test } from '@playwright/test'
import { startHost } from './fixtures'

// The host against servers of this test's own, which misbehave in ways the stand-in does not.
test.describe.configure({ mode: 'default' })

type Name = 'main' | 'oil' | 'map' | 'files' | 'national' | 'stranger' | 'selfSigned'

const origins = {} as Record<Name, string>
const servers: http.Server[] = []
let received: { name: Name; url: string; headers: IncomingHttpHeaders }[] = []
let respond: RequestListener
let host: Awaited<ReturnType<typeof startHost>>

const mapKey = 'key-of-the-map-service'
const token = { authorization: 'Bearer secret' }

/** A key and its certificate, which nobody trusts. */
const selfSigned = readFileSync('tests/journeys/selfSigned.pem')

async function listen(name: Name) {
  const isSecure = name === 'selfSigned'
  const server = isSecure
    ? https.createServer({ key: selfSigned, cert: selfSigned })
    : http.createServer({ maxHeaderSize: 1e6 })
  server.on('request', (request: http.IncomingMessage, response: http.ServerResponse) => {
    received.push({ name, url: request.url!, headers: request.headers })
    respond(request, response)
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  servers.push(server)
  origins[name] = `http${isSecure ? 's' : ''}://127.0.0.1:${(server.address() as AddressInfo).port}`
}

/** Sends a GET with the request target exactly as given. The body is read as latin1. */
async function get(path: string, headers: Record<string, string> = {}, origin = host.origin) {
  const request = http.get(origin, { path, headers })
  const [response] = (await once(request, 'response')) as [http.IncomingMessage]
  const body = (await buffer(response)).toString('latin1')
  return { status: response.statusCode, headers: response.headers, body }
}

function respondWith(
  status: number,
  headers: http.OutgoingHttpHeaders,
  body: string | Buffer = '',
) {
  respond = (_request, response) => void response.writeHead(status, headers).end(body)
}

const relayOrigin = async () =>
  `http://127.0.0.1:${/"relayPort":(\d+)/.exec((await get('/')).body)?.[1]}`

const fileRoute = (url: string) => `/file-server?url=${encodeURIComponent(url)}`

const placeSearch = '/map-server/v3/place/text'

/** A path on each route that forwards, with the origin that serves it. */
const everyRoute = async (): Promise<[string, string][]> => [
  ['/prod-api/x', host.origin],
  ['/oil-server/x', host.origin],
  [placeSearch, host.origin],
  [fileRoute(`${origins.files}/x`), host.origin],
  ['/national/x', await relayOrigin()],
]

test.beforeAll(async () => {
  const names = ['main', 'oil', 'map', 'files', 'national', 'stranger', 'selfSigned'] as const
  await Promise.all(names.map(listen))
  host = await startHost({
    MAIN_SERVER: origins.main,
    OIL_SERVER: origins.oil,
    WEIGHING_SERVER: origins.selfSigned,
    MAP_SERVER: origins.map,
    MAP_SERVICE_KEY: mapKey,
    FILE_ORIGINS: origins.files,
    NATIONAL_ORIGIN: origins.national,
  })
})

test.afterAll(async () => {
  await host.stop()
  for (const server of servers) server.close()
})

test.beforeEach(() => {
  received = []
  respondWith(200, { 'content-type': 'application/json' }, '{"code":200}')
})

test("with real servers all of the app's code is served, and none of the desk's", async () => {
  test.slow()
  type Chunk = { file: string } & Partial<Record<'css' | 'imports' | 'dynamicImports', string[]>>
  const chunks: Record<string, Chunk> = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8'))
  const simulated = /runtime\/desk(Phone|Radio)/
  const ofApp = new Set(['index.html'])
  for (const name of ofApp) {
    const { imports = [], dynamicImports = [] } = chunks[name]!
    for (const next of [...imports, ...dynamicImports]) if (!simulated.test(next)) ofApp.add(next)
  }
  const ofDesk = Object.keys(chunks).filter((name) => /^desk\//.test(name) || simulated.test(name))
  const filesOf = (names: Iterable<string>) =>
    new Set([...names].flatMap((name) => [chunks[name]!.file, ...(chunks[name]!.css ?? [])]))
  async function served(paths: Iterable<string>) {
    const found = []
    for (const path of paths) if ((await get(`/${path}`)).status === 200) found.push(path)
    return found
  }

  expect(await served(filesOf(ofApp))).toEqual([...filesOf(ofApp)])
  const { file } = chunks['desk/index.html']!
  const detours = ['../', '%2e%2e/', '..%2f', '..%5c'].map((up) => `assets/${up}${file}`)
  expect(await served([...filesOf(ofDesk), ...detours, 'desk', 'desk/gallery'])).toEqual([])
})

test('a server with an untrusted certificate never gets the token', async () => {
  expect((await get('/weighing-server/weigh', token)).status).toBe(502)
  expect(received).toEqual([])
})

test('a request cannot leave its server or base path', async () => {
  const targets = [
    `http://xxxx@${new URL(origins.stranger).host}/oil-server/x`,
    `/oil-server//${new URL(origins.stranger).host}/x`,
    '/%70rod-api/x',
    '/prod-api/../x',
    '/prod-api/%2e%2E/x',
    '/prod-api/%252e%252e%252fx',
    '/prod-api/%25%32%65%25%32%65/x',
    '/prod-api/%c0%ae%c0%ae/x',
    '/prod-api/..;/x',
    '/prod-api/a\\..\\..\\x',
  ]
  for (const target of targets) expect((await get(target)).status, target).toBe(400)
  expect(received).toEqual([])
})

test("an upstream's HTML cannot run or set cookies in the app's origin", async () => {
  respondWith(200, {
    'content-type': 'text/html',
    'content-security-policy': 'default-src *',
    'set-cookie': 'a=b',
  })
  for (const path of ['/prod-api/x', '/oil-server/x', fileRoute(`${origins.files}/x`)]) {
    const { headers } = await get(path)
    expect(headers['content-security-policy']).toBe('sandbox')
    expect(headers['x-content-type-options']).toBe('nosniff')
    expect(headers['set-cookie']).toBeUndefined()
  }
})

test('a large JSON reply is compressed once, and a broken one never arrives as whole', async () => {
  const json = JSON.stringify({ rows: Array(500).fill('row') })
  const type = { 'content-type': 'application/json' }
  const accepts = { 'accept-encoding': 'gzip, br' }
  for (const [headers, body] of [
    [{ ...type, 'content-length': json.length }, json],
    [{ ...type, 'content-encoding': 'gzip' }, gzipSync(json)],
  ] as const) {
    respondWith(200, headers, body)
    const reply = await get('/prod-api/list', accepts)
    expect(reply.headers['content-encoding']).toBe('gzip')
    expect(gunzipSync(Buffer.from(reply.body, 'latin1')).toString()).toBe(json)
  }

  respondWith(200, type, json)
  expect((await get('/prod-api/list')).body).toBe(json)

  respond = (request, response) =>
    void response.writeHead(200, type).write(json, () => request.socket.destroy())
  const broken = await get('/prod-api/list', accepts).catch(() => undefined)
  expect(broken?.status).not.toBe(200)
})

test('a browser is never invited to repeat a request', async () => {
  for (const status of [408, 421]) {
    respondWith(status, {})
    for (const [path, origin] of await everyRoute()) {
      expect((await get(path, {}, origin)).status, path).not.toBe(status)
    }
  }
})

test('an upload that is refused unread does not block its connection', async () => {
  respondWith(401, {})
  const agent = new http.Agent({ keepAlive: true, maxSockets: 1 })
  for (const attempt of ['first', 'second']) {
    const request = http.request(`${host.origin}/prod-api/upload`, {
      method: 'POST',
      agent,
      headers: { 'content-type': 'image/jpeg' },
    })
    request.end(Buffer.alloc(4_000_000))
    const [response] = (await once(request, 'response')) as [http.IncomingMessage]
    await buffer(response)
    expect(response.statusCode, attempt).toBe(401)
  }
  agent.destroy()
})

test('queries and oil paths pass unchanged', async () => {
  const search = "/prod-api/list?name=../a&card=..%2F..%2Fb'c"
  const oilWrite = '/mobileoil!getFullList.do?name=%25E4%25B8%25AD&path=/../'
  await get(search, token)
  await get(`/oil-server${oilWrite}`, { 'x-session-cookie': 'JSESSIONID=1', cookie: 'own=1' })
  expect(received).toMatchObject([
    { name: 'main', url: search, headers: token },
    { name: 'oil', url: oilWrite, headers: { cookie: 'JSESSIONID=1' } },
  ])
})

test("the oil server's redirect to its log-in page is an expired session", async () => {
  respondWith(302, { location: `${origins.oil}/login.jsp` })
  const expired = await get('/oil-server/mobileoil!x.do', { 'x-session-cookie': 'JSESSIONID=1' })
  expect([expired.status, expired.headers.location]).toEqual([401, undefined])
  // Without an oil session, logging in again would not help.
  expect(await get('/oil-server/mobileoil!x.do')).toMatchObject({ status: 200, body: '' })
})

test('a server that moved to https is no expired session, and the log names its setting', async () => {
  const { host: server } = new URL(origins.oil)
  respond = ({ url }, response) =>
    void response.writeHead(301, { location: `https://${server}${url}` }).end()
  const { status } = await get('/oil-server/login.do?a=1', { 'x-session-cookie': 'a=1' })
  expect(status).toBe(502)
  await expect.poll(host.output).toMatch(`https://${server}：请相应修改设置 OIL_SERVER`)
})

test("the map service's key goes only to the paths that the app calls", async () => {
  expect((await get('/')).body).not.toContain(mapKey)
  for (const path of ['/v3/ip', '/v3/place/text/more', '/v3/place/text;a', '/v3/place/']) {
    expect((await get(`/map-server${path}`)).status, path).toBe(404)
  }
  await get(`${placeSearch}?key=&keywords=a`, { ...token, range: 'bytes=0-9' })
  expect(received).toMatchObject([{ url: `/v3/place/text?key=${mapKey}&keywords=a` }])
  expect(Object.keys(received[0]!.headers)).not.toContain('authorization')
  expect(Object.keys(received[0]!.headers)).not.toContain('range')
})

test("no answer or log line carries the map service's key", async () => {
  const escaped = (prefix: string) =>
    Buffer.from(mapKey).toString('hex').replace(/../g, `${prefix}$&`)
  const forms = [mapKey, mapKey.toUpperCase(), escaped('%'), escaped('%25'), escaped('\\u00')]
  const json = { 'content-type': 'application/json' }
  for (const key of forms) {
    const found = `{"status":"1","pois":[],"request":"/text?key=${key}","${key}":1}`
    const answers: Parameters<typeof respondWith>[] = [
      [404, { 'content-type': 'text/html' }, `<p>/text?key=${key} was not found`],
      [500, { 'content-encoding': 'gzip' }, gzipSync(key)],
      [302, { location: `https://${mapKey}.example/?key=${key}` }, key],
      [200, json, `{"status":"0","info":"${key}"}`],
      [200, { ...json, 'content-encoding': 'gzip' }, gzipSync(found)],
      [200, { 'content-type': `text/plain; a=${key}`, etag: key }, found],
    ]
    let reply
    for (const answer of answers) {
      respondWith(...answer)
      reply = await get(placeSearch)
      expect(reply.headers['content-encoding']).toBeUndefined()
      const seen = JSON.stringify(reply.headers) + reply.body + host.output()
      for (const form of forms) expect(seen).not.toContain(form)
    }
    expect(JSON.parse(reply!.body)).toMatchObject({ status: '1', pois: [] })
  }
})

test("every server learns the caller's address, and no header that Connection names", async () => {
  for (const [path, origin] of await everyRoute()) {
    received = []
    await get(path, {}, origin)
    const hop = { connection: 'close, User-Agent,x-session-cookie', 'user-agent': 'a' }
    await get(path, { ...hop, 'x-session-cookie': 'a=1', 'x-forwarded-for': '10.0.0.7' }, origin)
    const [direct, proxied] = received.map((one) => one.headers)
    expect(direct?.['x-forwarded-for'], path).toBe('127.0.0.1')
    expect(proxied?.['x-forwarded-for'], path).toBe('10.0.0.7, 127.0.0.1')
    expect([proxied?.['user-agent'], proxied?.cookie], path).toEqual([undefined, undefined])
  }
})

test('a server that is cut off after its headers gives a plain 502', async () => {
  const download = { 'content-disposition': 'attachment', 'cache-control': 'max-age=600' }
  for (const headers of [
    { 'content-type': 'application/json' },
    { 'content-type': 'application/pdf', 'content-encoding': 'gzip', 'content-length': 5000 },
  ]) {
    respond = (request, response) => {
      response.writeHead(200, { ...headers, ...download }).flushHeaders()
      request.socket.end()
    }
    for (const [path, origin] of await everyRoute()) {
      const reply = await get(path, { 'accept-encoding': 'gzip' }, origin)
      expect(reply.status, path).toBe(502)
      expect(JSON.stringify(reply.headers), path).not.toMatch(/gzip|pdf|attachment|max-age/)
    }
  }
  await expect.poll(host.output).toContain(`${origins.files} 响应中断`)
})

test('an outage is logged with its time, not once per request', async () => {
  const own = await startHost({ MAIN_SERVER: origins.main })
  respond = (request) => void request.socket.destroy()
  for (let count = 0; count < 20; count++) await get('/prod-api/list', {}, own.origin)
  await own.stop()
  const lines = own.output().split('\n')
  expect(lines.filter((line) => line.includes(origins.main))[0]).toMatch(/^\d{4}-.*Z .*请求失败/)
  expect(lines.filter((line) => line.includes(origins.main)).length).toBeLessThan(4)
})

test('a body passes unchanged, whatever its type and size', async () => {
  respond = (request, response) =>
    void buffer(request).then((body) => response.end(`${body.length}`))
  const body = Buffer.alloc(2_000_000)
  for (const type of ['application/json;charset:utf-8', 'json', '', 'application/json']) {
    const headers = { 'content-type': type }
    const reply = await fetch(`${host.origin}/prod-api/save`, { method: 'POST', headers, body })
    expect(await reply.text(), type).toBe('2000000')
    expect(received.at(-1)?.headers).toMatchObject(headers)
  }
})

test('the address of an export can name thousands of rows', async () => {
  const url = `/prod-api/biz/wasteProduce/export1?${'ids[1000]=1234567890123456789&'.repeat(5000)}`
  expect((await get(url)).status).toBe(200)
  expect(received).toMatchObject([{ url }])
})

test('files are read only from the named origins, without the token', async () => {
  const file = `${origins.files}/a%20b.xlsx?sign=x%2By`
  respondWith(302, { location: file })
  expect((await get('/prod-api/export', token)).headers.location).toBe(fileRoute(file))

  respondWith(302, { location: `${origins.stranger}/x` })
  expect((await get(fileRoute(file), { ...token, cookie: 'a=b' })).status).toBe(502)
  expect(received[1]).toMatchObject({ name: 'files', url: '/a%20b.xlsx?sign=x%2By' })
  expect(Object.keys(received[1]!.headers).sort()).toEqual([
    'connection',
    'host',
    'x-forwarded-for',
  ])

  const refused = [origins.stranger, `${origins.files}@x.example`, `blob:${file}`, '/etc/passwd']
  for (const url of refused) expect((await get(fileRoute(url))).status, url).toBe(400)
  expect((await fetch(host.origin + fileRoute(file), { method: 'POST' })).status).toBe(404)
  expect(received).toHaveLength(2)
})

test('the relay serves the national pages, frameable by the app, and nothing else', async () => {
  const relay = await relayOrigin()
  const gbk = '\xc1\xaa\xb5\xa5'
  const page = (origin: string, script = '') =>
    `<html><head>${script}<title>${gbk}</title></head><a href="${origin}/next">`
  respondWith(
    302,
    {
      'content-type': 'text/html; charset=GBK',
      'content-encoding': 'gzip',
      'x-frame-options': 'DENY',
      'content-security-policy': "frame-ancestors 'none'",
      'set-cookie': ['a=1; Domain=national.example; Path=/', 'b=2; Secure'],
      location: `${origins.national}/next`,
    },
    gzipSync(Buffer.from(page(origins.national), 'latin1')),
  )
  const { headers, body } = await get(
    '/prod-api/x',
    { origin: relay, referer: `${relay}/a` },
    relay,
  )
  expect(body).toBe(page(relay, '<script src="/__app/report.js"></script>'))
  expect(headers).toMatchObject({
    'content-security-policy': `frame-ancestors 'self' ${host.origin}`,
    'set-cookie': ['a=1; Path=/', 'b=2'],
    location: `${relay}/next`,
  })
  expect(headers['x-frame-options']).toBeUndefined()
  expect((await get(`${origins.stranger}/x`, {}, relay)).status).toBe(400)
  expect(received).toMatchObject([
    { name: 'national', headers: { origin: origins.national, referer: `${origins.national}/a` } },
  ])
})

test('the relay passes a GBK path unchanged, on its own port and by name', async () => {
  const named = await startHost({
    MAIN_SERVER: origins.main,
    NATIONAL_ORIGIN: origins.national,
    APP_ORIGIN: 'https://app.example.org',
    RELAY_ORIGIN: 'https://report.example.org',
  })
  const url = '/files/%C1%AA%B5%A5.doc?name=%C1%AA'
  const byName = await get(url, { host: 'report.example.org' }, named.origin)
  const asApp = await get(url, { host: 'app.example.org' }, named.origin)
  await named.stop()
  const byPort = await get(url, {}, await relayOrigin())
  expect([byName.status, byPort.status, asApp.status]).toEqual([200, 200, 400])
  expect(received).toMatchObject([
    { name: 'national', url },
    { name: 'national', url },
  ])
})

test('with public origins the relay takes no other port than its own', async () => {
  const taken = Number(new URL(origins.stranger).port)
  const start = startHost({
    MAIN_SERVER: origins.main,
    NATIONAL_ORIGIN: origins.national,
    PORT: String(taken - 10000),
    APP_ORIGIN: 'https://app.example.org',
    RELAY_ORIGIN: 'https://report.example.org',
  })
  await expect(start).rejects.toThrow(`RELAY_PORT=${taken + 10}`)
})

test("the relay's own name never serves the app, and verifies the certificate", async () => {
  const named = await startHost({
    MAIN_SERVER: origins.main,
    NATIONAL_ORIGIN: origins.selfSigned,
    APP_ORIGIN: 'https://app.example.org',
    RELAY_ORIGIN: 'https://report.example.org',
  })
  const { status, headers } = await get('/', { host: 'Report.example.org:443' }, named.origin)
  await named.stop()
  expect(status).toBe(502)
  expect(headers['content-security-policy']).toContain('https://app.example.org')
  expect(received).toEqual([])
})
