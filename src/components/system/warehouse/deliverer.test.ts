import { expect, test } from 'vitest'
import { chosenFields, delivererChoices, delivererQuery } from './deliverer'

const zhou = {
  carNumber: '京A7K306',
  driver: '周师傅',
  driverPhone: '13900000306',
  bankCard: '6222',
  cardId: '1101',
}
const stored = { ...zhou, isStore: true }

test('an empty driver is looked for by the plate, a typed one by his name', () => {
  expect(delivererQuery('driver', '', '京A7K306', true)).toEqual({ carNumber: '京A7K306' })
  expect(delivererQuery('driver', '', '京A7K306', false)).toEqual({ driver: '' })
  expect(delivererQuery('cfCompanyName', '周', '京A7K306', true)).toEqual({ driver: '周' })
})

test('a text that none of them is leads the list', () => {
  expect(delivererChoices('driver', '周', [zhou])).toMatchObject([
    { driver: '周', carNumber: '', isStore: false },
    stored,
  ])
  expect(delivererChoices('driver', '周师傅', [zhou])).toEqual([stored])
  expect(delivererChoices('driver', '', [zhou])).toEqual([stored])
})

test('a choice writes what belongs together, and no card of another supplier', () => {
  const { carNumber, driver, driverPhone, bankCard, cardId } = zhou
  const [typed] = delivererChoices('cfCompanyName', '新供应商', [])
  expect(chosenFields('driver', stored, '')).toEqual({ carNumber, driver, driverPhone })
  expect(chosenFields('cfCompanyName', stored, '')).toEqual({
    cfCompanyName: driver,
    bankCard,
    cardId,
  })
  expect(chosenFields('cfCompanyName', typed!, driver)).toEqual({
    cfCompanyName: '新供应商',
    bankCard: '',
    cardId: '',
  })
  expect(chosenFields('cfCompanyName', typed!, '新供应商')).toEqual({})
})
