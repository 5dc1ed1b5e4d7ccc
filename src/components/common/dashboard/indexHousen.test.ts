import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { getQueryWareHousen } from '@/api/socialSources/socialSourceDriverApi'
import IndexHousen from './indexHousen.vue'

vi.mock('@/api/socialSources/socialSourceDriverApi')
enableAutoUnmount(afterEach)
afterEach(() => void vi.useRealTimers())

test.each([
  [1, 0, 'A'],
  ['1', '0', 'A'],
  ['0', null, undefined],
])('selected %j and %j binds %s', async (first, second, bound) => {
  const wareHouseList = [
    { id: 'A', name: '一号仓', selected: first },
    { id: 'B', name: '二号仓', selected: second },
  ]
  vi.mocked(getQueryWareHousen).mockResolvedValue({ code: 200, data: { wareHouseList } })
  const view = mount(IndexHousen)
  await flushPromises()
  expect(view.emitted('updateBinding')).toEqual([[bound, false]])
})

test('a page that stays open overnight asks for a warehouse again', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval'], now: new Date(2026, 2, 1, 23, 59, 58) })
  const wareHouseList = [{ id: 'A', selected: 1 }]
  vi.mocked(getQueryWareHousen).mockResolvedValue({ code: 200, data: { wareHouseList } })
  const view = mount(IndexHousen)
  await flushPromises()

  vi.advanceTimersByTime(4000)
  await flushPromises()
  expect(view.emitted('updateBinding')).toEqual([
    ['A', false],
    [undefined, false],
  ])
  expect(view.text()).toContain('请选择今日入库仓库')
})
