import { expect, test } from 'vitest'
import type { FigureCodeLabel } from '@/api/warehouse/figureCodeLabelApi'
import {
  composeFigureCode,
  joinChosen,
  nextSerial,
  validateForPrint,
  validateForReprint,
  validateForSave,
} from './figureCode'

const label: FigureCodeLabel = {
  type: 'ZZRK',
  ylRegisterType: 'DC',
  licenseNumber: '91110105MA01LYHB5X',
  wasteCode: '900-214-08',
  genDate: '2026-12-26',
  serialNumber: '001',
  figureCode: '91110105MA01LYHB5X9002140820261226001',
  wasteType: '08',
  wasteTypeName: 'HW08',
  wasteId: '1',
  wasteName: '废矿物油',
  wasteAlias: '废机油',
  weight: '12.5',
  features: 'DX',
  featuresName: '毒性',
  pattern: '液态',
  patternName: '液态',
  mainComponents: '矿物油',
  harmfulComponents: '矿物油',
  emergencyMeasure: '1',
  emergencyMeasureName: '用沙土吸附',
  companyId: '101',
  companyName: '绿源',
  contacts: '李仓',
  contactPhone: '13800000004',
  printSize: '',
  printNumber: '',
  remark: '',
}

test('a figure code is unit, waste, day and serial without dashes', () => {
  expect(composeFigureCode(label)).toBe(label.figureCode)
  expect(label.figureCode).toHaveLength(37)
})

test.each([
  ['X009', '010'],
  ['X099', '100'],
  ['041', '042'],
  ['X999', ''],
])('the serial after %s is "%s"', (code, next) => expect(nextSerial(code)).toBe(next))

test.each<[Partial<FigureCodeLabel>, print: string, save: string]>([
  [{}, '', ''],
  [{ features: '', licenseNumber: '' }, '请选择危险特性！', '请选择危废特性！'],
  [{ licenseNumber: '91110105ma01LYHB5X' }, '请输入正确的单位编码！', ''],
  [{ licenseNumber: '91110105MA01LYHB5' }, '请输入正确的单位编码！', ''],
  [{ serialNumber: '' }, '请填写顺序码！', '请填写顺序码！'],
  [{ licenseNumber: '' }, '请填写单位编码！', '请填写单位编码！'],
  [{ emergencyMeasure: '' }, '请选择注意事项！', ''],
  [{ emergencyMeasureName: '' }, '', '请选择注意事项！'],
  [{ contactPhone: '' }, '', '请填写联系人及联系方式！'],
  [{ pattern: '' }, '请选择废物形态！', '请选择废物形态！'],
  [{ type: 'YLRK', pattern: '' }, '', '请选择废物形态！'],
  [{ wasteAlias: '' }, '', ''],
  [{ type: 'YLRK', wasteAlias: '' }, '请填写废物俗称！', '请填写废物俗称！'],
])('%o: print says "%s", save says "%s"', (change, print, save) => {
  expect([
    validateForPrint({ ...label, ...change }),
    validateForSave({ ...label, ...change }),
  ]).toEqual([print, save])
})

test.each<[Partial<FigureCodeLabel>, string]>([
  [{}, ''],
  [{ weight: 0 }, '必填项不能为空！'],
  [{ featuresName: '' }, '必填项不能为空！'],
  [{ figureCode: label.figureCode.slice(1) }, '请输入正确的数字识别码！'],
  [{ figureCode: label.figureCode.replace('X', '/') }, '请输入正确的数字识别码！'],
])('%o: a reprint says "%s"', (change, text) =>
  expect(validateForReprint({ ...label, ...change })).toBe(text),
)

test('selected entries keep the dictionary order', () => {
  const entries = ['FS:腐蚀性', 'DX:毒性', 'YR:易燃'].map((pair) => {
    const [dictValue = '', dictLabel = ''] = pair.split(':')
    return { dictValue, dictLabel }
  })
  expect(joinChosen(entries, ['YR', '?', 'FS'])).toEqual({ codes: 'FS,YR', names: '腐蚀性,易燃' })
})
