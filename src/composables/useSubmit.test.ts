import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import PageHost from '@/runtime/PageHost.vue'
import {
  exposeToPages,
  navigateBack,
  openPage,
  type PageAddress,
  startPages,
  topPage,
} from '@/runtime/pages'
import { onRefresh } from '@/runtime/refreshPages'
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

test('a saved form leaves later, and every page beneath reloads once it is shown', async () => {
  vi.useFakeTimers()
  const reload = { list: vi.fn(), record: vi.fn(), form: vi.fn() }
  let leaveLater!: ReturnType<typeof useLeaveLater>
  const pages: Record<string, () => void> = {
    '/list': () => onRefresh(reload.list),
    '/record'() {
      exposeToPages({ refresh: () => {} })
      onRefresh(reload.record)
    },
    '/form'() {
      leaveLater = useLeaveLater()
      onRefresh(reload.form)
    },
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
  const reloads = () => Object.values(reload).map(({ mock }) => mock.calls.length)

  await open('/record')
  await open('/form')
  leaveLater()
  expect(reloads()).toEqual([0, 0, 0])
  await vi.advanceTimersByTimeAsync(1600)
  expect(topPage.value?.path).toBe('/record')
  expect(reloads()).toEqual([0, 1, 0])
  await navigateBack()
  expect(reloads()).toEqual([1, 1, 0])

  await open('/form')
  leaveLater()
  await open('/help')
  await vi.advanceTimersByTimeAsync(2000)
  expect(topPage.value?.path).toBe('/help')
  await navigateBack(2)
  expect(reloads()).toEqual([2, 1, 0])
})
