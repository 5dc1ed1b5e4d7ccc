import { expect, test } from 'vitest'
import { tagFromStored } from '@/utils/ble/wasteLabel'
import { ringShares } from './capacityRing'
import {
  deviationOf,
  jointLabel,
  postedEntry,
  receivedWeightRule,
  validateStoring,
} from './receiving'

test.each([
  ['', '入库重量必须大于零！'],
  ['0', '入库重量必须大于零！'],
  ['-1', '入库重量必须大于零！'],
  ['1.1234', '入库重量最长三位小数！'],
  ['1e3', '入库重量最长三位小数！'],
  ['1.123', ''],
])('received weight "%s": %s', (typed, message) => {
  expect(receivedWeightRule(typed)).toBe(message)
})

const row = (checkWeight: string | number, diffRemark = '') => ({
  weight: '1.20',
  checkWeight,
  diffRemark,
})

test('the deviation is exact', () => expect(deviationOf(row('1.1'))).toBe(0.1))

test('a remark is posted only with a deviation', () => {
  const remarkOf = (weight: string) => postedEntry(row(weight, '残留')).diffRemark
  expect([remarkOf('1.1'), remarkOf('1.2')]).toEqual(['残留', ''])
})

test.each([
  ['nothing chosen', [row('1.1')], [], '暂无数据提交！'],
  ['an unchosen row lacks its remark', [row('1.2'), row('1.1')], [0], '请先填写第2行偏差值说明！'],
  ['an unchosen row is empty', [row(''), row('1.2')], [1], ''],
  ['a chosen row is empty', [row('1.2'), row('')], [0, 1], '入库重量必须大于零！'],
  ['four typed decimals', [row('1.1234', '残留')], [0], '入库重量最长三位小数！'],
  ['four weighed decimals', [row(1.1234, '残留')], [0], ''],
])('storing when %s', (_, loaded, chosen, message) => {
  const picked = loaded.filter((_, at) => chosen.some((one) => one === at))
  expect(validateStoring(loaded, picked)).toBe(message)
})

test.each([
  [['T', 'T'], 'T'],
  [['', 'T'], 'T'],
  [['T', 'T', ''], null],
  [['T', 'U'], null],
  [['', ''], null],
])('batches generated at %j are labelled %s', (times, time) => {
  const batches = times.map((generateTime) => ({ generateTime }))
  expect(jointLabel(batches, undefined, {}).generateTime).toBe(time)
})

test('a joint label has the catalogue texts, the codes of the reply and the summed weight', () => {
  const waste = {
    id: '1',
    name: '废酸',
    code: '900-300-34',
    typeName: 'HW34',
    features: '毒性,腐蚀性',
  }
  const reply = { wasteName: '别名', figureCode: 'F1', weight: 1.2 }
  const label = jointLabel([{ weight: 1.2 }, { weight: '0.35' }], waste, reply)
  expect(tagFromStored(label, { companyName: '清源' })).toMatchObject({
    wasteName: '废酸',
    typeName: 'HW34',
    code: '900-300-34',
    features: ['毒性', '腐蚀性'],
    figureCode: 'F1',
    unit: '清源',
    weight: 1.55,
  })
})

test.each([
  ['30.1', [30.1, 69.9]],
  [null, [0, 100]],
  [120, [120, 0]],
])('a usage rate of %s gives the slices %j', (usageRate, shares) => {
  expect(ringShares({ usageRate })).toEqual(shares)
})
