import { computed, inject, nextTick, type Ref, ref, shallowRef, watch } from 'vue'
import { logUnexpected } from '@/api/failures'
import { forgetLostChanges } from '@/api/lostWrites'
import { isOk } from '@/api/request'
import { onPullDown, pageKey } from '@/runtime/pages'
import { isRechecking, onRefresh } from '@/runtime/refreshPages'
import { wait } from '@/runtime/timers'
import { useSearchDrafts } from './useSearchDrafts'

interface PageReply<T> {
  code: number
  rows?: T[] | null
  data?: T[] | null
  total?: number | string | null
  /** For a server that does not count its rows. */
  isLast?: boolean
}

type PageParams = { pageNum: number; pageSize: number }

export interface PagedListOptions<T, R, Q = object> {
  /**
   * Tab, keyword and filters. The list restarts when anything read here changes. Return undefined
   * when a required key is missing: nothing is requested and the list is empty.
   */
  query?: () => Q | undefined
  /** Requests one page. */
  load: (params: NoInfer<Q> & PageParams) => Promise<R & PageReply<T>>
  pageSize?: number
  /** False for a list in a sheet: it waits for `restart()` and does not reload with the page. */
  isEager?: boolean
  /** Runs before a pull-down reloads the list, for example to clear the search. */
  beforePullDown?: () => void
  /** Runs before the list reloads because a record has changed. */
  beforeRefresh?: () => void
  /** Also reloads, in the same way, whenever the user returns to the page. */
  reloadsOnReturn?: boolean
  /** Empties the list at once when a record has changed, rather than when the reply arrives. */
  restartsOnChange?: boolean
  /** Receives each successful response, for extra fields such as a total weight. */
  onReply?: (reply: R) => void
}

export type ListState = 'first' | 'more' | 'ready' | 'end' | 'failed'

export interface PagedList<T> {
  rows: Readonly<Ref<readonly T[]>>
  total: Readonly<Ref<number>>
  /** The total to display: "--" until it is known. */
  count: Readonly<Ref<number | '--'>>
  state: Readonly<Ref<ListState>>
  /** Empties the list and loads page 1. Together with a change of the query it loads only once. */
  restart: () => Promise<void>
  /** Loads page 1 and keeps the old rows on screen until the reply. */
  refresh: () => Promise<void>
  /**
   * Keeps the rows still for a moment, then refreshes. Await it in `useSubmit` after an action on
   * a row, so that a double tap cannot hit the row that moves up.
   */
  settle: (ms?: number) => Promise<void>
  loadMore: () => Promise<void>
}

/**
 * A list that the server returns page by page. The page number advances only after a good reply,
 * and replies to an older query are dropped. It reloads on pull-down and after `refreshPages()`.
 */
