/*
 * Checks how a picked place fills the address fields, how a stored customer becomes a form, and
 * where a long business scope is cut.
 */
import { expect, it } from 'vitest'
import { clientForm, placeFields, shortScope } from './clientForm'

// Beijing stands as both province and city. An address without a known region leaves only the
// coordinates, so the joined text is empty.
it.each([
  ['浙江省杭州市西湖区文三路1号', '某大厦', '浙江省/杭州市/西湖区/文三路1号(某大厦)'],
  ['北京市朝阳区建国路1号', '', '北京市/北京市/朝阳区/建国路1号'],
  ['加利福尼亚州某街1号', '某大厦', ''],
])('%s', (address, name, parts) => {
  const { lat, lng, ...fields } = placeFields({ latitude: 39.9, longitude: 116.4, address, name })
  expect([lat, lng]).toEqual([39.9, 116.4])
  expect(Object.values(fields).join('/')).toBe(parts)
})

it('keeps the stored fields and turns codes into text', () => {
  const loaded = { id: '1', clientName: '科达', clientType: 0, lat: 39.9, solidWastePwd: 'x' }
  // `theManagementPlan` is missing from this stored customer, and the form shows it as empty
  // instead of the default `'0'` of a new one.
  expect(clientForm(loaded as never)).toMatchObject({
    clientName: '科达',
    clientType: '0',
    clientLevel: '',
    lat: 39.9,
    solidWastePwd: 'x',
    theManagementPlan: '',
  })
  expect(clientForm(loaded as never)).not.toHaveProperty('id')
})

it('cuts a business scope after 40 characters', () => {
  expect(shortScope('a'.repeat(40))).toBe('a'.repeat(40))
  expect(shortScope('a'.repeat(41))).toBe(`${'a'.repeat(40)}...`)
})
