import { type ChildProcess, spawn, type SpawnOptions } from 'node:child_process'
import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { resolve } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'

const longestWaitMs = 15_000

/** WebDriver's name for the property that holds an element's id. */
const elementKey = 'element-6066-11e4-a52e-4f735466cecf'
type ElementRef = Record<typeof elementKey, string>

const running = new Set<ChildProcess>()
// A phone that fails to start leaves nobody to stop it.
process.once('exit', () => running.forEach((child) => child.kill()))

function start(command: string, args: string[], options: SpawnOptions): ChildProcess {
  const child = spawn(command, args, options)
  running.add(child)
  return child.once('exit', () => running.delete(child))
}

async function freePort() {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  return port
}

/** Runs in the browser: the visible control with this name on the top page, popups included. */
function findControl(name: string): unknown {
  const names = (control: HTMLElement) => [
    control.ariaLabel,
    control.innerText,
    ...[...((control as HTMLInputElement).labels ?? [])].map((label) => label.innerText),
  ]
  const selector = 'button, input, textarea, [role=option], [role=tab], [role=img]'
  const controls = [...document.querySelectorAll<HTMLElement>(selector)].filter(
    (control) => control.getClientRects().length && !control.closest('[inert]'),
  )
  const having = (matches: (text: string) => boolean) =>
    controls.findLast((control) => names(control).some((text) => !!text && matches(text.trim())))
  return having((text) => text === name) ?? having((text) => text.startsWith(name))
}

/** WebKitGTK, the engine of iPhones, on a virtual screen and driven by its own WebDriver. */
export class WebKitPhone {
  private constructor(
    private readonly processes: ChildProcess[],
    private readonly session: string,
  ) {}

  static async start(): Promise<WebKitPhone> {
    const screen = start('Xvfb', ['-displayfd', '3', '-screen', '0', '800x1000x24'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    })
    const [display] = (await once(screen.stdio[3]!, 'data')) as [Buffer]
    const port = await freePort()
    const env = { ...process.env, DISPLAY: `:${String(display).trim()}`, GDK_BACKEND: 'x11' }
    const driver = start('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })
    const origin = `http://127.0.0.1:${port}`
    const deadline = Date.now() + longestWaitMs
    while (!(await fetch(`${origin}/status`).catch(() => undefined))) {
      if (Date.now() > deadline) throw new Error('WebKitWebDriver did not start')
      await pause(50)
    }
    const phone = new WebKitPhone([driver, screen], `${origin}/session`)
    const { sessionId } = await phone.call<{ sessionId: string }>('', { capabilities: {} })
    return new WebKitPhone(phone.processes, `${origin}/session/${sessionId}`)
  }

  async stop(): Promise<void> {
    await fetch(this.session, { method: 'DELETE' }).catch(() => {})
    for (const one of this.processes) one.kill()
  }

  private async call<T>(path: string, body: object): Promise<T> {
    const reply = await fetch(this.session + path, { method: 'POST', body: JSON.stringify(body) })
    const { value } = (await reply.json()) as { value: T & { error?: string; message?: string } }
    if (value?.error) throw new Error(`${value.error}: ${value.message}`)
    return value
  }

  open(address: string): Promise<void> {
    return this.call('/url', { url: address })
  }

  /** Runs a function of its own, without outer names, in the page. */
  run<A extends unknown[], T>(work: (...args: A) => T, ...args: A): Promise<Awaited<T>> {
    const script = `return (${work.toString()})(...arguments)`
    return this.call('/execute/sync', { script, args })
  }

  /** Repeats `work` until it returns something and does not throw. */
  async until<T>(what: string, work: () => Promise<T>): Promise<NonNullable<T>> {
    const deadline = Date.now() + longestWaitMs
    for (;;) {
      const result = await work().catch((error: Error) => error)
      if (result && !(result instanceof Error)) return result
      if (Date.now() > deadline) {
        const text = await this.run(() => document.body.innerText)
        throw new Error(`${what}: ${result instanceof Error ? result.message : 'no'}\n${text}`)
      }
      await pause(50)
    }
  }

  /** Waits until the page shows a text. */
  sees(text: string): Promise<unknown> {
    return this.until(`sees ${text}`, () =>
      this.run((wanted) => document.body.innerText.includes(wanted), text),
    )
  }

  private async element(name: string): Promise<string> {
    const found = (await this.run(findControl, name)) as ElementRef | undefined
    if (!found) throw new Error('not found')
    return `/element/${found[elementKey]}`
  }

  /** Taps the control of this name, as soon as nothing covers it. */
  tap(name: string): Promise<unknown> {
    return this.until(`tap ${name}`, async () => {
      await this.call(`${await this.element(name)}/click`, {})
      return true
    })
  }

  type(name: string, text: string): Promise<unknown> {
    return this.until(`type into ${name}`, async () => {
      const field = await this.element(name)
      await this.call(`${field}/clear`, {})
      await this.call(`${field}/value`, { text })
      return true
    })
  }

  /** Runs `open` and answers the file chooser that it opens. */
  async choose(file: string, open: () => Promise<unknown>): Promise<void> {
    // A driven browser cancels each chooser, unless it was refused for want of a tap.
    await this.run(() => {
      const hold = (event: Event) => {
        event.stopImmediatePropagation()
        ;(event.target as HTMLElement).setAttribute('data-chooser', '')
      }
      window.addEventListener('cancel', hold, { capture: true, once: true })
    })
    await open()
    const input = await this.until('opens a file chooser', () =>
      this.call<ElementRef>('/element', { using: 'css selector', value: '[data-chooser]' }),
    )
    await this.call(`/element/${input[elementKey]}/value`, { text: resolve(file) })
  }

  /** Draws a line on the control of this name. */
  async draw(name: string): Promise<void> {
    await this.until(`draw on ${name}`, async () => {
      const origin = await this.run(findControl, name)
      const move = (x: number, y: number) => ({ type: 'pointerMove', duration: 100, origin, x, y })
      const actions = [
        move(-60, -20),
        { type: 'pointerDown', button: 0 },
        move(0, 20),
        move(60, -10),
        { type: 'pointerUp', button: 0 },
      ]
      await this.call('/actions', { actions: [{ type: 'pointer', id: 'finger', actions }] })
      return true
    })
  }
}
