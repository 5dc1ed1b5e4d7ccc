import type { SocialSourceTerminalQuotation } from '@/api/price/terminalQuotationApi'
import type { TodayQuotation } from '@/api/price/todayQuotationApi'
import { type Id, isMissing, sameId, textOf } from '@/utils/serverData'
import { groupsOf } from './prices'

export interface Variety {
  text: string
  value: Id
}

/** Removes the row of a variety's code, or appends a new one when there is none. */
function toggled<T>(rows: readonly T[], key: keyof T, code: Id, added: T): T[] {
  const others = rows.filter((row) => !sameId(row[key], code))
  return others.length < rows.length ? others : [...rows, added]
}

export const toggleVariety = (rows: readonly TodayQuotation[], type: string, variety: Variety) =>
  toggled(rows, 'varietyCode', variety.value, {
    type,
    varietyCode: variety.value,
    variety: variety.text,
    noTaxPrice: '',
    price: '',
    remark: '',
  })

const requiredPrices = [
  ['noTaxPrice', '入库价(不含税)'],
  ['maxPrice', '同行报价最高价'],
  ['minPrice', '同行报价最低价'],
] as const

/** Returns the first reason why warehousing prices cannot be submitted, or "". */
export function validateWarehousingPrices(
  rows: readonly TodayQuotation[],
  vouchers: readonly string[],
) {
  if (!rows.length) return '请先选择品种！'
  for (const row of rows) {
    const missing = requiredPrices.find(([field]) => isMissing(row[field]))
    if (missing) return `请填写【${textOf(row.variety)}】的${missing[1]}。`
  }
  return vouchers.length ? '' : '请先上传凭证！'
}

/** The quotations of one recycling unit. */
export interface UnitBlock {
  type: string
  companyName: string
  specificationList: SocialSourceTerminalQuotation[]
}

export const toggleSpecification = (
  rows: readonly SocialSourceTerminalQuotation[],
  { text, value }: Variety,
) =>
  toggled(rows, 'specificationCode', value, {
    specificationCode: value,
    specificationName: text,
    invoiceThree: '',
    shipFee: '',
    serviceFee: '',
    waterRetentionPoint: '',
    remark: '',
  })

/** Returns one block per unit of stored lines, or a single blank block when there are none. */
export function unitBlocks(lines: readonly SocialSourceTerminalQuotation[], type: string) {
  const groups = lines.length ? groupsOf(lines, (line) => textOf(line.companyName)) : [[]]
  return groups.map((specificationList): UnitBlock => ({
    type: specificationList[0]?.type || type,
    companyName: textOf(specificationList[0]?.companyName),
    specificationList,
  }))
}

/** Returns the first reason why terminal quotations cannot be submitted, or "". */
export function validateTerminalPrices(blocks: readonly UnitBlock[], vouchers: readonly string[]) {
  for (const { companyName, specificationList } of blocks) {
    if (!companyName) return '请先填写【单位名称】！'
    if (!specificationList.length) return '请先选择名称规格！'
    if (!vouchers.length) return '请先上传凭证！'
    const row = specificationList.find((one) => isMissing(one.invoiceThree))
    if (row) return `请先填写【${companyName}】的【${textOf(row.specificationName)}】【含3%专票】!`
  }
  return ''
}

/** The block's unit and the present vouchers replace those that a stored row carries. */
export const terminalLines = (blocks: readonly UnitBlock[], attachment: string) =>
  blocks.flatMap(({ type, companyName, specificationList }) =>
    specificationList.map((row) => ({ ...row, type, companyName, attachment })),
  )
