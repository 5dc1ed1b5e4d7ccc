/*
 * Checks the staff and vehicle form rules, the lookup of a contract by type and the conversion of
 * recorded positions into a track. The form tests lay a few fields per row over shared base data
 * and compare the first message, so a row with several gaps also fixes the order of the checks.
 */
import { describe, expect, test } from 'vitest'
import {
  blankStaff,
  type NewContract,
  personnelLabel,
  photoSlots,
  type StaffForm,
  validateStaff,
} from './staff'
import { contractOfType, validityOf } from './staffContracts'
import { trackOf } from './tracks'
import {
  blankVehicle,
  ownerFields,
  validateVehicle,
  vehicleBody,
  type VehicleForm,
} from './vehicle'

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

  // Type '3' needs `riskImg` together with `professionalValidityPeriodImg`, or `bothImg` alone. A
  // contract in the third place demands the signer's photos even while `isCreateContract` is 'N'.
  // The last two rows differ only in `type`: the same FY contract is refused with the blank form's
  // type and accepted with '1'.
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
    [{ ...signer, type: '1' }, '', oil],
  ])('%o gives "%s"', (fields, message, contract) => {
    // Later spreads win: a row's fields replace the person's, and those replace the blank form's.
    expect(validateStaff({ ...blankStaff(), ...person, ...fields }, contract)).toBe(message)
  })

  test('staff without certificates can still give the photos of a contract', () => {
    const slots = photoSlots({ type: 0, personnelType: 2 }, true)
    // Object.keys keeps the order of insertion, so `photos` above also sets the order in which the
    // slots must come.
    expect(slots.map((slot) => slot.field)).toEqual(Object.keys(photos))
  })

  test('several staff types are shown by their labels', () => {
    const types = [
      { text: '押运员', value: '1' },
      { text: '驾驶员', value: '3' },
    ]
    // The stored value is one comma-separated string, and null gives an empty text.
    expect(personnelLabel(types, '1,3')).toBe('押运员、驾驶员')
    expect(personnelLabel(types, null)).toBe('')
  })
})

test('a contract is found by its type, with its dates under either name', () => {
  // The two entries have different dates, so picking the wrong one fails the test.
  const contractList = [
    { type: 'DC', validStartTime: '2025-01-01', validEndTime: '2025-12-31' },
    { type: 'FY', validStartDate: '2026-03-01', validEndDate: '2026-12-31' },
  ]
  expect(validityOf(contractOfType({ contractList }, 'DC')).start).toBe('2025-01-01')
  expect(validityOf(contractOfType({ contractList }, 'FY'))).toEqual({
    start: '2026-03-01',
    end: '2026-12-31',
  })
})

describe('the vehicle form', () => {
  // Passes validation as it stands, as the empty first row shows, so a message can come only from
  // a row's own fields.
  const complete = {
    ...blankVehicle(),
    transportCompanyId: '-1',
    carNum: '京A12345',
    carLoadCapacity: '4.5',
    annualReviewTime: '2027-01-01',
    insuranceValidityStart: '2026-01-01',
    insuranceValidityEnd: '2027-01-01',
    driver: '张三',
    driverIdCard: '1',
    driverPhone: '1',
    imageDriving: 'a',
    imageOperation: 'b',
  }

  // Rows with two gaps expect the owner before the plate, the insurance before the driver and the
  // identity number before the photos. With contract 1 a blank identity number is accepted.
  test.each<[Partial<VehicleForm>, string]>([
    [{}, ''],
    [{ transportCompanyId: '', carNum: '' }, '请先填写车辆归属!'],
    [{ insuranceValidityEnd: '', driver: '' }, '请先填写保险有效期!'],
    [{ driverIdCard: '', imageDriving: '' }, '请先填写车主身份证号!'],
    [{ driverIdCard: '', contract: 1 }, ''],
    [{ imageDriving: '', imageOperation: '' }, '请先上传行驶证!'],
    [{ imageOperation: '' }, '请先上传营运证!'],
  ])('%o gives "%s"', (fields, message) => {
    expect(validateVehicle({ ...complete, ...fields })).toBe(message)
  })

  test("a typed identity number outlasts a change of owner, but is not sent as a company's", () => {
    const company = { companyId: 7, contract: '1', contactPerson: '施大勇' }
    const hired = { ...complete, ...ownerFields(company) }
    expect(vehicleBody(hired)).toMatchObject({ contract: 1, driver: '施大勇', driverIdCard: '' })
    // Built on `hired`, so the '1' can return only because the change to a company left it in the
    // form; `vehicleBody` blanks it merely in what is sent.
    const owned = { ...hired, ...ownerFields({ companyId: -1, contract: 0 }) }
    expect(vehicleBody(owned)).toMatchObject({ contract: 0, driver: '', driverIdCard: '1' })
  })
})

describe('a track', () => {
  const at = { longitude: 116.4, latitude: 39.9 }

  // Readings count tenths of a kilometre: 1357 − 1234 = 123 gives 12.3. Nulls at the ends are
  // passed over, and a single reading or none gives 0.
  test.each([
    [[1234, 1357], '12.3'],
    [['1200', '1250'], '5'],
    [[null, 1200, 1250, null], '5'],
    [[1200], '0'],
    [[], '0'],
  ])('with odometer readings %j is %s km long', (readings, kilometres) => {
    const track = trackOf(readings.map((kilometer) => ({ ...at, kilometer })))
    expect(String(track.kilometres)).toBe(kilometres)
  })

  test('is converted to GCJ-02, without the points that have no fix', () => {
    const { path } = trackOf([{ longitude: 0, latitude: 0 }, at, { longitude: null }])
    // Pairs are longitude first. The precision of 3 allows a difference below 0.0005, far less
    // than the shift of about 0.006 from 116.4, so unconverted input would fail.
    expect(path).toEqual([[expect.closeTo(116.4062, 3), expect.closeTo(39.9014, 3)]])
  })
})
