import { expect, it } from 'vitest'
import {
  newAccountRegistration,
  recordToSend,
  type Registration,
  validateRegistration,
} from './registration'

const person = { nickName: '赵建国', sex: 0 as const }

const company = (): Registration => ({
  ...newAccountRegistration(),
  companyName: '北京绿源汽车维修有限公司',
  licenseNumber: '91110105MA01KY7T3P',
  industryCode: 'O',
  industryCodeTwo: '81',
  legalName: '赵建国',
  legalTel: '13900001234',
  phonenumber: '12900001234',
  smsCode: '123456',
  cardNum: '11010519900307421x',
  password: 'Yard@202',
  cardPhoto: '/1',
  cardPhotoAgainst: '/2',
  businessPhoto: '/3',
  gatePhoto: '/4',
})

it.each([
  [{}, undefined],
  [{ gatePhoto: '' }, '必填项不能为空！'],
  [{ industryCodeTwo: undefined }, '必填项不能为空！'],
  [{ legalTel: '87654321' }, undefined],
  [{ legalTel: '0312-8765432-12' }, undefined],
  [{ legalTel: '010-87654321' }, '请输入正确的法人电话！'],
  [{ phonenumber: '11900001234' }, '请输入正确的用户手机号！'],
  [{ password: 'Yard 2026!' }, '密码必须大于8位数，且包含大小写字符、数字、特殊符号！'],
  [{ password: 'Yard@203' }, '两次输入密码不一致！'],
  [{ cardNum: '110105900307421' }, '请输入正确的用户身份证号！'],
  [{ cardNum: '110105199013074218' }, '请输入正确的用户身份证号！'],
])('a company with %o', (change, error) => {
  const form = { ...company(), ...change } as Registration
  expect(validateRegistration(form, person, 'Yard@202')).toBe(error)
})

it('company-only fields are not required of a person', () => {
  const form: Registration = {
    ...newAccountRegistration('SC'),
    companyName: '半途',
    legalTel: '1',
    phonenumber: '13900001234',
    smsCode: '123456',
    password: 'Yard@202',
    registerType: 1,
  }
  expect(validateRegistration(form, person, 'Yard@202')).toBeUndefined()
  expect(validateRegistration(form, { ...person, nickName: '' }, 'Yard@202')).toBe(
    '必填项不能为空！',
  )
  expect(recordToSend(form, person)).toEqual({
    clientId: '',
    grantType: 'sms',
    userType: 'app_user',
    phonenumber: '13900001234',
    smsCode: '123456',
    password: 'Yard@202',
    registerType: 1,
    portType: 'SC',
    ...person,
  })
})
