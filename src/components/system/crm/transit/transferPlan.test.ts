import { expect, test } from 'vitest'
import { affirmBody, boundRequest, planBody, validatePlan } from './transferPlan'

const form = {
  companyId: 201,
  companyName: '宏达',
  companyAddress: '',
  licenseNumber: '',
  contact: '何建平',
  phone: '13800000021',
  transitTime: '2026-12-28 09:30:00',
  isCar: 'N',
  remark: '',
  workDate: '2026-12-26',
}
const line = { batch: { receiptId: 'RK1', weight: 0.5 }, direction: '焚烧' }
const incomplete = '危废信息中【危废名称】和【终端处置去向】不能为空'

test.each([
  [{ companyId: '', contact: '' }, [line], '请先填写企业名称!'],
  [{ contact: ' ', phone: '' }, [line], '请先填写联系人!'],
  [{ transitTime: '' }, [], '请先填写计划转移时间!'],
  [{}, [], '请至少添加一条危废信息后提交'],
  [{}, [line, { direction: '焚烧' }], incomplete],
  [{}, [{ ...line, direction: '' }], incomplete],
  [{}, [line], ''],
])('a plan with %j and %j gives "%s"', (entries, lines, message) =>
  expect(validatePlan({ ...form, ...entries }, lines)).toBe(message),
)

test('a plan leaves out empty fields but always carries planPicture', () => {
  const body = planBody(form, [line], [])
  expect(body).not.toHaveProperty('remark')
  expect(body).toMatchObject({ planPicture: '', wasteList: [{ ...line.batch, direction: '焚烧' }] })
})

const order = { id: 5, transitCode: 'YY1', remark: '南门进入', handler: '孙晓明' }

test("the order's own id and remark are not those of a worker request", () => {
  expect(boundRequest({ ...order, approvalVo: { id: null } })).toBeUndefined()
  expect(
    boundRequest({ ...order, approvalVo: { id: 9, handler: '周静', remark: '带手套' } }),
  ).toEqual({ id: 9, handler: '孙晓明', remark: '带手套' })
})

test('a confirmation sends the order as loaded, or with the picked request over it', () => {
  expect(affirmBody(order, undefined, '同意')).toEqual({ ...order, affirmRemark: '同意' })
  expect(affirmBody(order, { id: 9, workDuration: '4小时' }, '')).toEqual({
    id: 9,
    transitCode: 'YY1',
    applicationDepartment: '',
    workDuration: '4小时',
    affirmRemark: '',
  })
})
