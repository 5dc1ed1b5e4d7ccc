import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { updateBinding as bind } from '@/api/socialSources/socialSourceDriverApi'
import { useTodayWarehouse } from './useTodayWarehouse'

vi.mock('@/api/socialSources/socialSourceDriverApi')

const sent = () => vi.mocked(bind).mock.calls.map(([{ wareHouseId }]) => wareHouseId)

test('a loaded binding is renewed, and never overtakes a choice', async () => {
  const answers: ((reply: { code: number }) => void)[] = []
  vi.mocked(bind).mockImplementation(() => new Promise((resolve) => answers.push(resolve)))
  const reload = vi.fn((bound: string): Promise<void> => Promise.resolve(updateBinding(bound)))
  const { storeId, updateBinding } = useTodayWarehouse(reload)

  updateBinding(undefined)
  updateBinding('A')
  expect(storeId.value).toBe('A')
  updateBinding('B', true)
  updateBinding('C', true)
  // The row was read before the choice had arrived.
  updateBinding('A')
  await flushPromises()
  expect(sent()).toEqual(['A'])

  answers[0]!({ code: 200 })
  await flushPromises()
  answers[1]!({ code: 200 })
  await flushPromises()
  expect(sent()).toEqual(['A', 'B', 'C'])
  expect(storeId.value).toBe('B')
  expect(reload).not.toHaveBeenCalled()

  answers[2]!({ code: 500 })
  await flushPromises()
  expect(storeId.value).toBe('B')
  expect(reload).toHaveBeenCalledExactlyOnceWith('B')
  expect(sent()).toHaveLength(3)
})
