import { expect, test, vi } from 'vitest'
import { usePrefetched } from './usePrefetched'

test('a failed prefetch is retried only when its data is needed', async () => {
  const question = vi.fn<() => Promise<{ code: number; data?: string }>>()
  question.mockRejectedValueOnce('offline')
  question.mockResolvedValueOnce({ code: 401 })
  question.mockResolvedValue({ code: 200, data: '京A5D821' })
  const { value, isKnown } = usePrefetched(question)
  expect(await isKnown()).toBe(false)
  expect(await isKnown()).toBe(true)
  expect(await isKnown()).toBe(true)
  expect(value.value).toBe('京A5D821')
  expect(question).toHaveBeenCalledTimes(3)
})
