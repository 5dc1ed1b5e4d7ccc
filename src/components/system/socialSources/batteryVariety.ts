import type { DictEntry } from '@/api/dictApi'
import type { CollectionOrderLine, VarietyRow } from '@/api/socialSources/socialSourceOrderApi'
import type { BatteryCatalogueEntry } from '@/api/socialSources/socialSourceRegisterApi'
import { exact, isNumber, sum, validateEach, validateFigures } from '@/utils/decimal'
import { pickFields, textOf } from '@/utils/serverData'

/** By kilogram, by count, by ampere. */
export type PricingTab = 'GJ' | 'GS' | 'AS'

/** What the driver types for one battery variety. */
export interface VarietyDraft {
  /** The variety's label, which is its name on the order. */
  label: string
  /** Some varieties are only weighed. */
  isWeighedOnly: boolean
  /** "其他类型" asks for a name. */
  needsName: boolean
  tab: PricingTab
  kilo: { name: string; weight: string; price: string }
  catalogue: VarietyRow[]
  others: VarietyRow[]
}

const typed = (value: unknown): string => {
  const text = String(value ?? '')
  return Number(text) === 0 ? '' : text
}

function emptyRow(variety: string, type: 'ST' | 'QT'): VarietyRow {
  return {
    variety,
    type,
    ampereNum: '',
    weight: '',
    number: '',
    price: '',
    totalAmpereNum: '',
    totalPrice: '',
    totalWeight: '',
  }
}

export const addedRow = (draft: VarietyDraft) => emptyRow(draft.label, 'QT')

const catalogueRows = (label: string, catalogue: readonly BatteryCatalogueEntry[]) =>
  catalogue.map((entry) => ({
    ...emptyRow(label, 'ST'),
    ...pickFields(entry, ['ampereNum', 'weight']),
  }))

export function openDraft(
  variety: DictEntry,
  catalogue: readonly BatteryCatalogueEntry[],
): VarietyDraft {
  return {
    label: variety.dictLabel,
    isWeighedOnly: variety.dictSign === 'GJ',
    needsName: variety.dictValue === 'QTLX',
    tab: 'GJ',
    kilo: { name: '', weight: '', price: '' },
    catalogue: catalogueRows(variety.dictLabel, catalogue),
    others: [],
  }
}

/** Opens a saved line with copies of its rows, so that "取消" changes nothing. */
export function draftOfLine(variety: DictEntry, line: CollectionOrderLine): VarietyDraft {
  const draft = openDraft(variety, [])
  const name = line.variety ?? ''
  const tab = line.cellVarietyType || 'GJ'
  const kilograms = exact(line.weight).times(1000).toFixed()
  const rows = (line.varietyList ?? []).map((row) => ({
    ...row,
    number: typed(row.number),
    price: typed(row.price),
  }))
  return {
    ...draft,
    needsName: draft.needsName || name !== '',
    tab,
    kilo:
      tab === 'GJ'
        ? { name, weight: typed(kilograms), price: typed(line.wastePrice) }
        : { name, weight: '', price: '' },
    catalogue: rows.filter((row) => row.type === 'ST'),
    others: rows.filter((row) => row.type === 'QT'),
  }
}

/** Switches the pricing method and discards what was typed. */
export function switchTab(
  draft: VarietyDraft,
  tab: PricingTab,
  catalogue: readonly BatteryCatalogueEntry[],
): VarietyDraft {
  return {
    ...draft,
    tab,
    kilo: { name: draft.kilo.name, weight: '', price: '' },
    catalogue: catalogueRows(draft.label, catalogue),
    others: [],
  }
}

const isFilled = (value: unknown) => typed(value) !== ''

/** Whether switching the pricing method would discard input. */
export function holdsData(draft: VarietyDraft): boolean {
  if (draft.tab === 'GJ') return isFilled(draft.kilo.weight)
  return (
    draft.catalogue.some((row) => isFilled(row.number) || isFilled(row.price)) ||
    draft.others.some((row) =>
      [row.ampereNum, row.number, row.weight, row.price].some((value) => isFilled(value)),
    )
  )
}

