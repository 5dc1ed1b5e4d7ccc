import type {
  ReceiptKind,
  ReceiptLabel,
  ReceiptQuotation,
  ReceiptStatus,
  ReceiptVariety,
  SelfReceiptOrder,
  ServedReceipt,
} from '@/api/warehouse/selfReceiptOrderApi'
import type { StatusStates } from '@/components/common/display/status'
import { waterFactor } from '@/components/system/stockFlow/settlement'
import { hazardList, type TagFrom } from '@/utils/ble/wasteLabel'
import {
  exact,
  isNumber,
  netOf,
  type Numeric,
  roundTyped,
  sumText,
  validateEach,
  validateFigures,
} from '@/utils/decimal'
import { unitPrice } from '@/utils/format'
import { formatDate } from '@/utils/ranvo'
import { fillForm, type Served, textOf } from '@/utils/serverData'

/** A variety being entered, with its price before the moisture deduction. */
export interface VarietyLine extends ReceiptVariety {
  basePrice: string
}

export const newReceipt = (): SelfReceiptOrder => ({
  status: '',
  poundId: '',
  poundStatus: '',
  receiptTime: formatDate(new Date()),
  carNumber: '',
  driver: '',
  driverPhone: '',
  storageId: '',
  storageName: '',
  wasteFromType: '',
  cfCompanyName: '',
  bankCard: '',
  cardId: '',
  ylRegisterType: 'DC',
  grossWeight: '',
  tareWeight: '',
  weight: '',
  totalWeight: 0,
  totalMoney: 0,
  varietyList: [],
  wasteCode: '',
  wasteName: '',
  wasteId: '',
  containerType: '',
  operatorName: '',
})

/** Limits a typed moisture to two decimals and 100 per cent. */
export const cutMoisture = (typed: string): string => {
  if (exact(typed).gt(100)) return '100'
  return roundTyped(typed)
}

function withAmount(line: VarietyLine): VarietyLine {
  const amount = exact(line.weight).times(exact(line.unitPrice))
  return { ...line, amount: amount.eq(0) ? '0' : amount.toFixed(2) }
}

type Quotations = readonly Served<ReceiptQuotation>[]

export function newLine(specs: string, quotations: Quotations): VarietyLine {
  const quotation = quotations.find((one) => one.variety === specs)
  const basePrice = exact(quotation?.noTaxPrice).gt(0) ? unitPrice(quotation?.noTaxPrice) : ''
  return withAmount({
    specs,
    moistureContent: '',
    weight: '',
    unitPrice: basePrice,
    taxPrice: quotation?.price ?? '',
    amount: '',
    grossWeight: '',
    tareWeight: '',
    basePrice,
  })
}

export const withWeight = (line: VarietyLine, weight: string): VarietyLine =>
  withAmount({ ...line, weight })

/**
 * Prices the line for its moisture. Only a reduced price is rounded. `typed` is the moisture before
 * the field rounded it.
 */
export function withMoisture(line: VarietyLine, moistureContent: string, typed = moistureContent) {
  const factor = waterFactor(typed)
  const isReduced = line.basePrice && !factor.eq(1)
  const price = isReduced ? exact(line.basePrice).times(factor).toFixed(2) : line.basePrice
  return withAmount({ ...line, moistureContent, unitPrice: price })
}

/**
 * Returns the price before the moisture deduction that the stored price was computed from. Rounding
 * can hide its last digit, so the quotation counts if it gives exactly the stored price.
 */
function storedBasePrice(row: Served<ReceiptVariety>, quotations: Quotations): string {
  const price = textOf(row.unitPrice)
  const quoted = newLine(textOf(row.specs), quotations)
  const { unitPrice: current } = withMoisture(quoted, textOf(row.moistureContent))
  if (!price || (current && exact(current).eq(exact(price)))) return quoted.basePrice
  const factor = waterFactor(row.moistureContent)
  const isReduced = isNumber(price) && factor.gt(0) && factor.lt(1)
  return isReduced ? exact(price).div(factor).toFixed(2) : price
}

/** The lines of a stored receipt; a draft leaves out those without a weight. */
export function linesOf(
  receipt: Pick<ServedReceipt, 'varietyList'>,
  isDraft: boolean,
  quotations: Quotations = [],
): VarietyLine[] {
  return (receipt.varietyList ?? [])
    .filter((row) => !isDraft || !!row.weight)
    .map((row) => {
      const specs = textOf(row.specs)
      const basePrice = storedBasePrice(row, quotations)
      const blank = { ...newLine(specs, []), amount: '' }
      return { ...row, ...fillForm(blank, row), weight: row.weight ?? '', basePrice }
    })
}

/** A stored receipt as the form holds it. Fields that the form does not know are sent back as is. */
export const formOf = (stored: ServedReceipt): SelfReceiptOrder => ({
  ...stored,
  ...fillForm(newReceipt(), stored),
  id: textOf(stored.id),
  receiptTime: textOf(stored.receiptTime ?? stored.receiveTime),
})

