import { computed, ref, shallowRef, type Ref } from 'vue'
import { isOk } from '@/api/request'
import { onEvent } from '@/runtime/events'
import { onPullDown } from '@/runtime/pages'

interface PageReply<T> {
  code: number
  rows?: T[]
  data?: T[]
  total?: number
  /** For a server that does not count its rows. */
  isLast?: boolean
}

export interface PagedListOptions<T, R> {
  /** Asks for one page; the query holds `pageNum` and `pageSize`. */
  load: (page: { pageNum: number; pageSize: number }) => Promise<R & PageReply<T>>
  pageSize?: number
  /** False for the list of a sheet, which begins when that opens and is not the page's to reload. */
  isEager?: boolean
  /** For what a reply carries beside its rows, such as a total weight. */
  onReply?: (reply: R) => void
}

export type ListState = 'first' | 'more' | 'ready' | 'end' | 'failed'

export interface PagedList<T> {
  rows: Readonly<Ref<readonly T[]>>
  total: Readonly<Ref<number>>
  /** The total to show: a list that has not come is not an empty one. */
  count: Readonly<Ref<number | '--'>>
  state: Readonly<Ref<ListState>>
  /** Begins anew with an empty list: another tab, filter or keyword. */
  restart: () => Promise<void>
  /** Begins anew and keeps the rows in view until the answer is there. */
  refresh: () => Promise<void>
  loadMore: () => Promise<void>
}

/**
 * A list that the server gives page by page. The page number rises only after a good reply, one
 * load runs at a time, and the reply to an older question is dropped. On a page it also reloads
 * when pulled down and on the event "refreshPage".
 */
export function usePagedList<T, R = object>(options: PagedListOptions<T, R>): PagedList<T> {
  const { pageSize = 10 } = options
  const rows = shallowRef<readonly T[]>([])
  const total = ref(0)
  const state = ref<ListState>('first')
  /** The page that comes next; one that failed is asked for again. */
  let next = 1
  let question = 0
  let isLoading = false

  async function load(pageNum: number) {
    const own = ++question
    next = pageNum
    isLoading = true
    try {
      const reply = await options.load({ pageNum, pageSize })
      if (own !== question) return
      if (!isOk(reply)) throw new Error(String(reply.code))
      const page = reply.rows ?? reply.data ?? []
      rows.value = pageNum === 1 ? page : [...rows.value, ...page]
      next = pageNum + 1
      total.value = reply.total ?? rows.value.length
      const isShort =
        reply.total === undefined ? page.length < pageSize : rows.value.length >= reply.total
      const isLast = reply.isLast ?? (!page.length || isShort)
      state.value = isLast ? 'end' : 'ready'
      options.onReply?.(reply)
    } catch {
      // The request layer has shown why; the list offers to try again.
      if (own === question) state.value = 'failed'
    } finally {
      if (own === question) isLoading = false
    }
  }

  const restart = () => {
    rows.value = []
    total.value = 0
    state.value = 'first'
    return load(1)
  }

  const refresh = () => (rows.value.length ? load(1) : restart())

  const loadMore = async () => {
    if (isLoading || (state.value !== 'ready' && state.value !== 'failed')) return
    state.value = rows.value.length ? 'more' : 'first'
    await load(next)
  }

  if (options.isEager !== false) {
    onPullDown(refresh)
    onEvent('refreshPage', () => void refresh())
    void restart()
  }

  const count = computed(() =>
    rows.value.length || state.value === 'end' ? total.value : ('--' as const),
  )

  return { rows: computed(() => rows.value), total, count, state, restart, refresh, loadMore }
}

/** For a list that comes whole in one reply: `load: async () => wholeList(await getDeptList(…))`. */
export function wholeList<T>(reply: PageReply<T>): PageReply<T> {
  return { ...reply, total: (reply.rows ?? reply.data ?? []).length }
}

/** For rows that the server keeps in several lists: the same page of each, shown as one list. */
export function joinedLists<T>(replies: readonly PageReply<T>[]): PageReply<T> {
  return {
    code: replies.find((reply) => !isOk(reply))?.code ?? 200,
    rows: replies.flatMap((reply) => reply.rows ?? []),
    total: replies.reduce((sum, reply) => sum + (reply.total ?? 0), 0),
  }
}

/**
 * The same for the legacy server, which counts rows from `startNum` to `endNum` and ends a list with
 * its first empty window.
 */
export function useWindowedList<T>(
  options: Omit<PagedListOptions<T, object>, 'load'> & {
    load: (window: { startNum: number; endNum: number }) => Promise<T[] | null>
  },
): PagedList<T> {
  return usePagedList<T>({
    ...options,
    load: async ({ pageNum, pageSize }) => {
      const endNum = pageNum * pageSize
      const rows = (await options.load({ startNum: endNum - pageSize, endNum })) ?? []
      // In place of a list it may answer with a bare text that says what went wrong.
      return Array.isArray(rows) ? { code: 200, rows, isLast: !rows.length } : { code: 500 }
    },
  })
}
