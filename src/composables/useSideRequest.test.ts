import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { markReported } from '@/api/failures'
import { Page, pageKey } from '@/runtime/pages'
import { useOptions, useSideRequest, useSideRequests } from './useSideRequest'

function onPage<T>(setup: () => T) {
  const page = new Page('/form', {}, { title: '' })
  let result!: T
  const component = defineComponent(() => ((result = setup()), () => h('p')))
  mount(component, { global: { provide: { [pageKey]: page } } })
  return { page, ...result }
}

test('a failed request is repeated by a retry and by a pull-down, a good one is not', async () => {
  const load = vi.fn<() => Promise<{ code: number; rows?: string[] }>>()
  load.mockRejectedValueOnce(markReported(new Error('500'))).mockResolvedValueOnce({ code: 401 })
  load.mockResolvedValue({ code: 200, rows: ['a'] })
  const { page, list, all } = onPage(() => ({
    list: useOptions(load, String),
    all: useSideRequests(),
  }))
  await flushPromises()
  expect(all.hasFailed.value).toBe(true)
  all.retry()
  expect(all.isLoading.value).toBe(true)
  await flushPromises()
  await Promise.all(page.emit('pullDown'))
  all.retry()
  expect(list.options.value).toEqual(['a'])
  expect(load).toHaveBeenCalledTimes(3)
})

test('a new parent clears the child, and the reply for the old parent is dropped', async () => {
  const parent = ref('')
  const clear = vi.fn()
  const replies: Record<string, () => void> = {}
  const load = (id = parent.value) =>
    new Promise<{ code: number; data: string[] }>((resolve) => {
      replies[id] = () => resolve({ code: 200, data: [id] })
    })
  const { options } = onPage(() => useOptions(load, String, { parent: () => parent.value, clear }))
  for (const id of ['first', 'second']) {
    parent.value = id
    await flushPromises()
  }
  expect(Object.keys(replies)).toEqual(['first', 'second'])
  expect(clear).toHaveBeenCalledOnce()
  replies['second']!()
  replies['first']!()
  await flushPromises()
  expect(options.value).toEqual(['second'])
})

test('what a submit needs is requested again only when it is missing', async () => {
  const load = vi.fn<() => Promise<{ code: number; data?: string }>>()
  load.mockRejectedValueOnce(markReported(new Error('offline')))
  load.mockResolvedValueOnce({ code: 401 })
  load.mockResolvedValue({ code: 200, data: '京A5D821' })
  const { value, ensure } = onPage(() => useSideRequest(load, ({ data }) => data))
  await flushPromises()
  expect(await ensure()).toBe(false)
  expect(await ensure()).toBe(true)
  expect(await ensure()).toBe(true)
  expect(value.value).toBe('京A5D821')
  expect(load).toHaveBeenCalledTimes(3)
})

test('the options of a drawer load whenever it opens', async () => {
  const isOpen = ref(false)
  const load = vi.fn(async () => ({ code: 200, data: ['a'] }))
  const { options } = onPage(() => useOptions(load, String, { when: () => isOpen.value }))
  for (const [state, loads] of [
    [false, 0],
    [true, 1],
    [false, 1],
    [true, 2],
  ] as const) {
    isOpen.value = state
    await flushPromises()
    expect(load).toHaveBeenCalledTimes(loads)
  }
  expect(options.value).toEqual(['a'])
})
