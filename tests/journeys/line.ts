import { once } from 'node:events'
import { type AddressInfo, connect, createServer, type Socket } from 'node:net'
import { test } from './fixtures'

const logInPage = [
  'HTTP/1.1 200 OK',
  'Content-Type: text/html; charset=utf-8',
  'Connection: close',
  '',
  '<!doctype html><title>请先登录无线网络</title>',
].join('\r\n')

/**
 * Opens a line to the host that can break like a phone's. Only a break below the browser shows what
 * it does by itself: it repeats a request, a POST too, whose reused connection ended without a reply.
 */
export async function openLine(target: string) {
  const { hostname, port } = new URL(target)
  const sockets = new Set<Socket>()
  const heads: string[] = []
  const breaks = new Map<string, 'reset' | 'close'>()
  const portals: string[] = []

  const server = createServer((phone) => {
    const host = connect(Number(port), hostname)
    let lost: string | undefined
    let isIntercepted = false
    phone.on('data', (chunk) => {
      if (isIntercepted) return
      const head = /^[A-Z]+ \S+ (?=HTTP\/1)/.exec(chunk.toString('latin1', 0, 4000))?.[0]
      if (head) {
        heads.push(head)
        lost = [...breaks.keys()].find((path) => head.includes(path))
        const portal = lost ? -1 : portals.findIndex((path) => head.includes(path))
        if (portal >= 0) {
          portals.splice(portal, 1)
          isIntercepted = true
          return void phone.end(logInPage)
        }
      }
      host.write(chunk)
    })
    host.on('data', (chunk) => {
      const how = lost && breaks.get(lost)
      if (!how) return void phone.write(chunk)
      breaks.delete(lost!)
      if (how === 'reset') phone.resetAndDestroy()
      else phone.destroy()
    })
    for (const [socket, other] of [
      [phone, host],
      [host, phone],
    ] as const) {
      sockets.add(socket)
      socket.on('error', () => {})
      socket.on('close', () => (sockets.delete(socket), other.destroy()))
    }
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')

  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    /** Breaks the connection once, when the host has responded to a request for `path`. */
    loseReply: (path: string, how: 'reset' | 'close' = 'reset') => void breaks.set(path, how),
    /** Has a WiFi log-in page answer a request for `path`, the next one whose reply is not lost. */
    intercept: (path: string) => void portals.push(path),
    /** How many requests for `path` the browser has sent. */
    sent: (path: string) => heads.filter((head) => head.includes(path)).length,
    close() {
      for (const socket of sockets) socket.destroy()
      server.close()
    },
  }
}

type Line = Awaited<ReturnType<typeof openLine>>

/** A journey whose page reaches the host over such a line. */
export const testOverLine = test.extend<{ line: Line }>({
  line: async ({ origin }, use) => {
    const line = await openLine(origin)
    await use(line)
    line.close()
  },
  baseURL: ({ line }, use) => use(line.origin),
})
