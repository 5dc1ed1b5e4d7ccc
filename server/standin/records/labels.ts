/*
 * Expands a short list of waste codes into full rows, builds package labels from those rows, and
 * fills a table with the first packages. newLabel takes its waste data from wasteCodes, so a code
 * has to be in seeds before a label can use it. seedLabels goes through newLabel as well, and
 * latestOf searches the resulting table for the label with the highest figure code.
 */
import type { FigureCodeLabel, WasteCodeRow } from '../../../src/api/warehouse/figureCodeLabelApi'
import {
  codePrefix,
  composeFigureCode,
  labelOfCode,
} from '../../../src/components/system/warehouse/figureCode'
import { type Row, table, today, when } from '../core/engine'
import { accountOf } from './accounts'
import { dictionary } from './dictionaries'

export interface Label extends FigureCodeLabel, Row {
  id: string
  ownerId: string
}

/** The collecting company as its labels name it. */
export const collector = {
  companyId: '101',
  companyName: '绿源环保科技有限公司',
  licenseNumber: '91110105MA01LYHB5X',
  contactPerson: '李仓',
  contactPhone: '13800000004',
}

/**
 * The itemTypeId equals the last two digits of a waste code, so an ending used in seeds needs an
 * entry here: 900-052-31 leads to 31.
 */
export const categories = [
  { itemTypeId: '31', typeName: 'HW31含铅废物' },
  { itemTypeId: '08', typeName: 'HW08废矿物油与含矿物油废物' },
  { itemTypeId: '49', typeName: 'HW49其他废物' },
  { itemTypeId: '06', typeName: 'HW06废有机溶剂与含有机溶剂废物' },
]

type Seed = [
  code: string,
  name: string,
  alias: string,
  kind: string,
  features: string,
  pattern: string,
  components: string,
]

/**
 * Translates comma-separated dictionary values one by one and keeps their order. An unknown value
 * becomes an empty string, so the positions still match those of the codes.
 */
const named = (type: string, codes: string) =>
  codes
    .split(',')
    .map((code) => dictionary(type).find((one) => one.dictValue === code)?.dictLabel ?? '')
    .join(',')

const seeds: Seed[] = [
  ['900-052-31', '废铅蓄电池', '废铅蓄电池', 'DC', 'FS,DX', '固态', '铅、硫酸、塑料'],
  ['384-004-31', '铅酸电池拆解废渣', '铅泥', 'DC', 'DX', '半固态', '铅、氧化铅'],
  ['900-214-08', '车辆维修产生的废矿物油', '废矿物油', 'FY', 'DX,YR', '液态', '矿物油、金属屑'],
  ['900-249-08', '其他废矿物油', '废液压油', 'ZHWF', 'DX,YR', '液态', '矿物油'],
  ['900-047-49', '实验室废液', '实验室废液', 'ZHWF', 'FS,DX,FY', '液态', '酸、碱、有机物'],
  ['900-041-49', '沾染废物', '废包装桶', 'ZHWF', 'DX', '固态', '铁、残留物'],
  ['900-404-06', '废有机溶剂', '废溶剂', 'ZHWF', 'DX,YR', '液态', '丙酮、乙醇'],
]

/** The national waste codes that this company accepts. */
export const wasteCodes: (WasteCodeRow & { kind: string; category: string; id: string })[] =
  seeds.map(([code, name, aliasName, kind, features, pattern, components], at) => {
    // The rows cycle through the first three emergency measures, so the dictionary must hold at
    // least three entries.
    const emergencyMeasure = dictionary('emergency_measure')[at % 3]!
    return {
      id: `77${at}`,
      wasteId: `77${at}`,
      kind,
      category: code.slice(-2),
      code,
      name,
      aliasName,
      features,
      featuresName: named('waste_features', features),
      pattern,
      patternName: pattern,
      mainComponents: components,
      harmfulComponents: components.split('、').slice(0, 2).join('、'),
      emergencyMeasure: emergencyMeasure.dictValue,
      emergencyMeasureName: emergencyMeasure.dictLabel,
    }
  })

export const categoryOf = (id: string) => categories.find((one) => one.itemTypeId === id)!

/** Builds a label for this waste code, as the keeper would fill it in. */
export function newLabel(
  code: string,
  given: Pick<FigureCodeLabel, 'type' | 'genDate' | 'weight'> & Partial<FigureCodeLabel>,
): Omit<Label, 'id'> {
  // Both this lookup and categoryOf assume a hit; a code that is not in seeds fails here rather
  // than giving a partial label.
  const row = wasteCodes.find((one) => one.code === code)!
  const { contactPerson, ...unit } = collector
  // The order of the spreads matters: given comes last, so a caller's printSize or infoList
  // replaces the default above it.
  const label = {
    ...labelOfCode(row),
    ylRegisterType: row.kind,
    wasteCode: code,
    wasteType: row.category,
    wasteTypeName: categoryOf(row.category).typeName,
    ...unit,
    contacts: contactPerson,
    serialNumber: '001',
    printSize: '' as const,
    printNumber: '',
    remark: '',
    infoList: [],
    ownerId: collector.companyId,
    ...given,
  }
  // The figure code is composed from the merged label, so it reflects the caller's values and not
  // the defaults.
  return { ...label, figureCode: composeFigureCode(label) }
}

/** The warehouse's initial packages. */
export function seedLabels(): Label[] {
  const keeper = accountOf('13800000004')!.nickName
  const make = (type: FigureCodeLabel['type'], count: number, codes: readonly string[]) =>
    Array.from({ length: count }, (_, at): Label => {
      // Two packages share a day: indexes 0 and 1 fall on yesterday, 2 and 3 on the day before.
      // Their waste codes differ because codes cycle, which matters as they all carry serial 001.
      const day = Math.floor(at / 2) + 1
      const label = newLabel(codes[at % codes.length]!, {
        type,
        genDate: today(-day),
        weight: String(180 + ((at * 137) % 900)),
        printSize: at % 3 ? 200 : 150,
        printNumber: 2,
        infoList: [{ createTime: when(-day, -at), operatorName: keeper, printNumber: 2 }],
      })
      return { ...label, id: `${type}${at + 1}` }
    })
  return [
    ...make('ZZRK', 23, ['900-052-31', '900-214-08']),
    ...make('YLRK', 12, ['900-047-49', '900-041-49', '900-404-06']),
  ]
}

/**
 * Copy the rows before sorting them; latestOf sorts the array that filter returns, so the table
 * keeps its own order.
 */
export const labels = table<Label>(seedLabels)

/** Returns the latest label of a prefix; the next serial follows it. */
export const latestOf = (prefix: string) =>
  labels.rows
    .filter((one) => codePrefix(one) === prefix)
    .sort((a, b) => b.figureCode.localeCompare(a.figureCode))[0]
