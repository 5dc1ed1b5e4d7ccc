import type { DictEntry } from '@/api/dictApi'
import type {
  FigureCodeLabel,
  LabelType,
  ServedLabel,
  WasteCodeRow,
} from '@/api/warehouse/figureCodeLabelApi'
import { fillForm, isOneOf, pickFields, type Served, textOf } from '@/utils/serverData'

type CodeParts = Pick<FigureCodeLabel, 'licenseNumber' | 'wasteCode' | 'genDate'>

const digits = (text: string) => text.replaceAll('-', '')

/** The first 34 characters of a figure code: unit, waste code and day. */
export const codePrefix = ({ licenseNumber, wasteCode, genDate }: CodeParts): string =>
  licenseNumber + digits(wasteCode) + digits(genDate)

export const composeFigureCode = (label: CodeParts & { serialNumber: string }): string =>
  codePrefix(label) + label.serialNumber

export const serialText = (number: number): string => String(number).padStart(3, '0')

/** The serial after that of a figure code, or after a serial; none follows 999. */
export function nextSerial(code: string): string {
  const next = Number(code.slice(-3)) + 1
  return next > 999 || Number.isNaN(next) ? '' : serialText(next)
}

const isUnitCode = (text: string): boolean => /^[0-9A-Z]{18}$/.test(text)
const isFigureCode = (text: string): boolean => /^[0-9a-zA-Z-]{37}$/.test(text)

type Field = keyof FigureCodeLabel
type Check = readonly [field: Field | readonly Field[], missing: string]

const precaution: Check = ['emergencyMeasure', '请选择注意事项！']
const components: Check[] = [
  ['mainComponents', '请填写主要成分！'],
  ['harmfulComponents', '请填写有害成分！'],
]
const alias: Check = ['wasteAlias', '请填写废物俗称！']
const pattern: Check = ['pattern', '请选择废物形态！']
const weight: Check = ['weight', '请填写废物重量！']
const code: Check = ['wasteCode', '请选择废物代码！']
const unit: Check = ['companyName', '请填写产生/收集单位！']
const unitCode: Check = ['licenseNumber', '请填写单位编码！']
const serial: Check = ['serialNumber', '请填写顺序码！']

const printChecks = (isJoint: boolean): Check[] => [
  ['features', '请选择危险特性！'],
  unitCode,
  serial,
  code,
  ['wasteType', '请选择废物类别！'],
  ...(isJoint ? [alias, weight] : [weight, pattern]),
  ...components,
  precaution,
]

const saveChecks = (isJoint: boolean): Check[] => [
  ['features', '请选择危废特性！'],
  weight,
  code,
  ...(isJoint ? [alias] : []),
  pattern,
  ...components,
  ['emergencyMeasureName', precaution[1]],
  [['contacts', 'contactPhone'], '请填写联系人及联系方式！'],
  unitCode,
  serial,
  unit,
]

function validateRequired(label: FigureCodeLabel, checks: readonly Check[]): string {
  const isEmpty = (field: Field) => String(label[field] ?? '').trim() === ''
  return checks.find(([fields]) => [fields].flat().some((one) => isEmpty(one as Field)))?.[1] ?? ''
}

/** Returns the first error that prevents printing, or "". */
export const validateForPrint = (label: FigureCodeLabel): string =>
  validateRequired(label, printChecks(label.type === 'YLRK')) ||
  (isUnitCode(label.licenseNumber) ? '' : '请输入正确的单位编码！') ||
  validateRequired(label, [unit])

/** Returns the first error that prevents saving a correction, or "". */
export const validateForSave = (label: FigureCodeLabel): string =>
  validateRequired(label, saveChecks(label.type === 'YLRK'))

const needed: Field[] = [
  'weight',
  'figureCode',
  'wasteTypeName',
  'wasteCode',
  'featuresName',
  'patternName',
  'mainComponents',
  'harmfulComponents',
]

/** Returns the error that prevents reprinting a stored label, or "". */
export function validateForReprint(label: FigureCodeLabel): string {
  if (needed.some((field) => !label[field]) || Number(label.weight) === 0) return '必填项不能为空！'
  return isFigureCode(label.figureCode) ? '' : '请输入正确的数字识别码！'
}

/** The codes and names of the chosen entries, each joined by commas in the dictionary's order. */
export function joinChosen(
  entries: readonly Pick<DictEntry, 'dictLabel' | 'dictValue'>[],
  codes: readonly string[],
): { codes: string; names: string } {
  const chosen = entries.filter((entry) => isOneOf(entry.dictValue, codes))
  return {
    codes: chosen.map((entry) => entry.dictValue).join(','),
    names: chosen.map((entry) => entry.dictLabel).join(','),
  }
}

/** The label fields that a catalogue row provides. */
export const labelOfCode = (row: Served<WasteCodeRow>) => ({
  wasteId: textOf(row.wasteId ?? row.id),
  wasteName: row.name ?? '',
  wasteAlias: row.aliasName ?? '',
  features: textOf(row.features),
  featuresName: row.featuresName ?? '',
  pattern: textOf(row.pattern),
  patternName: row.patternName ?? '',
  mainComponents: row.mainComponents ?? '',
  harmfulComponents: row.harmfulComponents ?? '',
  emergencyMeasure: textOf(row.emergencyMeasure),
  emergencyMeasureName: row.emergencyMeasureName ?? '',
})

/** The fields of the waste that a new label copies from the latest one with the same prefix. */
export const wasteOf = (label: FigureCodeLabel): Partial<FigureCodeLabel> =>
  pickFields(label, [
    'wasteName',
    'wasteAlias',
    'features',
    'featuresName',
    'pattern',
    'patternName',
    'mainComponents',
    'harmfulComponents',
    'emergencyMeasure',
    'emergencyMeasureName',
  ])

export const emptyLabel = (type: LabelType): FigureCodeLabel => ({
  type,
  ylRegisterType: 'DC',
  licenseNumber: '',
  wasteCode: '',
  genDate: '',
  serialNumber: '',
  figureCode: '',
  wasteType: '',
  wasteTypeName: '',
  ...labelOfCode({ code: '' }),
  weight: '',
  companyId: '',
  companyName: '',
  contacts: '',
  contactPhone: '',
  printSize: '',
  printNumber: '',
  remark: '',
})

/**
 * A stored label with every field present. Its print log is left out. A server need not keep the
 * unit code and the serial, so they are read from the figure code.
 */
export const labelOf = (stored: ServedLabel, type: LabelType): FigureCodeLabel => ({
  ...fillForm(emptyLabel(type), stored),
  type: stored.type ?? type,
  id: textOf(stored.id),
  licenseNumber: textOf(stored.licenseNumber) || textOf(stored.figureCode).slice(0, 18),
  serialNumber: textOf(stored.figureCode).slice(34),
})
