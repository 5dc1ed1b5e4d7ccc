import { expect, test } from 'vitest'
import { isPlate, newRecycler, validateRecycler } from './recyclerRegistration'

test.each([
  ['桂A12345', true],
  ['桂A1234I', false],
  ['桂A1O345', false],
  ['桂a12345', false],
  ['桂AD12345', true],
  ['桂A12345F', true],
  ['桂AE12345', false],
  ['桂A123456', false],
  ['南A12345', false],
  ['桂A1234', false],
])('plate %s: %s', (text, isGood) => expect(isPlate(text)).toBe(isGood))

const filled = {
  ...newRecycler(),
  name: '金大宝',
  phoneId: '13912345678',
  plateNum: '桂A12345',
  wareHouseIds: ['1'],
  wasteIds: ['1'],
  cityCode: '450100',
}

test.each([
  [{}, undefined],
  [{ wasteIds: [], phoneId: '1' }, '必填项不能为空！'],
  [{ phoneId: '11912345678', plateNum: 'x' }, '请输入正确的手机号！'],
  [{ phoneId: '139123456789' }, '请输入正确的手机号！'],
  [{ plateNum: '桂A1234' }, '请输入正确的车牌号！'],
])('an application with %j: %s', (change, error) => {
  expect(validateRecycler({ ...filled, ...change })).toBe(error)
})
