import { describe, expect, test } from 'vitest'
import {
  blankStaff,
  type NewContract,
  personnelLabel,
  photoSlots,
  type StaffForm,
  validateStaff,
} from './staff'

describe('the staff form', () => {
  const person = { driver: '张三', driverIdCard: '1', driverPhone: '1', isCreateContract: 'N' }
  const licence = {
    licenseValidityImg: 'a',
    licenseValidityPeriodStart: '2020-01-01',
    licenseValidityPeriod: '2030-01-01',
  }
  const bank = { bankCard: '1', bankName: '行', address: '路' }
  const photos = { idCardFront: 'a', idCardBack: 'b', bankCardFront: 'c' }
  const signer = { ...licence, ...bank, ...photos }
  const oil = { type: 'FY', validStartTime: '2026-01-01', validEndTime: '2026-12-31' }
  const eitherOr = '请上传危货驾驶证及押运证或两证合一证书，并且驾驶证有效期限不能为空!'

  test.each<[Partial<StaffForm>, string, NewContract?]>([
    [{ driver: ' ', driverPhone: '' }, '请先填写姓名!'],
    [{ driverIdCard: '', driverPhone: '' }, '请先填写身份证号!'],
    [{ ...licence, licenseValidityPeriod: '' }, '驾驶证及驾驶证有效期限不能为空!'],
    [{ ...licence, personnelType: '9' }, ''],
    [{ ...licence, personnelType: '4' }, '危货驾驶证及驾驶证有效期限不能为空!'],
    [{ ...licence, personnelType: '1' }, '押运证及驾驶证有效期限不能为空!'],
    [{ ...licence, personnelType: '3', riskImg: 'a' }, eitherOr],
    [{ ...licence, personnelType: '3', riskImg: 'a', professionalValidityPeriodImg: 'b' }, ''],
    [{ ...licence, personnelType: '3', bothImg: 'a' }, ''],
    [{ personnelType: '2' }, ''],
    [{ type: '1' }, ''],
    [{ ...licence, isCreateContract: 'Y' }, '银行卡号不能为空!'],
    [{ ...signer, idCardBack: '' }, '身份证反面不能为空!', oil],
    [signer, '合同类型不能为空!', { ...oil, type: '' }],
    [signer, '合同有效期不能为空!', { ...oil, validEndTime: '' }],
    [signer, '普货车驾驶员不支持该类型合同的创建！', oil],
    [{ ...signer, type: '1' }, '普货车驾驶员不支持该类型合同的创建！', oil],
  ])('%o gives "%s"', (fields, message, contract) => {
    expect(validateStaff({ ...blankStaff(), ...person, ...fields }, contract)).toBe(message)
  })

  test('staff without certificates can still give the photos of a contract', () => {
    const slots = photoSlots({ type: 0, personnelType: 2 }, true)
    expect(slots.map((slot) => slot.field)).toEqual(Object.keys(photos))
  })

  test('several staff types are shown by their labels', () => {
    const types = [
      { text: '押运员', value: '1' },
      { text: '驾驶员', value: '3' },
    ]
    expect(personnelLabel(types, '1,3')).toBe('押运员、驾驶员')
    expect(personnelLabel(types, null)).toBe('')
  })
})
