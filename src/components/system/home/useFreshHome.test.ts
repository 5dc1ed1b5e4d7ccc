import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { useFreshHome } from './useFreshHome'

let route = 'pages/index'
vi.mock('@/runtime/pages', async (original) => ({
  ...(await original<object>()),
  currentRoute: () => route,
}))

test('reloads every ten seconds on the home only, without overlapping requests', async () => {
  vi.useFakeTimers()
  const answers: (() => void)[] = []
  const load = vi.fn(() => new Promise<void>((resolve) => answers.push(resolve)))
  const home = mount({
    setup: () => useFreshHome(load),
    render: () => null,
  })

  // The first reload takes longer than the interval.
  await vi.advanceTimersByTimeAsync(35_000)
  expect(load).toHaveBeenCalledTimes(1)
  answers.pop()?.()
  await vi.advanceTimersByTimeAsync(5_000)
  expect(load).toHaveBeenCalledTimes(2)

  answers.pop()?.()
  route = 'pages/mine/index'
  await vi.advanceTimersByTimeAsync(30_000)
  expect(load).toHaveBeenCalledTimes(2)
  route = 'pages/index'
  await vi.advanceTimersByTimeAsync(10_000)
  expect(load).toHaveBeenCalledTimes(3)

  answers.pop()?.()
  home.unmount()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(load).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
