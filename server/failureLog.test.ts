import { expect, onTestFinished, test, vi } from 'vitest'
import { logFailure } from './failureLog'

test('repeats of a failure are summed up, and a later outage is logged at once', () => {
  vi.useFakeTimers({ now: new Date('2026-03-01T08:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})

  for (const failure of ['main', 'main', 'oil', 'main']) logFailure(failure)
  vi.advanceTimersByTime(15_000)
  logFailure('main')
  vi.advanceTimersByTime(45_000)
  logFailure('main')

  expect(warn.mock.calls.flat()).toEqual([
    '2026-03-01T08:00:00.000Z main',
    '2026-03-01T08:00:00.000Z oil',
    '2026-03-01T08:00:10.000Z main（10 秒内又发生 2 次）',
    '2026-03-01T08:00:20.000Z main（10 秒内又发生 1 次）',
    '2026-03-01T08:01:00.000Z main',
  ])
})
