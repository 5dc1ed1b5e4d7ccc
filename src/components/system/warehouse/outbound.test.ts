import { beforeEach, expect, test } from 'vitest'
import type { OutBatch, OutCategory } from '@/api/warehouse/outApplyApi'
import {
  dropOutbound,
  leaving,
  outOrder,
  planUnderWay,
  readBatch,
  saveCategory,
  savedCategories,
  savedForm,
  saveForm,
  scannedSums,
  type TransportForm,
  validateBatches,
  validateBridgeWeights,
  validateTransport,
  withSaved,
  withScanned,
} from './outbound'

const batch = (figureCode: string, weight: number, isScan: 'Y' | 'N'): OutBatch => ({
  figureCode,
  weight,
  isScan,
  wasteName: '废铅蓄电池',
  wasteCode: '900-052-31',
  wasteAliasName: '废电瓶',
  wasteType: 'HW31',
  cfCompanyName: '绿源',
  storageName: 'A区',
  packQuantity: 1.5,
})
const rows = [batch('A', 1200, 'Y'), batch('B', 800, 'Y'), batch('C', 500, 'N')].map((row) =>
  readBatch(row, 'N'),
)
const category: OutCategory = {
  id: '1',
  outMainId: 'P1',
  wasteName: '废铅蓄电池',
  wasteCode: '900-052-31',
  outDate: '2026-12-26',
  cfCompanyName: '绿源',
}
const form = {
  id: 'P1',
  weight: 9,
  transportCompanyId: '301',
  palteNum: '京A12345',
  driverName: '王',
  driverPhone: '139',
  deliveryTime: '2026-12-27',
} as TransportForm

beforeEach(dropOutbound)

test('only scanned packages count', () => {
  expect(scannedSums(rows)).toEqual({ packs: '4', weight: '2000', tonnes: '2' })
  expect(leaving({ ...category, subPackageDetails: rows })).toMatchObject({
    outNum: 2,
    outWeight: '2',
  })
})

test('a weight that is no number is kept as it came, and must be typed once scanned', () => {
  const row = readBatch({ ...batch('E', 0, 'N'), weight: '1,200' }, 'N')
  expect(row).toMatchObject({ weight: '1,200', sigWeight: '1,200' })
  expect(validateBatches([row])).toBe('')
  expect(validateBatches(withScanned([row], row))).toBe('请填写废物1的重量！')
})

test('a scan ticks its row or adds one', () => {
  const ticked = withScanned(rows, batch('C', 700, 'N'))
  expect(ticked).toHaveLength(3)
  expect(ticked[2]).toMatchObject({ isScan: 'Y', isAdd: 'N', weight: 500 })
  expect(withScanned(rows, batch('D', 700, 'N'))[3]).toMatchObject({ isScan: 'Y', isAdd: 'Y' })
})

test('saving a category again replaces its entry and restores its typed weights', () => {
  saveCategory(category, rows)
  saveCategory({ ...category, id: '2' }, [])
  const typed = rows.with(0, { ...rows[0]!, weight: '1180.5' })
  saveCategory(category, [...typed, typed[0]!])
  expect(planUnderWay()).toBe('P1')
  const saved = savedCategories('P1').find((one) => one.id === '1')!
  expect(saved.subPackageDetails).toHaveLength(3)
  // Since then the server has corrected both weights.
  const corrected = [batch('A', 1190, 'Y'), batch('B', 790, 'Y')].map((row) => readBatch(row, 'N'))
  expect(withSaved(corrected, saved.subPackageDetails)).toMatchObject([
    { weight: '1180.5', sigWeight: 1190 },
    { weight: 790 },
  ])
})

test('a package rebound to another category is posted once', () => {
  const added = batch('D', 300, 'N')
  saveCategory(category, withScanned(rows, added))
  saveCategory({ ...category, id: '2' }, withScanned(withScanned([], rows[0]!), added))
  expect(outOrder('P1', { grossWeight: '2', tareWeight: '1' })).toMatchObject({
    weight: 2.3,
    batteryList: [
      { subPackageDetails: [{ isScan: 'N', isOut: 'N' }, { isScan: 'Y' }, { figureCode: 'C' }] },
      { subPackageDetails: [{ figureCode: 'A' }, { figureCode: 'D' }] },
    ],
  })
})

test('form and scans stay with their own plan', () => {
  saveForm(form)
  saveCategory(category, rows)
  expect([savedForm('P2'), savedCategories('P2')]).toEqual([undefined, []])
  saveCategory({ ...category, outMainId: 'P2' }, rows)
  expect(savedCategories('P1')).toEqual([])
})

test('numeric ids from the server match the text of the page query', () => {
  saveForm({ ...form, id: 88001 })
  saveCategory({ ...category, id: 7, outMainId: '88001' }, rows)
  saveCategory({ ...category, id: '7', outMainId: '88001' }, rows)
  expect(outOrder('88001', { grossWeight: '2', tareWeight: '1' })).toMatchObject({
    palteNum: '京A12345',
    weight: 2,
  })
})

test.each([
  [1, { weight: '' }, '请填写废物2的重量！'],
  [0, { packQuantity: '' }, '请填写废物1的容器个数！'],
  [2, { weight: '' }, ''],
])('package %i with %o: "%s"', (at, change, text) =>
  expect(validateBatches(rows.with(at, { ...rows[at]!, ...change }))).toBe(text),
)

test('the posted outbound has its total in tonnes and weighbridge weights in KG', () => {
  saveForm(form)
  saveCategory(category, rows)
  expect(outOrder('P1', { grossWeight: '10000', tareWeight: '2500.5' })).toMatchObject({
    weight: 2,
    netWeight: '7499.5',
    palteNum: '京A12345',
    outMainId: 'P1',
    batteryList: [{ id: '1', subPackageDetails: [{}, {}, { isScan: 'N' }] }],
  })
})

test.each([
  ['', '100', '请先填写【毛重】，【皮重】'],
  ['0', '100', '请先填写【毛重】，【皮重】'],
  ['2000', '2500', '毛重必须大于皮重！'],
  ['2500', '2000', ''],
])('gross "%s" and tare "%s": "%s"', (grossWeight, tareWeight, text) =>
  expect(validateBridgeWeights({ grossWeight, tareWeight })).toBe(text),
)

test.each([
  [{}, ''],
  [{ driverPhone: '' }, '请先填写驾驶员电话'],
  [{ transportCompanyId: '', deliveryTime: '' }, '请先填写运输公司'],
])('%o: "%s"', (change, text) => expect(validateTransport({ ...form, ...change })).toBe(text))
