import { expect, test } from 'vitest'
import { delivererChoices, delivererQuery, delivererWriter } from './deliverer'
import { newReceipt } from './selfReceipt'

const zhou = {
  carNumber: '京A7K306',
  driver: '周师傅',
  driverPhone: '13900000306',
  bankCard: '6222',
  cardId: '1101',
}
const stored = { ...zhou, isStore: true }

test('an empty driver is searched by plate, a typed one by name', () => {
  expect(delivererQuery('driver', '', '京A7K306', true)).toEqual({ carNumber: '京A7K306' })
  expect(delivererQuery('driver', '', '京A7K306', false)).toEqual({ driver: '' })
  expect(delivererQuery('cfCompanyName', '周', '京A7K306', true)).toEqual({ driver: '周' })
})

test('a text that matches no entry comes first', () => {
  const choices = (text: string) => delivererChoices('driver', text, [zhou], newReceipt())
  expect(choices('周')).toMatchObject([{ driver: '周', carNumber: '', isStore: false }, stored])
  expect(choices('周师傅')).toEqual([stored])
  expect(choices('')).toEqual([stored])
})

test("a known driver is also offered with the receipt's vehicle, and the other way round", () => {
  const choices = (field: 'carNumber' | 'driver', receipt: object) =>
    delivererChoices(field, zhou[field], [zhou], { ...newReceipt(), ...receipt }).slice(1)
  const li = { driver: '李师傅', driverPhone: '13900000518' }
  expect(choices('driver', { ...li, carNumber: '京A2M518' })).toMatchObject([
    { carNumber: '京A2M518', driver: '周师傅', driverPhone: zhou.driverPhone },
  ])
  expect(choices('carNumber', li)).toMatchObject([{ carNumber: zhou.carNumber, ...li }])
  expect(choices('driver', zhou)).toEqual([])
})

const typed = delivererChoices('cfCompanyName', '新供应商', [], newReceipt())[0]!

test("a supplier's bank details are cleared with the supplier, but typed ones are kept", () => {
  const receipt = newReceipt()
  const writer = delivererWriter(receipt)
  writer.choose('cfCompanyName', stored)
  expect(receipt).toMatchObject({ cfCompanyName: '周师傅', bankCard: '6222', carNumber: '' })
  writer.clearSupplier()
  expect(receipt).toMatchObject({ cfCompanyName: '', bankCard: '', cardId: '' })

  writer.choose('cfCompanyName', stored)
  receipt.bankCard = '9999'
  writer.choose('cfCompanyName', typed)
  expect(receipt).toMatchObject({ cfCompanyName: '新供应商', bankCard: '9999', cardId: '' })
})

test('a typed card does not pass to another supplier, even after a clear', () => {
  const receipt = newReceipt()
  const writer = delivererWriter(receipt)
  const choose = (driver: string) => {
    writer.choose('cfCompanyName', { ...stored, driver, bankCard: '', cardId: '' })
    return receipt.bankCard
  }
  receipt.bankCard = '1'
  writer.suggestSupplier('周')
  expect(choose('周师傅')).toBe('1')
  expect(choose('王师傅')).toBe('')
  receipt.bankCard = '2'
  writer.clearSupplier()
  expect(choose('王师傅')).toBe('2')
  writer.clearSupplier()
  // An id number typed after the clear does not change whose card it is.
  receipt.cardId = '3'
  expect(choose('周师傅')).toBe('')
  expect(receipt.cardId).toBe('3')
  writer.clearSupplier()
  receipt.bankCard = '3'
  expect(choose('王师傅')).toBe('3')

  // A suggested supplier keeps the card that was typed for them.
  writer.clearSupplier()
  receipt.bankCard = ''
  writer.suggestSupplier('李师傅')
  receipt.bankCard = '4'
  writer.suggestSupplier('赵师傅')
  expect(receipt.cfCompanyName).toBe('李师傅')
  expect(choose('周师傅')).toBe('')
})

test('the supplier follows a new name until the keeper sets one', () => {
  const receipt = newReceipt()
  const writer = delivererWriter(receipt)
  writer.suggestSupplier('周')
  expect(receipt.cfCompanyName).toBe('周')
  writer.choose('driver', stored)
  expect(receipt).toMatchObject({ cfCompanyName: '', carNumber: '京A7K306', bankCard: '' })

  // Another vehicle does not change who delivers.
  writer.suggestSupplier('宏达公司')
  writer.choose('carNumber', { ...stored, carNumber: '京A2M518' })
  expect(receipt).toMatchObject({ cfCompanyName: '宏达公司', carNumber: '京A2M518' })
  writer.suggestSupplier('周')
  writer.choose('driver', stored)
  expect(receipt.cfCompanyName).toBe('')

  writer.suggestSupplier('新供应商')
  writer.choose('cfCompanyName', typed)
  writer.suggestSupplier('王')
  expect(receipt.cfCompanyName).toBe('新供应商')
})
