import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { ChartOption } from '@/runtime/chart'
import ChartView from './ChartView.vue'

const chart = vi.hoisted(() => ({ draw: vi.fn(), end: vi.fn() }))
vi.mock('@/runtime/chart', () => ({ openChart: () => chart }))

const pie = (value: number): ChartOption => ({ series: { type: 'pie', data: [{ value }] } })

test('draws the latest option once the library loads, then only options with series', async () => {
  const view = mount(ChartView, { props: { option: pie(1), label: '' } })
  await view.setProps({ option: pie(2) })
  expect(chart.draw).not.toHaveBeenCalled()
  await vi.dynamicImportSettled()
  expect(chart.draw.mock.calls).toEqual([[pie(2)]])

  await view.setProps({ option: { series: [] } })
  await view.setProps({ option: {} })
  await view.setProps({ option: pie(3) })
  await flushPromises()
  expect(chart.draw.mock.calls.slice(1)).toEqual([[pie(3)]])
  view.unmount()
  expect(chart.end).toHaveBeenCalledOnce()
})
