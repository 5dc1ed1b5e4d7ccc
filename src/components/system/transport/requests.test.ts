/*
 * Checks the steps shown for a return request, whose turn it is, and when a recall is offered.
 * Each case changes a few fields of a new request that nobody has decided.
 */
import { expect, test } from 'vitest'
import type { ReturnOrder } from '@/api/waste/wasteCommonApi'
import { canRecallFromList, progressOf } from './requests'

const request = (fields: object) =>
  ({ node: 1, status: 0, ysAuditStatus: 0, acceptAuditStatus: 0, ...fields }) as ReturnOrder

const agreed = { node: 3, ysAuditStatus: 1, ysAuditTime: '2026-03-02 10:00:00' }
const approval = '运输单位审批   意见：'
const recalledByCarrier = ['运输单位已撤销申请', '运输单位审批', '收集单位审批']

// The columns are the changed fields, the titles after the driver's own step, the active index,
// and who may decide and recall. The case with equal times still counts as recalled because its
// `ysAuditStatus` is back to "0", sent as a string. A recall at 09:00, before the agreement at
// 10:00, is ignored.
test.each([
  [{}, ['运输单位审批', '收集单位审批'], 1, 'ysadmin', 'driver'],
  [{ node: 2, status: 2 }, ['司机已撤销申请'], 1, undefined, undefined],
  [agreed, [approval, '收集单位审批'], 2, 'hsadmin', 'ysadmin'],
  [{ ...agreed, recallTime: '2026-03-02 11:00:00' }, recalledByCarrier, 2, 'ysadmin', 'driver'],
  [
    { ...agreed, ysAuditStatus: '0', recallTime: agreed.ysAuditTime },
    recalledByCarrier,
    2,
    'ysadmin',
    'driver',
  ],
  [
    { ...agreed, recallTime: '2026-03-02 09:00:00' },
    [approval, '收集单位审批'],
    2,
    'hsadmin',
    'ysadmin',
  ],
  [{ node: 4, ysAuditStatus: 2 }, ['运输单位驳回申请'], 1, undefined, undefined],
  [
    { ...agreed, acceptAuditStatus: 1 },
    [approval, '收集单位审批   意见：', '申请处理完成'],
    3,
    undefined,
    undefined,
  ],
  [
    { ...agreed, acceptAuditStatus: '2' },
    [approval, '收集单位驳回申请', '申请处理完成'],
    3,
    undefined,
    undefined,
  ],
])('request %j has the steps %j', (fields, titles, active, decider, recaller) => {
  const { steps, ...turn } = progressOf(request(fields))
  // A step without a name starts with a space, which `trim` removes.
  expect(steps.map((step) => step.title.trim())).toEqual(['司机发起申请', ...titles])
  expect(turn).toEqual({ active, decider, recaller })
})

test.each([
  [{}, true, false],
  [{ status: 2 }, false, false],
  [agreed, false, true],
  [{ ...agreed, status: 1, acceptAuditStatus: 1 }, false, false],
])('request %j: the driver may recall %s, the company %s', (fields, driver, company) => {
  expect(canRecallFromList(request(fields), 'driver')).toBe(driver)
  expect(canRecallFromList(request(fields), 'ysadmin')).toBe(company)
})
