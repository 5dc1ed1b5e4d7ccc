import { mount } from '@vue/test-utils'
import { defineComponent, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { exposeToPages, openPage, startPages, topPage, type PageAddress } from '@/runtime/pages'
import PageHost from '@/runtime/PageHost.vue'
import { useLeaveLater, useSubmit } from './useSubmit'

test('a submit is locked until its work ends, and stays locked when the page leaves', async () => {
  const ends: ((outcome: unknown) => void)[] = []
  const { submit, isBusy } = useSubmit(() => new Promise((resolve) => ends.push(resolve)))
  const first = submit()
  await submit()
  expect(ends).toHaveLength(1)
  ends[0]!(undefined)
  await first
  expect(isBusy.value).toBe(false)

  const second = submit()
  ends[1]!(true)
  await second
  await submit()
  expect(ends).toHaveLength(2)
})

test('a failure releases the lock immediately', async () => {
  const { submit, isBusy } = useSubmit(() => Promise.reject('500'))
  await submit()
  expect(isBusy.value).toBe(false)
})

test('leaving later goes back to a fresh list, and is skipped when another page is on top', async () => {
  vi.useFakeTimers()
  const refresh = vi.fn()
  let leaveLater!: ReturnType<typeof useLeaveLater>
  const pages: Record<string, () => void> = {
    '/list': () => exposeToPages({ refresh }),
    '/form': () => void (leaveLater = useLeaveLater()),
    '/help': () => {},
  }
  startPages({
    entry: '/list',
    window: () => ({ title: '' }),
    loader: (path) => async () => defineComponent({ setup: () => (pages[path]!(), () => 'page') }),
  })
  mount(PageHost)
  const open = async (path: string) => {
    openPage(path as PageAddress)
    await vi.advanceTimersByTimeAsync(600)
    await nextTick()
  }

  await open('/form')
  leaveLater()
  await vi.advanceTimersByTimeAsync(1600)
  expect(topPage.value?.path).toBe('/list')
  expect(refresh).toHaveBeenCalledOnce()

  await open('/form')
  leaveLater()
  await open('/help')
  await vi.advanceTimersByTimeAsync(2000)
  expect(topPage.value?.path).toBe('/help')
  expect(refresh).toHaveBeenCalledOnce()
})
