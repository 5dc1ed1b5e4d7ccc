import { expect, test } from 'vitest'
import { unitTotals, validateCollection } from './collection'
import {
  abnormalLevelText,
  fullLevelText,
  percentOf,
  readingLevel,
  readingState,
} from './drumLevels'
import { blankUnitForm, regionOfAddress, unitBody, unitFormOf, validateUnit } from './unitForm'

test.each([
  ['1', '3', '0', '1', '70', '未满'],
  ['1', '4', '0', '0', '100', '满油'],
  ['1', '4', '1', '1', '100', '检修'],
  ['1', '95', '0', '1', '95', '未满'],
  ['2', '3', '0', '1', '3', '未满'],
  ['2', '92', '0', '0', '92', '满油'],
  ['4', '50', '0', '00', '50', '检修'],
  ['2', '95', '0', '238', '95', '满油'],
  ['3', '95', '0', '238', '95', '检修'],
])(
  'board %s reading %s, repair %s, float %s is %s percent and %s',
  (oil_usr, monitor_status, isrepair, buoy_status, level, state) => {
    const reading = { oil_usr, monitor_status, isrepair, buoy_status }
    expect([readingLevel(reading), readingState(reading)]).toEqual([level, state])
  },
)

test.each([
  ['0', '0%（未满）', '0%'],
  ['5', '50%（未满）', '50%'],
  ['9', '90%（已满）', '90%（满油）'],
  ['', '--', '100%（满油）'],
])('%j tenths read %s among abnormal drums and %s among full ones', (tenths, abnormal, full) => {
  expect([abnormalLevelText(tenths), fullLevelText(tenths)]).toEqual([abnormal, full])
})

test('an unreadable gauge level is 0', () => {
  expect(['99%', '未知', null].map(percentOf)).toEqual([99, 0, 0])
})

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
