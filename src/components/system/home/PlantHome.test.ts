import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import * as api from '@/api/home/plantHomeApi'
import PlantHome from './PlantHome.vue'

vi.mock('@/api/home/plantHomeApi')
vi.mock('@/runtime/chart', () => ({ openChart: () => ({ draw: vi.fn(), end: vi.fn() }) }))

const collected = (dayCollect: number) => ({
  code: 200,
  data: { dayCollect, monthCollect: 0, yearCollect: 0 },
})

test('a late response for the previous source is ignored', async () => {
  let answerLate: (late: ReturnType<typeof collected>) => void = () => {}
  vi.mocked(api.getCollectWaste)
    .mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)))
    .mockResolvedValue(collected(7))
  vi.mocked(api.getAgencyMatters).mockResolvedValue({ code: 401 })
  vi.mocked(api.getAbnormalAlarm).mockRejectedValue(500)

  const view = mount(PlantHome, { props: { word: '收集', warnings: [] } })
  await view
    .findAll('[role=radio]')
    .find((chip) => chip.text() === '自产')!
    .trigger('click')
  await flushPromises()
  answerLate(collected(3))
  await flushPromises()
  expect(view.find('.figures').text()).toMatch(/^7吨\s*当日收集量/)
  expect(view.text()).toContain('暂无统计数据')
})
