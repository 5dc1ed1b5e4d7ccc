import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { useRecord } from './useRecord'

/** Loads a record as in the setup of a component outside any page. */
const recordOf = <T>(...args: Parameters<typeof useRecord<T>>) =>
  createApp({}).runWithContext(() => useRecord(...args))

test('a figure is "--" after a failure, never 0 or the figure of the period before', async () => {
  const load = vi.fn(async () => ({ code: 200, data: { weight: 4, count: null } }))
  const stock = recordOf(load)
  await flushPromises()
  expect([stock.figure((one) => one.weight), stock.figure((one) => one.count)]).toEqual([4, 0])

  load.mockRejectedValue('500')
  await stock.restart()
  expect([stock.state.value, stock.figure((one) => one.weight)]).toEqual(['failed', '--'])
})

test('our own exception is logged, and a missing key is the empty state', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const broken = recordOf(() => Promise.reject(new TypeError('bug')))
  await flushPromises()
  expect(broken.state.value).toBe('failed')
  expect(logged).toHaveBeenCalledOnce()
  logged.mockRestore()
  expect(recordOf(() => '').state.value).toBe('empty')
})

test('a successful reply without data is the empty state, not a failure', async () => {
  const load = vi.fn<() => Promise<{ code: number; data?: object | null }>>()
  const order = recordOf(load.mockResolvedValue({ code: 200, data: { id: '1' } }))
  await flushPromises()
  for (const data of [null, undefined]) {
    await order.reload()
    load.mockResolvedValue({ code: 200, data })
    await order.reload()
    expect([order.state.value, order.record.value]).toEqual(['empty', undefined])
  }
})
