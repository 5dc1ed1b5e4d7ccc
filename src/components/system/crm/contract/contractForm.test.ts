/*
 * Checks the contract form from loading to validation. The cases cover which fields each contract
 * type requires, what is dropped and brought back when the type changes, and how values recognised
 * in a contract file are merged into a form that is already filled in.
 */
import { describe, expect, it } from 'vitest'
import {
  fallbackCode,
  loadedForm,
  mergeRecognised,
  setObjectType,
  validateContract,
} from './contractForm'
import { catalogue } from './sampleCatalogue'

/**
 * Returns a model contract that passes validation, so a case fails only because of the fields in
 * `changes`.
 */
const completeForm = (changes = {}) =>
  loadedForm({
    contractObjectType: 11,
    customerId: 7,
    customerName: '甲厂',
    customerType: '1',
    customerCode: '91',
    contractType: 0,
    contractCode: 'HT1',
    salesmanId: '5',
    salesmanName: '孙',
    signDate: '2026-01-01',
    validStartDate: '2026-01-01',
    validEndDate: '2026-12-31',
    address: '一号路',
    contacts: '周',
    contactsPhone: '139',
    utilizeDisposalWasteList: [
      { wasteTypeName: 'HW08', wasteItemCode: '900-214-08', wasteName: '废油' },
    ],
    ...changes,
  })

describe('the contract form', () => {
  const basic = '基本信息必填项不能为空！'

  // Basic fields are checked before the waste lines, so a case that lacks both reports the basic
  // ones. Type 2 is the short form, which needs neither a customer nor complete lines. Without any
  // type, the short form's message applies.
  it.each([
    [{}, true, undefined],
    [{ validEndDate: null }, true, basic],
    [{ validEndDate: null, contractObjectType: '2' }, true, '必填项不能为空！'],
    [{ contractObjectType: null }, true, '必填项不能为空！'],
    [{ customerId: null, utilizeDisposalWasteList: [{}] }, true, basic],
    [{ salesmanId: null }, true, basic],
    [{ salesmanId: null }, false, undefined],
    [{ utilizeDisposalWasteList: [{ wasteName: '废油' }] }, true, '危废信息必填项不能为空！'],
    [{ contractObjectType: 2, customerName: '', utilizeDisposalWasteList: [{}] }, true, undefined],
  ])('validates %j (salesman needed: %s)', (changes, needsSalesman, message) => {
    expect(validateContract(completeForm(changes), needsSalesman)?.message).toBe(message)
  })

  it('keeps a loaded zero and drops fields that are not its own', () => {
    // Zero is a value and survives, whereas a null address becomes the blank default.
    const form = loadedForm({ contractMoney: 0, address: null, sstatus: 'CH' })
    expect(form).toMatchObject({ contractMoney: 0, address: '', wasteType: null })
    expect(form).not.toHaveProperty('sstatus')
  })

  it('forgets the picked customer only when it leaves the model form', () => {
    const form = completeForm()
    // 11 and 12 are both model types, so nothing is dropped until the change to 2.
    setObjectType(form, '12')
    expect(form.customerId).toBe(7)
    setObjectType(form, '2')
    expect(form).toMatchObject({
      customerId: '',
      customerType: '',
      contractType: '',
      salesmanId: '',
    })
  })

  it.each([
    ['甲厂', { customerId: 7, salesmanId: 3 }],
    ['乙厂', { customerId: '', salesmanId: 3 }],
  ])('gets back on its return what %s had in the model form', (customerName, expected) => {
    const form = completeForm({ customerName: '甲厂', salesmanId: 3 })
    setObjectType(form, '2')
    // The name can change while the short form is shown. If it no longer matches the remembered
    // one, the old customer id would belong to somebody else and stays empty. The salesman does
    // not depend on that name and comes back in both cases.
    form.customerName = customerName
    setObjectType(form, '11')
    expect(form).toMatchObject(expected)
  })

  it('copies only the filled fields of a recognition', () => {
    const form = completeForm()
    // Null and empty text count as not found and leave the form's values, but a zero amount is
    // copied. The service arrives checked and must end up unchecked. The waste line has only its
    // code, from which the catalogue supplies the category, and its price loses the thousands
    // comma.
    const found = {
      customerName: '甲厂',
      address: null,
      contacts: '',
      contractMoney: 0,
      contractExtraServiceList: [{ content: '培训', isCheck: 1 }],
      utilizeDisposalWasteList: [{ wasteItemCode: '900-047-49', disposalPrice: '36,000.00' }],
    }
    mergeRecognised(form, found, catalogue)
    expect(form).toMatchObject({
      customerId: 7,
      address: '一号路',
      contacts: '周',
      contractMoney: 0,
      contractExtraServiceList: [{ isCheck: 0 }],
      utilizeDisposalWasteList: [{ wasteTypeName: 'HW49', disposalPrice: '36000.00' }],
    })

    // The new customer name clears the old id. The salesman's name comes without an id, so it is
    // ignored and the form keeps its own pair. An empty list of lines does not replace the
    // existing line.
    const other = { customerName: '乙厂', salesmanName: '周文', utilizeDisposalWasteList: [] }
    mergeRecognised(form, other, catalogue)
    expect(form).toMatchObject({ customerName: '乙厂', customerId: '', salesmanName: '孙' })
    expect(form.utilizeDisposalWasteList).toHaveLength(1)
  })

  it('falls back to a number of the current month', () => {
    // Months count from 0 in `Date`, so this is January: `HT`, then 202701, then 0002.
    expect(fallbackCode(new Date(2027, 0, 31))).toBe('HT2027010002')
  })
})
