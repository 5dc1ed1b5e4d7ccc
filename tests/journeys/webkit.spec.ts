/** The main paths in the engine of iPhones. */
import { once } from 'node:events'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'
import { hasWebKit } from '../../scripts/browser.mjs'
import { routeTable } from '../../src/routes'
import { alterReplies } from './alteredReplies'
import { type Desk, expect, test as base } from './fixtures'
import { holderOf, resolveOpening } from './pageOpening'
import { basePage, visit } from './pageVisit'
import { WebKitPhone } from './webkitPhone'

const test = base.extend<{ phone: WebKitPhone }>({
  phone: async ({}, use) => {
    const phone = await WebKitPhone.start()
    await use(phone)
    await phone.stop()
  },
})

test.skip(!hasWebKit(), 'WebKitWebDriver and Xvfb are not installed')

async function logIn(phone: WebKitPhone, desk: Desk, userName: string) {
  await desk.post('message/read', { userName })
  await phone.open(`${desk.origin}/desk?login=${userName}&open=/pages/index`)
  await phone.until('logs in', () =>
    phone.run(() => location.hash === '#/pages/index' && !!document.querySelector('.tab-bar')),
  )
}

const paths = routeTable.map((route) => route.path)

for (const account of new Set(paths.map(holderOf))) {
  const ownPaths = paths.filter((path) => holderOf(path) === account)
  test(`pages of ${account || 'nobody'} open in WebKit`, async ({ phone, desk }) => {
    test.setTimeout(120_000 + ownPaths.length * 10_000)
    let token = ''
    if (account) {
      await logIn(phone, desk, account)
      token = (await desk.post<{ access_token: string }>('session', { userName: account }))
        .access_token
    }

    async function openBase(count: number) {
      await phone.open(`${desk.origin}/?${count}#${basePage}`)
      await phone.run(alterReplies, 'good' as const)
      await phone.run(() => {
        const errors: string[] = (window.errors = [])
        window.addEventListener('error', ({ message }) => {
          // The engine also reports a size that it measures one frame later, which is no fault.
          if (message && !message.startsWith('ResizeObserver loop')) errors.push(message)
        })
        window.addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)))
        console.error = (...texts) => errors.push(texts.join(' '))
        performance.setResourceTimingBufferSize(100_000)
        let arrived = 0
        window.isCodeArriving = async () => {
          const files = performance.getEntriesByType('resource')
          const before = arrived
          arrived = files.filter(({ name }) => /\.(js|css)$/.test(name)).length
          return arrived > before
        }
      })
      await phone.until('opens a page', () => phone.run(() => !!document.querySelector('.frame')))
    }

    const found: string[] = []
    let isAtBase = false
    for (const [count, path] of ownPaths.entries()) {
      const opening = await resolveOpening(path, desk.origin, token)
      if (!isAtBase) await openBase(count)
      const { faults, isBack } = await phone.run(visit, { ...opening, mode: 'good' as const })
      const errors = await phone.run(() => window.errors.splice(0))
      isAtBase = isBack
      for (const fault of new Set([...errors, ...faults])) found.push(`${path}: ${fault}`)
    }
    expect(found.length, found.join('\n')).toBe(0)
  })
}

test('a collector takes an order with a photo in WebKit, and signs a weigh ticket', async ({
  phone,
  desk,
}) => {
  test.slow()
  const userName = '13800000001'
  const orders = () => desk.get<{ id: string }[]>('orders')
  const before = await orders()
  await desk.post('driver/ready', { userName })
  await logIn(phone, desk, userName)
  await phone.tap('工作')
  await phone.sees('城北中转仓')
  await phone.tap('门店收货')
  await phone.tap('门店名称')
  await phone.tap('新能源电池服务站')
  await phone.tap('服务前照片')
  await phone.choose('public/static/images/common/nodata.png', () => phone.tap('从相册选择'))
  await phone.tap('动力电池')
  await phone.type('重量', '250')
  await phone.tap('确定')
  await phone.tap('确认并报送国家平台')
  await phone.sees('新增联单上报')
  expect(await orders()).toHaveLength(before.length + 1)

  await phone.run(() => (location.hash = '/pages/system/socialSources/driver/weighingSheet'))
  await phone.tap('新能源电池服务站')
  await phone.tap('确认')
  await phone.draw('请完成')
  await phone.tap('保存')
  await phone.sees('再次确认签名')
  await phone.tap('确认')
  await phone.sees('确认时间')
})

test('WebKit starts the app and opens pages after a lost request', async ({ phone, origin }) => {
  test.slow()
  let lost = /^$/
  const line = http.createServer((request, response) => {
    if (lost.test(request.url!)) return request.socket.destroy()
    const { method, headers, url } = request
    const onward = http.request(origin + url, { method, headers }, (reply) => {
      response.writeHead(reply.statusCode!, reply.headers)
      reply.pipe(response)
    })
    request.pipe(onward)
  })
  await once(line.listen(0, '127.0.0.1'), 'listening')
  const address = `http://127.0.0.1:${(line.address() as AddressInfo).port}/#/pages/login`

  lost = /assets\/app-.*js/
  await phone.open(address)
  await phone.sees('加载中')
  // A reload while the line is down would end in the browser's error page.
  lost = /./
  await pause(2500)
  lost = /^$/
  await phone.sees('账号登录')

  lost = /assets/
  await phone.tap('还没有账号')
  await phone.sees('页面加载失败')
  lost = /^$/
  await phone.tap('重新加载')
  await phone.sees('负责区域')
  line.closeAllConnections()
  line.close()
})

declare global {
  interface Window {
    errors: string[]
  }
}
