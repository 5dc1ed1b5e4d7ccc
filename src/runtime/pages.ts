import {
  type Component,
  computed,
  inject,
  type InjectionKey,
  markRaw,
  onScopeDispose,
  type Ref,
  ref,
  shallowReactive,
  shallowRef,
  watch,
} from 'vue'
import { reloadIfOnline, whenIdle } from './codeLoading'
import { BrowserHistory } from './history'
import { dismissNotice, isNoticeOpen, showToast } from './notices'
import { encodeQuery, parseAddress, type Query, type QueryInput } from './query'
import { inTime } from './timers'

/** The app registers its page paths here, so that a mistyped path does not compile. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
interface AppPages {}
export type PagePath = AppPages extends { path: infer P extends string } ? P : string
export type PageAddress = PagePath | `${PagePath}?${string}`

export interface PageWindow {
  /** `null`: the page draws its own header. */
  title: string | null
  buttons?: readonly { text: string }[]
  /** Going back to this page leaves the app. */
  isQuit?: boolean
  /**
   * Only the app itself opens this page, and a reload restores it. It shows what its query says, so
   * a typed or received address must not.
   */
  isInternal?: boolean
}

export interface PageSetup {
  entry: string
  window(path: string): PageWindow | undefined
  /** Returns undefined for an unknown path. Code that has already loaded comes without a promise. */
  loader(path: string): (() => Component | Promise<Component>) | undefined
}

interface Hooks {
  ready: () => void
  show: () => void
  hide: () => void
  unload: () => void
  pullDown: () => unknown
  reachBottom: () => void
  scroll: (top: number) => void
  titleButton: (index: number) => void
  /** Returns true when the page handled the press and stays open. */
  back: () => boolean | Promise<boolean>
}

type PageMethod = (...args: never[]) => unknown

export class Page {
  private static count = 0
  readonly id = ++Page.count
  readonly title = ref('')
  readonly hasTitleButtons = ref(true)
  readonly component = shallowRef<Component>()
  readonly hasFailed = ref(false)
  readonly hooks = shallowReactive<{ [K in keyof Hooks]?: Set<Hooks[K]> }>({})
  readonly methods = new Map<string, PageMethod>()
  isMounted = false
  /** Whether the user has typed, picked or added something here. */
  readonly isEdited = ref(false)
  /** Container for the page's dialogs and sheets; covers the frame and unmounts with it. */
  readonly layer = shallowRef<HTMLElement | null>(null)
  /** Set by the page's frame. */
  scrollTo: (top: number, ms?: number) => void = () => {}

  constructor(
    readonly path: string,
    readonly query: Query,
    readonly window: PageWindow,
  ) {
    this.title.value = window.title ?? ''
    markRaw(this)
  }

  get address(): string {
    const query = encodeQuery(this.query)
    return query ? `${this.path}?${query}` : this.path
  }

  /** Loads the page's code. A page restored beneath others loads once it is on top. */
  async open(): Promise<void> {
    if (this.component.value) return
    this.hasFailed.value = false
    try {
      const code = setup.loader(this.path)?.()
      // Awaiting loaded code would render the waiting frame first and delay the page's requests.
      this.component.value = code instanceof Promise ? await inTime(code) : code
    } catch (error) {
      console.warn(`${this.path} did not load`, error)
      this.hasFailed.value = true
    }
  }

  /** Loads the page's code again. If it is still missing, a new build has probably replaced it. */
  async retry(): Promise<void> {
    await this.open()
    if (this.hasFailed.value) await reloadIfOnline()
  }

  emit<K extends keyof Hooks>(name: K, ...args: Parameters<Hooks[K]>): ReturnType<Hooks[K]>[] {
    const set = this.hooks[name] as Set<(...args: unknown[]) => ReturnType<Hooks[K]>> | undefined
    return [...(set ?? [])].map((hook) => hook(...args))
  }

  /** Calls a method that the page exposes; does nothing if there is none. */
  call(method: string, ...args: unknown[]): unknown {
    return this.methods.get(method)?.(...(args as never[]))
  }
}

let setup: PageSetup
const stack = shallowReactive<Page[]>([])
const history = new BrowserHistory({
  back: (to) => pressBackTo(to),
  open(address) {
    if (mayBeTyped(address)) return void openPage(address as PageAddress)
    showToast('页面不存在')
    history.settleAt(addresses())
  },
})

const mayBeTyped = (address: string) => !setup.window(parseAddress(address).path)?.isInternal

export const pageStack: readonly Page[] = stack
export const topPage = computed<Page | undefined>(() => stack[stack.length - 1])

/** The path of the page on top, without its leading slash. */
export const currentRoute = () => topPage.value?.path.slice(1) ?? ''

export function startPages(options: PageSetup): void {
  setup = options
  const restored = history.restore(mayBeTyped).flatMap((address) => makePage(address) ?? [])
  stack.push(...restored)
  if (!stack.length) {
    const first = makePage(setup.entry)
    if (first) stack.push(first)
  }
  history.begin(addresses())
  settle()
  watch(canClose, (isOpen) => history.guard(isOpen))
}

/** True when back on the bottom page would close a popup rather than the app. */
const canClose = () => stack.length === 1 && (isNoticeOpen() || !!stack[0]?.hooks.back?.size)

const addresses = () => stack.map((page) => page.address)

function makePage(address: string, query?: QueryInput): Page | undefined {
  const target = parseAddress(address, query)
  const window = setup.window(target.path)
  return window && setup.loader(target.path)
    ? new Page(target.path, target.query, window)
    : undefined
}

