import { expect, test } from 'vitest'
import { blankUnitForm, regionOfAddress, unitBody, unitFormOf, validateUnit } from './unitForm'

test.each([
  ['116.4', '39.9'],
  ['39.9', '116.4'],
])(
  'coordinates sent as companyLat %s and companyLng %s land in the right rows',
  (companyLat, companyLng) => {
    expect(unitFormOf({ companyLat, companyLng })).toMatchObject({
      companyLng: '116.4',
      companyLat: '39.9',
    })
  },
)

test('an edit sends the unit id, kept and new pictures, and empties the other slots', () => {
  const form = unitFormOf({
    areaId: '110105',
    phoneImgs: ['/mobile/images/pho.png', '/old.png'],
    gatePhotos: [],
  })
  form.drumPhotos.push('/new.png')
  expect(unitBody('7', form, new Map([['/new.png', 'IMG.png']]))).toMatchObject({
    dataid: '7',
    areaid: 110105,
    companyPhoto: '',
    CompanyImgList1: '/old.png',
    uploadImg11: '',
    CompanyImgList2: '/new.png',
    uploadImg12: 'IMG.png',
    CompanyImgList3: '',
  })
})

test('an address fills the region as far as it is known, and a partial region is refused', () => {
  const tree = [{ text: '河北省', value: '13', children: [{ text: '保定市', value: '1306' }] }]
  const region = regionOfAddress('河北省保定市新设区1号', tree)!
  expect(region).toEqual(['13', '1306'])
  expect(regionOfAddress('保定市1号', tree)).toBeUndefined()
  const form = {
    ...blankUnitForm(),
    companyName: 'a',
    companyUser: 'b',
    companyPhone: '1',
    agent: '1',
    region,
  }
  expect(validateUnit(form)).toBe('请先填写所在地区!')
})
