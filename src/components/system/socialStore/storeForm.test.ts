import { expect, it } from 'vitest'
import { chosenCodes, emptyDrum, storeForm, validateStore } from './storeForm'

const form = {
  ...storeForm(),
  companyName: '朝阳汽车维修服务部',
  businessAddress: '北京市朝阳区建设路1号',
  wasteRelationId: '9001',
  gatePhoto: '/files/gate.png',
}
const drum = { ...emptyDrum(), oilIemi: '860000000001001', oilSn: 'YT2026101' }

it.each([
  [{}, ''],
  [{ companyName: ' ' }, '单位信息必填项不能为空！'],
  [{ wasteRelationId: '', gatePhoto: '' }, '单位信息必填项不能为空！'],
  [{ gatePhoto: '', phonenumber: '1' }, '门头照片不能为空！！'],
  [{ phonenumber: '12900001234' }, ''],
  [{ phonenumber: '11900001234' }, '请输入正确的联系人电话号码！'],
  [{ phonenumber: '1390000123' }, '请输入正确的联系人电话号码！'],
  [{ phonenumber: '139000012345' }, '请输入正确的联系人电话号码！'],
  [{ cardType: 'SFZ' as const, legalCard: '' }, ''],
  [{ cardType: 'SFZ' as const, legalCard: '11010519900307421x' }, ''],
  [{ cardType: 'SFZ' as const, legalCard: '110105900307421' }, '请输入正确的身份证号！'],
  [{ cardType: 'SFZ' as const, legalCard: '110105199013074218' }, '请输入正确的身份证号！'],
  [{ cardType: 'YYZZ' as const, legalCard: '1' }, ''],
  [{ oilList: [drum] }, ''],
  [{ oilList: [drum, emptyDrum()] }, '请选择SN或者IMEI！'],
])('%o: %s', (change, error) => {
  expect(validateStore({ ...form, ...change })).toBe(error)
})

it('accepts the stored numbers of a store', () => {
  const numbers = { phonenumber: '0771-1234567', legalCard: '110105900307421' }
  const edited = { ...form, ...numbers, cardType: 'SFZ' as const }
  // A server may send digits as a number.
  const stored = { ...numbers, legalCard: 110105900307421 as unknown as string }
  expect(validateStore(edited, stored)).toBe('')
  expect(validateStore({ ...edited, phonenumber: '1' }, stored)).not.toBe('')
})

it('takes the waste codes that fit the store, in the order of the company', () => {
  const held = [
    { id: '2', wasteCode: '900-214-08' },
    { id: '7', wasteCode: '900-041-49' },
    { id: '1', wasteCode: '243-001-31' },
    { id: '5', wasteCode: '243-001-31' },
  ]
  expect(chosenCodes('DC', held)).toEqual({ wasteRelationId: '1', wasteCode: '243-001-31' })
  expect(chosenCodes('FYDC', held).wasteRelationId).toBe('2,1,5')
  expect(chosenCodes('FY', held.slice(1)).wasteRelationId).toBe('')
})