function createPage(address: string, query?: QueryInput): Page | undefined {
  const page = makePage(address, query)
  if (!page) showToast('页面不存在')
  return page
}

let shown: Page | undefined

/** Fires the show and hide hooks after the stack changes. */
function settle(): void {
  const top = topPage.value
  if (top === shown) return
  const before = shown
  shown = top
  if (before && stack.includes(before)) before.emit('hide')
  void top?.open()
  if (top?.isMounted) top.emit('show')
}

/** Called by the shell once the page's component has mounted. */
export function pageMounted(page: Page): void {
  page.isMounted = true
  page.emit('ready')
  if (page === shown) page.emit('show')
}

function drop(count: number): Page[] {
  const gone = stack.splice(stack.length - count, count)
  for (const page of gone.reverse()) page.emit('unload')
  return gone
}

let openedAt = 0

/**
 * Opens a page on top. The query is a record or part of an encoded address; the page receives it
 * decoded.
 */
export function openPage(address: PageAddress, query?: QueryInput): void {
  const page = createPage(address, query)
  if (!page) return
  // A double tap on one button opens one page.
  const isRepeat = topPage.value?.address === page.address && Date.now() - openedAt < 500
  if (isRepeat) return
  openedAt = Date.now()
  stack.push(page)
  history.push(addresses())
  settle()
}

export function replacePage(address: PageAddress, query?: QueryInput): boolean {
  const page = createPage(address, query)
  if (!page) return false
  const gone = stack.splice(stack.length - 1, 1, page)
  for (const old of gone) old.emit('unload')
  history.replace(addresses())
  settle()
  return true
}

/** Closes every page and opens this one. */
export function relaunch(address: PageAddress, query?: QueryInput): boolean {
  const page = createPage(address, query)
  if (!page) return false
  const gone = stack.splice(0, stack.length, page)
  for (const old of gone.reverse()) old.emit('unload')
  history.restart(addresses())
  settle()
  return true
}

/** Goes back; resolves with the page that is now on top. */
export function navigateBack(count = 1): Promise<Page | undefined> {
  const steps = Math.min(count, stack.length - 1)
  if (steps < 1) {
    relaunch(setup.entry as PageAddress)
    return Promise.resolve(topPage.value)
  }
  drop(steps)
  history.backTo(addresses())
  if (topPage.value?.window.isQuit) quit()
  settle()
  return Promise.resolve(topPage.value)
}

function quit(): void {
  history.leave(() => relaunch(setup.entry as PageAddress))
}

/** One press closes one layer, the most recent first. */
async function isPressKept(): Promise<boolean> {
  if (dismissNotice()) return true
  const hooks = [...(topPage.value?.hooks.back ?? [])].reverse()
  for (const hook of hooks) if (await hook()) return true
  return false
}

/** Handles the title arrow; the page may consume the press. */
export async function pressBack(): Promise<void> {
  if (!(await isPressKept())) await navigateBack()
}

async function pressBackTo(length: number): Promise<void> {
  if (length === stack.length) return
  if (length > stack.length) return history.settleAt(addresses())
  const top = topPage.value
  if ((await isPressKept()) || top !== topPage.value) {
    history.settleAt(addresses())
    history.guard(canClose())
  } else if (length) await navigateBack(stack.length - length)
  else quit()
}

/** Prefetches the code of likely next pages while idle. */
export function fetchAhead(paths: readonly string[]): void {
  const loaders = paths.flatMap((path) => setup.loader(parseAddress(path).path) ?? [])
  const next = () => {
    const load = loaders.shift()
    if (load) whenIdle(() => void Promise.resolve(load()).then(next, () => {}))
  }
  next()
}

// Page API for components.

export const pageKey: InjectionKey<Page> = Symbol('page')

/** Returns the calling component's page, with its query. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage: not on a page')
  return page
}

function hook<K extends keyof Hooks>(name: K) {
  return (handler: Hooks[K]): void => {
    const page = inject(pageKey, undefined)
    if (!page) return
    const set = (page.hooks[name] ??= shallowReactive(new Set()) as never) as Set<Hooks[K]>
    set.add(handler)
    onScopeDispose(() => set.delete(handler))
  }
}

/** Runs once, after the page first mounts. */
export const onPageReady = hook('ready')
/** Runs whenever the page comes to the top, including the first time. */
export const onPageShow = hook('show')
export const onPageHide = hook('hide')
export const onPageUnload = hook('unload')
/** Runs on pull-to-refresh; the spinner stays until the returned promise settles. */
export const onPullDown = hook('pullDown')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('scroll')
export const onTitleButton = hook('titleButton')
export const onBackPress = hook('back')

/** Exposes methods, such as `takeSignature`, that the pages above may call. */
export function exposeToPages(methods: Record<string, PageMethod>): void {
  const page = usePage()
  for (const [name, method] of Object.entries(methods)) page.methods.set(name, method)
}

/** For a component with a frame: cleans the history when the frame goes but its place stays on top. */
export function useFrameHistory(): void {
  const length = stack.indexOf(usePage()) + 1
  onScopeDispose(() => {
    if (stack.length === length) history.dropFrameEntries(addresses())
  })
}

/** Whether the calling component's page is on top. */
export function useIsOnTop(): Ref<boolean> {
  const page = usePage()
  return computed(() => topPage.value === page)
}