export function usePagedList<T, R = object, Q extends object = object>(
  options: PagedListOptions<T, R, Q>,
): PagedList<T> {
  const { pageSize = 10, query: readQuery = () => ({}) as Q } = options
  const rows = shallowRef<readonly T[]>([])
  const total = ref(0)
  const state = ref<ListState>('first')
  const query = computed(() => {
    const values = readQuery()
    return values && { ...values }
  })
  const drafts = useSearchDrafts()
  const ownPage = inject(pageKey, undefined)
  let loadedQuery: Q | undefined
  let nextPage = 1
  let newest = 0
  let isLoading = false
  let loaded: Promise<void> = Promise.resolve()

  function append(reply: PageReply<T>, pageNum: number) {
    const page = rowsOf(reply)
    const counted = totalOf(reply)
    // Set first, so that a selection never mistakes a fresh page 1 for the complete list.
    state.value = 'ready'
    rows.value = pageNum === 1 ? page : [...rows.value, ...page]
    nextPage = pageNum + 1
    total.value = counted ?? rows.value.length
    const isShort = counted === undefined ? page.length < pageSize : rows.value.length >= counted
    if (reply.isLast ?? (!page.length || isShort)) state.value = 'end'
  }

  async function load(pageNum: number) {
    const own = ++newest
    nextPage = pageNum
    loadedQuery = query.value
    if (!loadedQuery) return append({ code: 200 }, 1)
    isLoading = true
    try {
      const reply = await options.load({ ...loadedQuery, pageNum, pageSize })
      if (own !== newest) return
      if (isOk(reply)) {
        if (own > 1 && pageNum === 1 && options.isEager !== false) {
          forgetLostChanges(ownPage)
        }
        append(reply, pageNum)
        options.onReply?.(reply)
      } else state.value = 'failed'
    } catch (error) {
      logUnexpected(error)
      if (own === newest) state.value = 'failed'
    } finally {
      if (own === newest) isLoading = false
    }
  }

  function restart() {
    drafts.apply()
    state.value = 'first'
    rows.value = []
    total.value = 0
    return (loaded = load(1))
  }

  /** A keyword may reach the list through a prop, a tick after its search was confirmed. */
  async function restartOnce() {
    const before = newest
    await nextTick()
    return newest === before ? restart() : loaded
  }

  function refresh() {
    if (!isRechecking()) drafts.apply()
    return rows.value.length && query.value === loadedQuery ? load(1) : restart()
  }

  const reload = () => (options.restartsOnChange && !isRechecking() ? restart() : refresh())

  /** After a change the old rows are known to be wrong, so they do not outlive a failed reload. */
  async function reloadChanged() {
    const stale = rows.value
    await reload()
    if (state.value === 'failed' && rows.value === stale) rows.value = []
  }

  async function settle(ms = 500) {
    await wait(ms)
    await reloadChanged()
  }

  async function loadMore() {
    if (isLoading || (state.value !== 'ready' && state.value !== 'failed')) return
    state.value = rows.value.length ? 'more' : 'first'
    await load(nextPage)
  }

  watch(query, (current) => {
    const hasStarted = newest > 0
    if (hasStarted && current !== loadedQuery) void restart()
  })

  if (options.isEager !== false) {
    const after = (before: (() => void) | undefined, load: () => unknown) => () => {
      if (!isRechecking()) before?.()
      return load()
    }
    onPullDown(after(options.beforePullDown, refresh))
    onRefresh(
      after(options.beforeRefresh, reloadChanged),
      options.reloadsOnReturn ? after(options.beforeRefresh, reload) : undefined,
    )
    void restart()
  }

  const count = computed(() =>
    rows.value.length || state.value === 'end' ? total.value : ('--' as const),
  )

  return {
    rows: computed(() => rows.value),
    total,
    count,
    state,
    restart: restartOnce,
    refresh,
    settle,
    loadMore,
  }
}

const rowsOf = <T>(reply: PageReply<T>) => reply.rows ?? reply.data ?? []

function totalOf({ total }: PageReply<unknown>): number | undefined {
  const count = Number.parseInt(String(total))
  return Number.isNaN(count) ? undefined : count
}

/** For an unpaged endpoint: `load: async () => wholeList(await getDeptList(…))`. */
export function wholeList<T>(reply: PageReply<T>): PageReply<T> {
  return { ...reply, total: rowsOf(reply).length }
}

/** Joins the same page of several server lists into one. */
export function joinedLists<T>(replies: readonly PageReply<T>[]): PageReply<T> {
  return {
    code: replies.find((reply) => !isOk(reply))?.code ?? 200,
    rows: replies.flatMap((reply) => reply.rows ?? []),
    total: replies.reduce((sum, reply) => sum + (totalOf(reply) ?? rowsOf(reply).length), 0),
  }
}

/**
 * A paged list from the legacy server, which counts rows from `startNum` to `endNum` and ends a
 * list with its first empty window.
 */
export function useWindowedList<T, Q extends object = object>(
  options: Omit<PagedListOptions<T, object, Q>, 'load'> & {
    load: (
      params: NoInfer<Q> & { startNum: number; endNum: number },
    ) => Promise<T[] | string | null>
  },
): PagedList<T> {
  return usePagedList<T, object, Q>({
    ...options,
    load: async ({ pageNum, pageSize, ...query }) => {
      const endNum = pageNum * pageSize
      const reply: unknown =
        (await options.load({ ...(query as Q), startNum: endNum - pageSize, endNum })) ?? []
      // Bare text also ends the list, unless it is an error in HTML or JSON.
      const rows = typeof reply === 'string' && !/^[<{]/.test(reply) ? [] : reply
      if (!Array.isArray(rows)) return { code: 500 }
      return { code: 200, rows: rows as T[], isLast: !rows.length }
    },
  })
}
