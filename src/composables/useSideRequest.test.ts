import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { markReported } from '@/api/failures'
import { Page, pageKey } from '@/runtime/pages'
import { useOptions, useSideRequests } from './useSideRequest'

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
