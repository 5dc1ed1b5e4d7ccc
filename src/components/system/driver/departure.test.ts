import { expect, test } from 'vitest'
import { type CheckItem, itemsFor, mileageWarning, recordOf, validateInspection } from './departure'

test.each([
  ['', 1000, ''],
  ['0', 1000, ''],
  ['999', undefined, ''],
  ['1000', 1000, ''],
  ['1300', 1000, ''],
  ['1300.5', 1000, '超过300公里'],
  ['999.9', 1000, '小于前一天'],
])('a mileage of "%s" after %s: "%s"', (typed, previous, warning) => {
  const text = mileageWarning(typed, previous)
  expect(text).toContain(warning)
  expect(text === '').toBe(warning === '')
})

/** One letter per item; a lowercase "n" is a fault without a description. */
const answered = (answers: string, role = 'dc'): CheckItem[] =>
  itemsFor(role).map((item, at) => ({
    ...item,
    answer: (answers[at] ?? '').toUpperCase().trim() as CheckItem['answer'],
    remark: answers[at] === 'n' ? ' ' : '轮胎磨损',
  }))

test.each([
  ['', '', 'YYY', '请填写出发里程数！'],
  ['0.0', '', 'YYY', '请填写出发里程数！'],
  ['-5', '', 'YYY', '请填写出发里程数！'],
  ['12900', '请选择随车人员！', '', '请选择随车人员！'],
  ['12900', '', 'YY', '请选择检查项目内容！'],
  ['12900', '', 'nY', '请选择检查项目内容！'],
  ['12900', '', 'YnY', '检查项目异常内容描述不能为空！'],
  ['12900', '', 'YNY', ''],
  ['12900.5', '', 'YYY', ''],
])('%s km, "%s", items "%s": "%s"', (kilometre, missingCompanion, answers, error) => {
  expect(validateInspection({ kilometre, missingCompanion, items: answered(answers) })).toBe(error)
})

test('the record includes remarks only for failed items', () => {
  const car = { carNumber: '京A5D822', kilometre: '12900.5', patcher: '' }
  expect(recordOf({ ...car, items: answered('YNY') })).toEqual({
    carNumber: '京A5D822',
    kilometre: 12900.5,
    patcher: '',
    certificate: 'Y',
    safetyDevice: 'N',
    safetySystem: 'Y',
    turnOffDevice: '',
    certificateRemark: '',
    safetyDeviceRemark: '轮胎磨损',
    safetySystemRemark: '',
    turnOffDeviceRemark: '',
    status: false,
  })
  expect(recordOf({ ...car, items: answered('YYYY', 'fy') })).toMatchObject({
    turnOffDevice: 'Y',
    safetyDeviceRemark: '',
    status: true,
  })
})
