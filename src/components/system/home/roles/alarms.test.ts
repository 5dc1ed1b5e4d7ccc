import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { getData } from '@/api/request'
import { openPage } from '@/runtime/pages'
import RecoveryIndex from './recoveryIndex.vue'
import TransportIndex from './transportIndex.vue'
import UtilizeIndex from './utilizeIndex.vue'

vi.mock('@/runtime/chart', () => ({ openChart: () => ({ draw: vi.fn(), end: vi.fn() }) }))
vi.mock('@/runtime/pages', async (original) => ({
  ...(await original<object>()),
  openPage: vi.fn(),
}))
vi.mock('@/api/request', async (original) => ({
  ...(await original<object>()),
  getData: vi.fn(),
}))

const homes = { transport: TransportIndex, recovery: RecoveryIndex, utilize: UtilizeIndex }

test.each([
  ['transport', 'delayedUnassignedCar', '超期未派车告警', '', 'assignCar'],
  ['transport', 'delayedPersonID', '人员证件超期期告警', '', 'userCarManage'],
  ['transport', 'otherWarn', '其他预警', '', undefined],
  ['recovery', 'extendedStorage', '超期贮存告警', 'ZCWF', 'selfWaste/transitApplication'],
  ['recovery', 'excessiveStorage', '超量贮存告警', 'WLWF', 'otherWaste/transitApplication'],
  ['recovery', 'abnormalQuality', '质量偏移异常告警', 'WLWF', 'otherWaste/weighingConfirmation'],
  ['recovery', 'processException', '流程异常告警', 'ZCWF', undefined],
  ['utilize', 'excessiveStorage', '超量贮存告警', 'ZCWF', 'transitManagement'],
] as const)('%s, %s: %s, %s leads to %s', async (home, field, text, wasteSource, page) => {
  vi.mocked(openPage).mockClear()
  const row = { createTime: '2026-12-26', name: text, details: '请处理', wasteSource }
  vi.mocked(getData).mockResolvedValue({
    code: 200,
    data: { [field]: 1, [`${field}List`]: [row, { ...row, wasteSource: 'other' }] },
  })
  const view = mount(homes[home])
  await flushPromises()
  const button = (name: string) => view.findAll('button').find((one) => one.text().endsWith(name))!

  await button(text).trigger('click')
  expect(view.find('[role=dialog]').text()).toContain(`1. 2026-12-26 ${text}`)
  await button('确认').trigger('click')
  const area = home === 'transport' ? 'transport' : 'recovery'
  const path = `/pages/system/${area}/work/${page}/index`
  expect(vi.mocked(openPage).mock.calls).toEqual(page ? [[path]] : [])
  expect(view.find('[role=dialog]').exists()).toBe(!!page)
})
