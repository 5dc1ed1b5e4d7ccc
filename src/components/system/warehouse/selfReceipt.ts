import type {
  ReceiptKind,
  ReceiptLabel,
  ReceiptQuotation,
  ReceiptStatus,
  ReceiptVariety,
  SelfReceiptOrder,
} from '@/api/selfReceiptOrderApi'
import { cal } from '@/utils/common'
import { exact, fixed, sumText, type Numeric } from '@/utils/decimal'
import { formatDate } from '@/utils/ranvo'
import { waterFactor } from '@/components/system/stockFlow/settlement'
import { hazardList, type TagFrom } from '@/utils/ble/wasteLabel'

/** A variety being entered, with its price before water was taken off. */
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

/** Nothing typed, nothing sent, or the number 0; a typed "0" is something. */
const isMissing = (value: unknown) => value === undefined || value === null || !value

/** Per cent with two decimals, and never more than there is. */
export const cutMoisture = (typed: string): string => {
  if (exact(typed).gt(100)) return '100'
  return /\.\d{3}/.test(typed) ? exact(typed).round(2).toFixed() : typed
}

const dried = (line: VarietyLine): string =>
  line.basePrice && exact(line.basePrice).times(waterFactor(line.moistureContent)).toFixed(2)

function withAmount(line: VarietyLine): VarietyLine {
  const amount = exact(line.weight).times(exact(line.unitPrice))
  return { ...line, amount: amount.eq(0) ? '0' : amount.toFixed(2) }
}

export function newLine(specs: string, quotations: readonly ReceiptQuotation[]): VarietyLine {
  const quotation = quotations.find((one) => one.variety === specs)
  const basePrice = isMissing(quotation?.noTaxPrice) ? '' : fixed(quotation?.noTaxPrice)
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

/** Water lowers the price; without it the line has the full one again. */
export function withMoisture(line: VarietyLine, moistureContent: string): VarietyLine {
  const next = { ...line, moistureContent }
  return withAmount({ ...next, unitPrice: dried(next) })
}

/** The lines of a stored receipt; a held one leaves out what has not been weighed. */
export function linesOf(receipt: SelfReceiptOrder, isHeld: boolean): VarietyLine[] {
  return (receipt.varietyList ?? [])
    .filter((row) => !isHeld || !isMissing(row.weight))
    .map((row) => {
      const left = waterFactor(row.moistureContent)
      const basePrice = isMissing(row.unitPrice) || left.eq(0) ? '' : exact(row.unitPrice).div(left)
      return { ...row, basePrice: basePrice && basePrice.toFixed(2) }
    })
}

/** What the scales and the lines add up to. */
export function receiptSums(
  { grossWeight, tareWeight }: Pick<SelfReceiptOrder, 'grossWeight' | 'tareWeight'>,
  lines: readonly VarietyLine[],
) {
  return {
    weight: String(cal.jian(grossWeight, tareWeight)),
    totalWeight: sumText(lines.map((line) => line.weight)),
    totalMoney: sumText(lines.map((line) => line.amount)),
  }
}

/** What the keeper is told when he leaves a weight. */
export function weightWarning(gross: Numeric, tare: Numeric, isNew: boolean): string {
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

function lineFault(line: VarietyLine, kind: ReceiptKind): string {
  if (isMissing(line.unitPrice)) {
    return `当前【${line.specs}】未维护入库价，不可操作入库，请联系业务经理进行维护。`
  }
  const isDry = kind === 'FY' && String(line.moistureContent ?? '') === ''
  return isDry ? `请填写【${line.specs}】的水分。` : ''
}

function fault(receipt: SelfReceiptOrder, lines: readonly VarietyLine[]): string {
  const missing = required.find(([field]) => isMissing(receipt[field]))
  if (missing) return `请先填写${missing[1]}`
  if (exact(receipt.tareWeight).lt(0)) return '皮重不能小于0，请重新称重'
  const { weight, totalWeight } = receiptSums(receipt, lines)
  if (exact(weight).lte(0)) return '过磅的【实际接收重量】小于0.01，请再次核对！'
  if (!lines.length) return '请先填写出库品种信息'
  if (lines.some((line) => isMissing(line.weight))) return '请先填写品种【实际接收重量】'
  const wrong = lines.map((line) => lineFault(line, receipt.ylRegisterType)).find(Boolean)
  if (wrong) return wrong
  return exact(totalWeight).eq(exact(weight))
    ? ''
    : '按品种的【合计重量】与过磅的【实际接收重量】不一致，请再次核对！'
}

/** What keeps a receipt from being held or submitted, or nothing. */
export function receiptFault(receipt: SelfReceiptOrder, lines: readonly VarietyLine[]): string {
  const text = fault(receipt, lines)
  return text && `${text}!`
}

/** The record as it is sent: sums as texts, and the lines without what only the form needs. */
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

export const tagFromReceipt = (label: ReceiptLabel, receiptTime: string): TagFrom => ({
  wasteName: label.wasteName,
  typeName: label.wasteType,
  code: label.wasteCode,
  pattern: label.patternName,
  mainComponents: label.mainComponents,
  harmfulComponents: label.harmfulComponents,
  emergencyMeasure: label.emergencyMeasure,
  features: Array.isArray(label.featuresName) ? label.featuresName : hazardList(label.featuresName),
  figureCode: label.figureCode,
  unit: label.companyName,
  user: label.contacts,
  phone: label.contactsPhone,
  generateTime: receiptTime,
  weight: label.netWeight,
  qrCode: label.qrCode ?? '',
  remark: '',
})

const looks = {
  ZC: { text: '暂存', tone: 'warn' },
  YQR: { text: '已入库', tone: 'theme' },
  YZF: { text: '已作废', tone: 'danger' },
} as const

export const receiptState = (status: SelfReceiptOrder['status']) => looks[status || 'YQR']

/** Its weigh ticket has not gone on, so the receipt can still be changed or voided. */
export const isTicketOpen = ({ poundStatus }: SelfReceiptOrder): boolean =>
  poundStatus === 'WTS' || poundStatus === 'YBH'
