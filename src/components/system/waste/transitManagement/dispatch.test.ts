import { expect, test } from 'vitest'
import { blankDispatch, dispatchBody, postedOrders, validateDispatch } from './dispatch'

const platform = { text: '安顺运输', value: 301 }
const other = { text: '广西其他运输单位', value: 399 }
const receiver = { text: '清源', value: 402, address: '环保园3号' }
const outside = {
  trackingCompanyName: '冀通',
  carNumber: '冀F6K218',
  driver: '崔建民',
  driverPhone: '13900003318',
  supercargo: '侯亮',
  supercargoPhone: '13900003319',
}

test.each([
  [{ receiver }, '请选择运输单位'],
  [{ carrier: platform }, '请选择收运终点'],
  [{ carrier: platform, receiver }, ''],
  [{ carrier: other, outside }, '必填项不能为空'],
  [{ carrier: other, receiver, outside: { ...outside, driver: ' ' } }, '必填项不能为空'],
  [{ carrier: other, receiver, outside }, ''],
])('dispatch form %# gives "%s"', (entries, message) =>
  expect(validateDispatch({ ...blankDispatch(), ...entries })).toBe(message),
)

test('the typed crew is sent only with an outside carrier', () => {
  const form = { receiver, outside, remark: '' }
  expect(dispatchBody({ ...form, carrier: other }, [])).toMatchObject(outside)
  expect(dispatchBody({ ...form, carrier: platform }, [])).toEqual({
    data: [],
    trackCompanyId: 301,
    recieveCompanyId: 402,
    recieveCompanyAddress: '清源',
    remark: '',
  })
})

test.each([
  [[{ weight: '0.1', wasteWeight: 9 }, { wasteWeight: 0.2 }, {}], 0.3],
  [null, 0],
  [[{ weight: '1,200' }, { weight: 1 }], null],
])('the lines %j weigh %j', (wasteList, weight) =>
  expect(postedOrders([{ transitCode: 'YY1', wasteList }])[0]!.wasteWeight).toBe(weight),
)
