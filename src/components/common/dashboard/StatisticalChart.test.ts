import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { getTransferQuantity, getWasteProduction } from '@/api/home/homeDashboardApi'
import StatisticalChart from './StatisticalChart.vue'

vi.mock('@/api/home/homeDashboardApi')
vi.mock('@/runtime/chart', () => ({ openChart: () => ({ draw: vi.fn(), end: vi.fn() }) }))

const reply = (day: number) => ({ code: 200, data: { day, month: 0, year: 0 } })

test('a late response for the previous tab is ignored', async () => {
  let answerLate: (late: ReturnType<typeof reply>) => void = () => {}
  vi.mocked(getWasteProduction).mockReturnValue(new Promise((resolve) => (answerLate = resolve)))
  vi.mocked(getTransferQuantity).mockResolvedValue(reply(7))

  const view = mount(StatisticalChart)
  await view.findAll('[role=tab]')[1]!.trigger('click')
  await flushPromises()
  answerLate(reply(3))
  await flushPromises()
  expect(view.find('.figures').text()).toMatch(/^7吨\s*今日转移量/)

  await view.findAll('.figures button')[1]!.trigger('click')
  expect(getTransferQuantity).toHaveBeenLastCalledWith({ type: 'month' })
})