/** Returns the row with its sums. A piece counts as half its catalogue weight. */
export function computedRow(row: VarietyRow, tab: PricingTab): VarietyRow {
  if (!isFilled(row.number)) {
    return { ...row, totalAmpereNum: '', totalPrice: '', totalWeight: '' }
  }
  const count = exact(row.number)
  const amperes = count.times(exact(row.ampereNum))
  const priced = tab === 'AS' ? amperes : count
  return {
    ...row,
    totalAmpereNum: amperes.toNumber(),
    totalPrice: priced.times(exact(row.price)).toNumber(),
    totalWeight: count.times(exact(row.weight).div(2)).toNumber(),
  }
}

export interface VarietyTotals {
  /** Yuan. */
  money: number
  /** Tonnes. */
  weight: number
  count: number
  amperes: number
  catalogueMoney: number
  catalogueAmperes: number
}

export function totalsOf(draft: VarietyDraft): VarietyTotals {
  if (draft.tab === 'GJ') {
    const kilograms = exact(draft.kilo.weight)
    return {
      money: kilograms.times(exact(draft.kilo.price)).toNumber(),
      weight: kilograms.div(1000).toNumber(),
      count: 0,
      amperes: 0,
      catalogueMoney: 0,
      catalogueAmperes: 0,
    }
  }
  const catalogue = draft.catalogue.map((row) => computedRow(row, draft.tab))
  const rows = [...catalogue, ...draft.others.map((row) => computedRow(row, draft.tab))]
  return {
    money: sum(rows.map((row) => row.totalPrice)),
    weight: exact(sum(rows.map((row) => row.totalWeight)))
      .div(1000)
      .toNumber(),
    count: sum(rows.map((row) => row.number)),
    amperes: sum(rows.map((row) => row.totalAmpereNum)),
    catalogueMoney: sum(catalogue.map((row) => row.totalPrice)),
    catalogueAmperes: sum(catalogue.map((row) => row.totalAmpereNum)),
  }
}

/** Stops a counted row that would add 0 kg or 0 yuan for lack of a usable figure. */
function validateRow(row: VarietyRow, tab: PricingTab): string {
  if (!isFilled(row.number)) return ''
  const name = `${textOf(row.ampereNum) || '--'}安`
  if (!isNumber(row.weight)) return `【${name}】没有有效的单个重量，请在“其他品种”中登记！`
  if (tab === 'AS' && !isNumber(row.ampereNum)) {
    return `【${name}】没有有效的安数，请在“其他品种”中登记！`
  }
  return validateFigures(name, { 数量: row.number, 单价: row.price })
}

/** Returns the first validation message, or "". */
export function validateVariety(draft: VarietyDraft): string {
  if (draft.tab === 'GJ') {
    if (draft.needsName && !draft.kilo.name.trim()) return '请填写品种名称！'
    if (!isFilled(draft.kilo.weight)) return '重量不能为空！'
    return validateFigures(draft.label, { 单价: draft.kilo.price })
  }
  const isIncomplete = draft.others.some((row) =>
    [row.ampereNum, row.number, row.weight].some((value) => !isFilled(value)),
  )
  if (isIncomplete) return '必填项不能为空！'
  const hasCount = draft.others.length || draft.catalogue.some((row) => isFilled(row.number))
  if (!hasCount) return '至少要填写一个品类废物数量！'
  return validateEach([...draft.catalogue, ...draft.others], (row) => validateRow(row, draft.tab))
}

/** Builds the order line from a draft, keeping the other fields of the line it was opened from. */
export function lineOf(draft: VarietyDraft, opened?: CollectionOrderLine): CollectionOrderLine {
  const totals = totalsOf(draft)
  const isByWeight = draft.tab === 'GJ'
  const kept = { wasteId: '', ...opened }
  delete kept.quantity
  delete kept.gJweight
  return {
    ylRegisterType: 'DC',
    wasteSource: 'WLWF',
    payStatus: 0,
    ...kept,
    cellType: draft.label,
    variety: draft.needsName ? draft.kilo.name.trim() : '',
    cellVarietyType: draft.tab,
    weight: totals.weight,
    wastePrice: isByWeight ? exact(draft.kilo.price).toNumber() : totals.money,
    totalMoney: totals.money,
    totalAmpereNum: draft.tab === 'AS' ? totals.amperes : 0,
    ...(!isByWeight && { quantity: totals.count }),
    varietyList: [...draft.catalogue, ...draft.others].map((row) => computedRow(row, draft.tab)),
  }
}
