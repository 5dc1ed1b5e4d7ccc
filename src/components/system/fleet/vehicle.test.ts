import { describe, expect, test } from 'vitest'
import {
  blankVehicle,
  ownerFields,
  validateVehicle,
  vehicleBody,
  type VehicleForm,
} from './vehicle'

describe('the vehicle form', () => {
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
    const owned = { ...hired, ...ownerFields({ companyId: -1, contract: 0 }) }
    expect(vehicleBody(owned)).toMatchObject({ contract: 0, driver: '', driverIdCard: '1' })
  })
})
