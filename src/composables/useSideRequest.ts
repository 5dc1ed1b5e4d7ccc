import {
  computed,
  inject,
  onScopeDispose,
  type Ref,
  ref,
  shallowReactive,
  shallowRef,
  watch,
} from 'vue'
import { logUnexpected } from '@/api/failures'
import { isOk } from '@/api/request'
import { type Page, pageKey } from '@/runtime/pages'
import { isMissing } from '@/utils/serverData'

type State = 'loading' | 'ready' | 'failed'

interface SideRequest {
  state: Readonly<Ref<State>>
  retry: () => Promise<unknown>
}

interface Reply {
  code?: number | string
}

const byPage = new WeakMap<Page, Set<SideRequest>>()

function requestsOf(page: Page | undefined): Set<SideRequest> {
  const requests = (page && byPage.get(page)) ?? shallowReactive(new Set<SideRequest>())
  if (page) byPage.set(page, requests)
  return requests
}

/** The combined state of the current page's side requests; `retry` repeats the failed ones. */
export function useSideRequests() {
  const requests = requestsOf(inject(pageKey, undefined))
  const isAny = (state: State) => [...requests].some((one) => one.state.value === state)

  return {
    isLoading: computed(() => isAny('loading')),
    hasFailed: computed(() => isAny('failed')),
    retry: () => void [...requests].forEach((one) => void one.retry()),
  }
}

export interface SideRequestOptions {
  /**
   * Nothing is requested while this is false, and everything again whenever it becomes true. For
   * the options of a drawer, pass whether it is open.
   */
  when?: () => boolean
  /** The choice that this request depends on. Nothing is requested while it is empty. */
  parent?: () => unknown
  /** Clears the dependent choice. Not called when an empty parent is filled, as by a loaded record. */
  clear?: () => void
}

/**
 * Loads something that a page needs beside its main content. A failed request is repeated by the
 * page's retry buttons, by a pull-down and by opening a picker. Only the newest reply counts.
 */
export function useSideRequest<R extends Reply, T>(
  load: () => Promise<R>,
  read: (reply: R) => T,
  { when, parent, clear }: SideRequestOptions = {},
) {
  const value = shallowRef<T>()
  const state = ref<State>('loading')
  let newest = 0
  let pending: Promise<void>

  async function request(): Promise<void> {
    const own = ++newest
    const isWaiting = when?.() === false || (parent && isMissing(parent()))
    if (isWaiting) return void (state.value = 'ready')
    state.value = 'loading'
    const reply = await load().catch(logUnexpected)
    if (own !== newest) return pending
    state.value = 'failed'
    if (!reply || !isOk(reply)) return
    value.value = read(reply)
    state.value = 'ready'
  }

  const reload = () => (pending = request())
  const retry = () => (state.value === 'failed' ? reload() : pending)

  /** Waits for the reply, repeating a failed request once. Resolves false if it is still missing. */
  async function ensure(): Promise<boolean> {
    await retry()
    return state.value === 'ready'
  }

  if (when) watch(when, (isWanted) => isWanted && void reload())
  if (parent) {
    watch(parent, (_, before) => {
      value.value = undefined
      if (!isMissing(before)) clear?.()
      void reload()
    })
  }

  const page = inject(pageKey, undefined)
  const own: SideRequest = { state, retry }
  const requests = requestsOf(page).add(own)
  onScopeDispose(() => requests.delete(own))

  // Registered only after a failure, so that a form does not otherwise offer a pull-down.
  watch(state, (now, _, onCleanup) => {
    if (!page || now !== 'failed') return
    const handlers = (page.hooks.pullDown ??= shallowReactive(new Set<() => unknown>())).add(retry)
    onCleanup(() => handlers.delete(retry))
  })

  return {
    value: computed(() => value.value),
    isLoading: computed(() => state.value === 'loading'),
    hasFailed: computed(() => state.value === 'failed'),
    /** Resolves when the first request has ended, whether or not it succeeded. */
    ready: reload(),
    ensure,
    reload,
  }
}

interface ListOf<T> extends Reply {
  rows?: readonly T[] | null
  data?: readonly T[] | null
}

/** A side request for a picker's options: maps the reply's `rows` or `data`. Empty until loaded. */
export function useOptions<T, O>(
  load: () => Promise<ListOf<T>>,
  toOption: (row: T) => O,
  dependency?: SideRequestOptions,
) {
  const { value, ...request } = useSideRequest(
    load,
    (reply) => (reply.rows ?? reply.data ?? []).map((row) => toOption(row)),
    dependency,
  )
  return { ...request, options: computed(() => value.value ?? []) }
}
