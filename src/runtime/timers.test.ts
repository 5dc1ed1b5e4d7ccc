import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { useTimers } from './timers'

test('timers end with their component, also those that a late answer asks for', () => {
  vi.useFakeTimers()
  const work = vi.fn()
  const scope = effectScope()
  const { after, every } = scope.run(useTimers)!
  after(10, work)
  every(10, work)
  scope.stop()
  after(10, work)
  every(10, work)
  vi.advanceTimersByTime(50)
  expect(work).not.toHaveBeenCalled()
  vi.useRealTimers()
})
