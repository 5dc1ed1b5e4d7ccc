/**
 * Benchmarks the app on a simulated cheap phone: processor 4 times slower, 1.6 Mbit/s down,
 * 150 ms of latency. Each figure is the median of several runs.
 *
 *   npm run bench [-- --runs 5]
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { availableParallelism, loadavg } from 'node:os'
import { findBrowser } from './browser.mjs'
import { installBrowser, installPackages, runLocal } from './install.mjs'

const at = process.argv.indexOf('--runs')
const runs = at < 0 ? 5 : Number(process.argv[at + 1])
const account = '13800000001'
const list = '/pages/system/socialSources/common/messageReminder'
const form = '/pages/system/socialSources/common/startInspect'
const manager = '13800000008'
const office = '/pages/system/socialSources/adminRole'
const detail = '/pages/system/socialSources/driver/orderDetails'

installPackages()
installBrowser()
// A fresh clone has this package only now.
const { chromium } = await import('@playwright/test')
runLocal('vite', ['build', '--logLevel', 'warn'])

const host = spawn(process.execPath, ['--import', 'tsx', 'server/start.ts'], {
  env: { ...process.env, PORT: '0', HOST: '127.0.0.1' },
  stdio: ['ignore', 'pipe', 'inherit'],
})
const [printed] = await once(host.stdout, 'data')
const origin = /http:\/\/127\.0\.0\.1:\d+/.exec(printed)[0]
const browser = await chromium.launch({ executablePath: findBrowser() })

/** Runs in the page: records first-paint times, in ms since navigation started. */
function timers() {
  window.painted = (selector) =>
    new Promise((resolve) => {
      const look = () => {
        if (!document.querySelector(selector)) return requestAnimationFrame(look)
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
      }
      look()
    })
  window.timed = async (act, selector) => {
    const begin = performance.now()
    act()
    return (await window.painted(selector)) - begin
  }
}

/** Opens a browser with an empty cache. */
async function phone() {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
  })
  await context.addInitScript(timers)
  const page = await context.newPage()
  const tools = await context.newCDPSession(page)
  let bytes = 0
  await tools.send('Network.enable')
  tools.on('Network.loadingFinished', (transfer) => (bytes += transfer.encodedDataLength))
  return {
    page,
    tools,
    close: () => context.close(),
    kilobytes: () => bytes / 1000,
    async slowDown() {
      await tools.send('Network.emulateNetworkConditions', {
        offline: false,
        latency: 150,
        downloadThroughput: 1.6e6 / 8,
        uploadThroughput: 0.75e6 / 8,
      })
      await tools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    },
    /**
     * Evaluates directly in the browser: the test library's injected scripts would slow the
     * throttled page.
     */
    async evaluate(expression) {
      const { result, exceptionDetails } = await tools.send('Runtime.evaluate', {
        expression,
        awaitPromise: true,
        returnByValue: true,
      })
      if (exceptionDetails) throw new Error(exceptionDetails.exception.description)
      return result.value
    },
  }
}

async function logIn(page, user = account, tab = '/pages/index') {
  await page.goto(`${origin}/desk?login=${user}&open=${tab}`)
  await page.waitForURL((url) => url.hash.startsWith(`#${tab}`))
  await page.waitForLoadState('networkidle')
}

const top = '.page-shell:not(.is-beneath)'
const open = (address, selector) =>
  `timed(() => { location.hash = '${address}' }, '${top} ${selector}')`
const back = `timed(() => history.back(), '.page-shell:first-child:not(.is-beneath)')`

async function firstPage() {
  const { page, close, kilobytes, evaluate, slowDown } = await phone()
  await slowDown()
  await page.goto(`${origin}/#/pages/login`, { waitUntil: 'commit' })
  const time = await evaluate(`painted('.login-button')`)
  const size = kilobytes()
  await close()
  return { time, size }
}

async function home() {
  const { page, close, evaluate, slowDown } = await phone()
  await page.goto(`${origin}/#/pages/login`)
  await page.getByLabel('账号', { exact: true }).fill(account)
  await page.getByLabel('密码', { exact: true }).fill('Demo@2026')
  await page.getByRole('checkbox', { name: '同意用户协议和隐私协议' }).click()
  await page.waitForLoadState('networkidle')
  await slowDown()
  const time = await evaluate(
    `timed(() => document.querySelector('.login-button').click(), '${top} .tab-bar')`,
  )
  await close()
  return { time }
}

async function openedPage() {
  const { page, close, evaluate, slowDown } = await phone()
  await logIn(page)
  await slowDown()
  const first = await evaluate(open(list, '.list > li'))
  await evaluate(back)
  const again = await evaluate(open(`${list}?again=1`, '.frame-title'))
  await close()
  return { first, again }
}

/** From the first tap on a tile to its list's rows. The app has had time to prefetch. */
async function listFromTile(name) {
  const { page, close, evaluate, slowDown } = await phone()
  await logIn(page, manager, '/pages/work/index')
  await slowDown()
  const time = await evaluate(`{
    const tile = [...document.querySelectorAll('.menu-name')].find((one) => one.innerText === '${name}')
    timed(() => tile.click(), '${top} .list > li')
  }`)
  await close()
  return { time }
}

const countFrames = `{
  const times = (window.times = [])
  const count = (time) => times.push(time) && requestAnimationFrame(count)
  requestAnimationFrame(count)
}`

/** Percentage of frames missed since `countFrames`. */
function lostFrames(times) {
  const frames = Math.round((times.at(-1) - times[0]) / (1000 / 60))
  return (100 * Math.max(0, frames - times.length + 1)) / frames
}

