import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { expect, type Page, test as base } from '@playwright/test'
import { avoidMidnight } from '../midnight'

type Reply<T> = { code: number; msg: string; data: T }

/** Client of the test bench's HTTP calls. */
export class Desk {
  constructor(readonly origin: string) {}

  async post<T = unknown>(path: string, body: unknown = {}): Promise<T> {
    const reply = await fetch(`${this.origin}/desk/${path}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    })
    const result = (await reply.json()) as Reply<T>
    if (result.code !== undefined && result.code !== 200) throw new Error(result.msg)
    return result.data
  }

  async get<T>(path: string): Promise<T> {
    return ((await (await fetch(`${this.origin}/desk/${path}`)).json()) as Reply<T>).data
  }

  /** The newest code sent to a phone. */
  async smsCode(phone: string): Promise<string> {
    const inbox = await this.get<{ phone: string; code: string }[]>('sms')
    return inbox.find((sms) => sms.phone === phone)?.code ?? ''
  }
}

/** The time limit of the longest journeys. */
const longestJourneyMs = 180_000

interface Fixtures {
  desk: Desk
  /** Logs in as an account and opens its home, with the announcement marked as read. */
  logIn: (phone: string) => Promise<void>
  /** Substrings of the console errors that a journey causes on purpose. */
  expectedErrors: string[]
}

interface WorkerFixtures {
  origin: string
}

/** Starts a host on a free port with these settings. Without server settings it runs the stand-in. */
export async function startHost(settings: Record<string, string> = {}) {
  // Node 20's background compiler can deadlock with its garbage collector.
  const args = ['--no-concurrent-recompilation', '--import', 'tsx', 'server/start.ts']
  const host = spawn(process.execPath, args, {
    env: { ...process.env, PORT: '0', HOST: '127.0.0.1', ...settings },
    stdio: ['ignore', 'pipe', 'pipe'],
  })
  const exit = once(host, 'exit')
  let printed = ''
  host.stderr.on('data', (chunk: Buffer) => {
    printed += chunk.toString()
    process.stderr.write(chunk)
  })
  const origin = await new Promise<string>((resolve, reject) => {
    host.stdout.on('data', (chunk: Buffer) => {
      printed += chunk.toString()
      const found = /http:\/\/127\.0\.0\.1:\d+/.exec(printed)?.[0]
      if (found) resolve(found)
    })
    void exit.then(() => reject(new Error(`the host exited: ${printed}`)))
  })
  return { origin, output: () => printed, stop: () => (host.kill(), exit) }
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  // Every worker has a stand-in of its own, so journeys run side by side.
  origin: [
    async ({}, use) => {
      const host = await startHost()
      await use(host.origin)
      await host.stop()
    },
    { scope: 'worker' },
  ],

  baseURL: ({ origin }, use) => use(origin),

  desk: [
    async ({ origin }, use) => {
      await avoidMidnight(longestJourneyMs)
      const desk = new Desk(origin)
      await desk.post('reset')
      await use(desk)
    },
    // With a limit of its own, the wait does not count against the journey's.
    { auto: true, timeout: longestJourneyMs + 45_000 },
  ],

  expectedErrors: [[], { option: true }],

  page: async ({ page, expectedErrors }, use) => {
    const errors: string[] = []
    page.on('console', (message) => message.type() === 'error' && errors.push(message.text()))
    page.on('pageerror', (error) => errors.push(error.message))
    await use(page)
    const unexpected = errors.filter((text) => !expectedErrors.some((part) => text.includes(part)))
    expect(unexpected, 'errors in the console').toEqual([])
  },

  logIn: async ({ page, desk }, use) => {
    await use(async (phone) => {
      await desk.post('message/read', { userName: phone })
      await page.goto(`/desk?login=${phone}&open=/pages/index`)
      await expect(page).toHaveURL(/#\/pages\/index$/)
      await page.locator('.page-shell').waitFor()
    })
  },
})

/** Opens an address inside the running app, on top of the page that is open. */
export async function openAddress(page: Page, address: string): Promise<void> {
  await page.evaluate((hash) => {
    window.location.hash = hash
  }, address)
}

/** Runs an action and expects its toast, however briefly that shows. */
export async function expectNotice(page: Page, text: string, act: () => Promise<unknown>) {
  // A refused field shows the same text. The toast comes last in the document.
  await Promise.all([expect(page.getByText(text).last()).toBeVisible(), act()])
}

/** Draws a line on the signature pad of the open dialog. */
export async function signByHand(page: Page): Promise<void> {
  const canvas = page.getByRole('dialog').getByRole('img')
  // Hovering waits until the dialog has come to rest.
  await canvas.hover({ position: { x: 40, y: 40 } })
  const pad = (await canvas.boundingBox())!
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 90, { steps: 8 })
  await page.mouse.up()
}

/** Pulls the top page down far enough to refresh it. */
export async function pullDown(page: Page): Promise<void> {
  await page.locator('.page-shell:not(.is-beneath) .frame-body').evaluate((target) => {
    const steps = [
      ['touchstart', 200],
      ['touchmove', 260],
      ['touchmove', 500],
      ['touchend', 500],
    ] as const
    for (const [type, clientY] of steps) {
      const touches = [new Touch({ identifier: 1, target, clientX: 190, clientY })]
      target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }))
    }
  })
}

export { expect }
