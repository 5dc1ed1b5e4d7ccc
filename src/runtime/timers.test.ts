import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { useTimers } from './timers'

test('timers stop on unmount, including those started by a late response', () => {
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