/** The net weight, and the totals of the lines. */
export function receiptSums(
  { grossWeight, tareWeight }: Pick<SelfReceiptOrder, 'grossWeight' | 'tareWeight'>,
  lines: readonly VarietyLine[],
) {
  return {
    weight: String(netOf(grossWeight, tareWeight)),
    totalWeight: sumText(lines.map((line) => line.weight)),
    totalMoney: sumText(lines.map((line) => line.amount)),
  }
}

/** The warning to show after a weight was entered, or "". Text that is no number warns by itself. */
export function weightWarning(gross: Numeric, tare: Numeric, isNew: boolean): string {
  if (validateFigures('', { 毛重: gross, 皮重: tare })) return ''
  if (exact(gross).lte(exact(tare))) return '毛重必须大于皮重！'
  const isHeavy = exact(gross).minus(exact(tare)).gt(30000)
  return isHeavy && isNew ? '当前单位为KG，请核实数据是否正确。' : ''
}

const required = [
  ['receiptTime', '入库日期'],
  ['carNumber', '车牌号'],
  ['driver', '驾驶员'],
  ['driverPhone', '联系电话'],
  ['storageId', '贮存设施'],
  ['wasteFromType', '货物来源'],
  ['grossWeight', '毛重'],
  ['tareWeight', '皮重'],
] as const

/** Only the moisture deduction may bring a price down to 0. */
const hasPrice = ({ unitPrice, moistureContent }: VarietyLine) =>
  exact(unitPrice).gt(0) || (isNumber(unitPrice) && waterFactor(moistureContent).eq(0))

function validateLine(line: VarietyLine, kind: ReceiptKind): string {
  if (!hasPrice(line)) {
    return `当前【${line.specs}】未维护入库价，不可操作入库，请联系业务经理进行维护。`
  }
  const isDry = kind === 'FY' && String(line.moistureContent ?? '') === ''
  return isDry ? `请填写【${line.specs}】的水分。` : ''
}

// The number 0 counts as missing; a typed "0" does not.
function validateContents(receipt: SelfReceiptOrder, lines: readonly VarietyLine[]): string {
  const missing = required.find(([field]) => !receipt[field])
  if (missing) return `请先填写${missing[1]}`
  if (exact(receipt.tareWeight).lt(0)) return '皮重不能小于0，请重新称重'
  const { weight, totalWeight } = receiptSums(receipt, lines)
  if (exact(weight).lte(0)) return '过磅的【实际接收重量】小于0.01，请再次核对！'
  if (!lines.length) return '请先填写出库品种信息'
  if (lines.some((line) => !line.weight)) return '请先填写品种【实际接收重量】'
  const wrong = validateEach(lines, (line) => validateLine(line, receipt.ylRegisterType))
  if (wrong) return wrong
  return exact(totalWeight).eq(exact(weight))
    ? ''
    : '按品种的【合计重量】与过磅的【实际接收重量】不一致，请再次核对！'
}

/** Returns the first error that prevents saving, or "". */
export function validateReceipt(receipt: SelfReceiptOrder, lines: readonly VarietyLine[]): string {
  const unreadable =
    validateFigures('', { 毛重: receipt.grossWeight, 皮重: receipt.tareWeight }) ||
    validateEach(lines, (line) =>
      validateFigures(line.specs, { 重量: line.weight, 金额: line.amount }),
    )
  if (unreadable) return unreadable
  const text = validateContents(receipt, lines)
  return text && `${text}!`
}

/** Builds the request body: sums as text, lines without the form's own fields. */
export function receiptRecord(
  receipt: SelfReceiptOrder,
  lines: readonly VarietyLine[],
  status: ReceiptStatus,
): SelfReceiptOrder {
  return {
    ...receipt,
    ...receiptSums(receipt, lines),
    status,
    varietyList: lines.map((line) => ({
      ...line,
      basePrice: undefined,
      weight: String(line.weight),
      amount: String(line.amount),
    })),
  }
}

export const tagFromReceipt = (label: Served<ReceiptLabel>, receiptTime: string): TagFrom => ({
  wasteName: textOf(label.wasteName),
  typeName: textOf(label.wasteType),
  code: textOf(label.wasteCode),
  pattern: textOf(label.patternName),
  mainComponents: textOf(label.mainComponents),
  harmfulComponents: textOf(label.harmfulComponents),
  emergencyMeasure: textOf(label.emergencyMeasure),
  features: Array.isArray(label.featuresName) ? label.featuresName : hazardList(label.featuresName),
  figureCode: textOf(label.figureCode),
  unit: textOf(label.companyName),
  user: textOf(label.contacts),
  phone: textOf(label.contactsPhone),
  generateTime: receiptTime,
  weight: textOf(label.netWeight),
  qrCode: textOf(label.qrCode),
  remark: '',
})

export const receiptStates: StatusStates = {
  ZC: { text: '暂存', tone: 'warn' },
  YZF: { text: '已作废', tone: 'danger' },
  '*': { text: '已入库', tone: 'theme' },
}

/** A receipt can be changed or voided until its weigh ticket has been sent on. */
export const isTicketOpen = ({ poundStatus }: ServedReceipt): boolean =>
  poundStatus === 'WTS' || poundStatus === 'YBH'