/** Measures the share of dropped frames while flinging through 5,000 rows. */
async function scrolled() {
  const { page, tools, close, evaluate, slowDown } = await phone()
  await page.goto(`${origin}/desk/gallery#/ListArea`)
  await page.getByRole('tab', { name: '五千行' }).click()
  await page.locator('.list > li').nth(4999).waitFor({ state: 'attached' })
  await slowDown()
  await evaluate(countFrames)
  await tools.send('Input.synthesizeScrollGesture', {
    x: 195,
    y: 600,
    yDistance: -20000,
    speed: 6000,
    gestureSourceType: 'mouse',
  })
  const times = await evaluate('times')
  await close()
  return { lost: lostFrames(times) }
}

/** Opens a map page whose `endpoint` returns `data`, and times it from that response on. */
async function drawnMap(address, endpoint, data, selector) {
  const device = await phone()
  await logIn(device.page, manager)
  await device.page.route(new RegExp(`/${endpoint}(\\?|$)`), (route) =>
    route.fulfill({ json: { code: 200, data } }),
  )
  await device.slowDown()
  const time = await device.evaluate(`${open(address, selector)}.then(() => {
    const response = performance
      .getEntriesByType('resource')
      .findLast(({ name }) => new URL(name).pathname.endsWith('/${endpoint}'))
    return performance.now() - response.responseEnd
  })`)
  return { ...device, time }
}

async function longTrack() {
  const points = Array.from({ length: 10_000 }, (_, at) => ({
    longitude: 116.2 + at / 25_000 + Math.sin(at / 90) / 200,
    latitude: 39.9 + Math.sin(at / 700) / 12,
    kilometer: Math.round(at / 5),
  }))
  const address = `${office}/trajectoryDetailsByCar?carNum=${encodeURIComponent('京A5D821')}`
  const { time, evaluate, close } = await drawnMap(address, 'getCarTrack', points, '.map-line')
  await evaluate(`painted('.track-play')`)
  await evaluate(`timed(() => document.querySelector('.track-play').click(), '.replay .map-line')`)
  await evaluate(countFrames)
  const times = await evaluate('new Promise((resolve) => setTimeout(resolve, 5000, times))')
  await close()
  return { time, lost: lostFrames(times) }
}

async function manyVehicles() {
  const vehicles = Array.from({ length: 500 }, (_, at) => ({
    log: 116 + (at % 25) / 25,
    lat: 39.5 + Math.floor(at / 25) / 20,
    carType: at % 3 ? 'PHC' : 'WHC',
    carNumber: `京A${10_000 + at}`,
  }))
  const address = `${office}/carsLocation`
  const { time, close } = await drawnMap(address, 'getCarRealTimeLocation1', vehicles, '.map-icon')
  await close()
  return { time }
}

async function memory() {
  const { page, tools, close, evaluate } = await phone()
  await logIn(page)
  const used = async () => {
    await tools.send('HeapProfiler.collectGarbage')
    const { usedSize } = await tools.send('Runtime.getHeapUsage')
    const { nodes } = await tools.send('Memory.getDOMCounters')
    return { heap: usedSize / 1e6, nodes }
  }
  const visit = async (times) => {
    for (let count = 0; count < times; count++) {
      await evaluate(open(`${[list, form, detail][count % 3]}?n=${count}`, '.frame-title'))
      await evaluate(back)
    }
  }
  await visit(12)
  const before = await used()
  await visit(100)
  const after = await used()
  await close()
  return { heap: after.heap - before.heap, nodes: after.nodes - before.nodes }
}

const median = (values) => values.sort((one, other) => one - other)[values.length >> 1]

async function measure(work, times = runs) {
  const results = []
  for (let run = 0; run < times; run++) results.push(await work())
  return (name) => median(results.map((result) => result[name]))
}

const first = await measure(firstPage)
const opened = await measure(openedPage)
const track = await measure(longTrack, 3)
const rows = [
  ['登录页可用', first('time'), 'ms', 1000],
  ['登录页传输量', first('size'), 'kB', 70],
  ['点登录到首页可用', (await measure(home))('time'), 'ms'],
  ['首次打开消息列表，数据到齐', opened('first'), 'ms', 300],
  [
    '首次从菜单打开列表，数据到齐',
    (await measure(() => listFromTile('运输车辆')))('time'),
    'ms',
    300,
  ],
  ['再次打开，页面出现', opened('again'), 'ms', 100],
  ['滚动五千行，丢帧', (await measure(scrolled, 3))('lost'), '%', 5],
  ['一万个点的轨迹，收到后画出', track('time'), 'ms', 1000],
  ['一万个点的轨迹回放，丢帧', track('lost'), '%', 5],
  ['五百辆车，收到后上图', (await measure(manyVehicles, 3))('time'), 'ms', 1000],
]
const grown = await measure(memory, 1)
rows.push(['开关 100 个页面后，内存增加', grown('heap'), 'MB', 1])
rows.push(['开关 100 个页面后，元素增加', grown('nodes'), '个', 200])

if (loadavg()[0] > availableParallelism() / 2) {
  console.log('机器正忙，时间会偏长；请在空闲时再测。')
}
const table = rows.map(([what, value, unit, limit]) => [
  what,
  {
    结果: `${value.toFixed(value < 10 ? 1 : 0)} ${unit}`,
    上限: limit === undefined ? '' : `${limit} ${unit}`,
    达标: limit === undefined ? '' : value <= limit ? '是' : '否',
  },
])
console.table(Object.fromEntries(table))

await browser.close()
host.kill()
process.exitCode = rows.some(([, value, , limit]) => value > limit) ? 1 : 0
