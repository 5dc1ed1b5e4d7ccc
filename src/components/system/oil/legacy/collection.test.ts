import { expect, test } from 'vitest'
import { unitTotals, validateCollection } from './collection'

test.each([
  [['2', '', '3'], '5', '1,3'],
  [['0', '04'], '4', '2'],
  [['0', ''], '', ''],
])('counts %j make %j barrels from drums %j', (counts, barrels, alldataid) => {
  expect(unitTotals(counts.map((count, at) => ({ dataId: at + 1, count })))).toEqual({
    barrels,
    alldataid,
  })
})

test('free oil passes, and the first missing value is named', () => {
  const record = {
    barrels: '1',
    price_oil: '0',
    licenseplate: '京A1',
    payimg_qrcode: 'a',
    payimg_img22: '',
    payimg_img33: '',
  }
  expect(validateCollection(record)).toBe('服务前照片不能为空，请上传！')
})
