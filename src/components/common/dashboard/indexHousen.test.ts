import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { getQueryWareHousen } from '@/api/socialSources/socialSourceDriverApi'
import IndexHousen from './indexHousen.vue'

vi.mock('@/api/socialSources/socialSourceDriverApi')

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
