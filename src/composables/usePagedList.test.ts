import { expect, test, vi } from 'vitest'
import { createApp, effectScope, ref } from 'vue'
import { forgetLostChanges } from '@/api/lostWrites'
import { refreshPages } from '@/runtime/refreshPages'
import { useFilters } from './useFilters'
import { joinedLists, type PagedListOptions, usePagedList, useWindowedList } from './usePagedList'

vi.mock('@/api/lostWrites', { spy: true })

interface Asked {
  pageNum: number
  answer: (rows: string[], total?: number) => Promise<void>
  fail: () => Promise<void>
}

/** Runs `work` as in the setup of a component outside any page. */
const setUp = <T>(work: () => T) => createApp({}).runWithContext(() => effectScope().run(work)!)

const settled = () => new Promise<void>((resolve) => setTimeout(resolve))

function listOf(options: Partial<PagedListOptions<string, object>> = {}) {
  const asked: Asked[] = []
  const list = setUp(() =>
    usePagedList<string>({
      pageSize: 2,
      load: ({ pageNum }) =>
        new Promise((resolve, reject) => {
          asked.push({
            pageNum,
            answer(rows, total = 5) {
              resolve({ code: 200, rows, total })
              return settled()
            },
            fail() {
              reject('500')
              return settled()
            },
          })
        }),
      ...options,
    }),
  )
  return { list, asked, last: () => asked.at(-1)! }
}

test('the page number advances only after a successful response, one load at a time', async () => {
  const { list, asked, last } = listOf()
  expect(list.state.value).toBe('first')
  await last().answer(['a', 'b'])
  void list.loadMore()
  void list.loadMore()
  expect(asked).toHaveLength(2)
  await last().fail()
  expect(list.state.value).toBe('failed')
  void list.loadMore()
  expect(last().pageNum).toBe(2)
  await last().answer(['c', 'd'])
  void list.loadMore()
  await last().answer(['e'])
  expect(list.rows.value.join('')).toBe('abcde')
  expect(list.state.value).toBe('end')

  // Only a reload shows what has become of the rows.
  expect(forgetLostChanges).not.toHaveBeenCalled()
  void list.refresh()
  await last().answer(['a'])
  expect(forgetLostChanges).toHaveBeenCalledOnce()
})

test('the reply for an older tab is dropped', async () => {
  const { list, asked } = listOf()
  void list.restart()
  await settled()
  await asked[1]!.answer(['new'], 1)
  await asked[0]!.answer(['old', 'old'])
  expect(list.rows.value).toEqual(['new'])
  expect(list.state.value).toBe('end')
})

test('a refresh keeps the rows in view, and scrolling does not cut it short', async () => {
  const { list, asked, last } = listOf()
  await last().answer(['a', 'b'])
  refreshPages()
  expect(list.rows.value).toEqual(['a', 'b'])
  void list.loadMore()
  expect(asked).toHaveLength(2)
  await last().fail()
  void list.loadMore()
  expect(last().pageNum).toBe(1)
  await last().answer(['c', 'a'])
  expect(list.rows.value).toEqual(['c', 'a'])
})

test('rows that a change has outdated go when their reload fails', async () => {
  const { list, last } = listOf()
  await last().answer(['a', 'b'])
  void list.refresh()
  await last().fail()
  expect(list.rows.value).toEqual(['a', 'b'])
  refreshPages()
  await last().fail()
  expect([list.rows.value, list.state.value]).toEqual([[], 'failed'])
})

test('a windowed list ends at the first empty window', async () => {
  const windows: string[] = []
  const answers: unknown[] = [['a', 'b'], ['c'], null, '<html>', '0']
  const list = setUp(() =>
    useWindowedList<string>({
      pageSize: 2,
      load: ({ startNum, endNum }) => {
        windows.push(`${startNum}-${endNum}`)
        return Promise.resolve(answers.shift() as string[])
      },
    }),
  )
  await settled()
  await list.loadMore()
  expect(list.state.value).toBe('ready')
  await list.loadMore()
  expect(list.state.value).toBe('end')
  expect(list.rows.value.join('')).toBe('abc')
  expect(windows).toEqual(['0-2', '2-4', '4-6'])
  await list.restart()
  expect(list.state.value).toBe('failed')
  await list.restart()
  expect(list.state.value).toBe('end')
})

test('a changed query, the same tab and the same filters each load once', async () => {
  const tab = ref('a')
  const filters = useFilters(() => ({ name: '' }))
  const load = vi.fn(async () => ({ code: 200, rows: ['x'], total: '1' }))
  const list = setUp(() =>
    usePagedList({
      query: () => ({ tab: tab.value, ...filters.applied.value }),
      load,
      beforeRefresh: () => (tab.value = 'a'),
    }),
  )
  const loadsAfter = async (change: () => unknown) => {
    load.mockClear()
    change()
    await settled()
    return load.mock.calls.length
  }

  expect(await loadsAfter(() => (tab.value = 'b'))).toBe(1)
  expect(await loadsAfter(() => ((tab.value = 'c'), list.restart()))).toBe(1)
  // A keyword that comes through a prop changes after the restart.
  expect(await loadsAfter(() => (void list.restart(), (tab.value = 'd')))).toBe(1)
  expect(await loadsAfter(() => (filters.draft.name = '油'))).toBe(0)
  expect(await loadsAfter(filters.apply)).toBe(1)
  expect(await loadsAfter(filters.apply)).toBe(1)
  expect(load).toHaveBeenCalledWith({ tab: 'd', name: '油', pageNum: 1, pageSize: 10 })
  expect([filters.isActive.value, list.count.value, list.state.value]).toEqual([true, 1, 'end'])
  expect(await loadsAfter(refreshPages)).toBe(1)
  expect(load).toHaveBeenCalledWith({ tab: 'a', name: '油', pageNum: 1, pageSize: 10 })
})

test('totals that come as text are added up', () => {
  const replies = ['12', '3'].map((total) => ({ code: 200, rows: [], total }))
  expect(joinedLists(replies).total).toBe(15)
})
