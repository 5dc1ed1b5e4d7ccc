import type {
  OutBatches,
  OutCategory,
  ServedBatch,
  ServedCategory,
  ServedPlan,
} from '@/api/warehouse/outApplyApi'
import { getStored, removeStored, setStored } from '@/runtime/storage'
import { exact, isNumber, netOf, type Numeric, sentText, sum, sumText } from '@/utils/decimal'
import { addressText } from '@/utils/divisions'
import { displayText } from '@/utils/format'
import { type Id, sameId, type Served, textOf } from '@/utils/serverData'
import { validateNumber } from '@/utils/typedNumber'

/** A package as the scanning page holds it. */
export interface Batch extends ServedBatch {
  figureCode: string
  packQuantity: string
  /** The weight as loaded or scanned. */
  sigWeight: number | string
  sigPackQuantity?: string
  /** "Y" for a package that is not among the plan's own. */
  isAdd: 'Y' | 'N'
  isOut: 'Y' | 'N'
}

export interface SavedCategory extends ServedCategory {
  subPackageDetails: Batch[]
}

interface SavedScans {
  batteryList: SavedCategory[]
}

/** A plan with its transport details. */
export interface TransportForm extends ServedPlan {
  transportCompanyId: string
  transportCompanyName: string
  transportCompanyContact: string
  transportCompanyOperatorTel: string
  transportCompanyAddress: string
  palteNum: string
  driverName: string
  driverPhone: string
  cardId: string
  deliveryTime: string
  remark: string
}

// The outbound under way, kept until it is submitted.

const scansKey = 'scanOutWareInfo'
const formKey = 'outWareInfo'

const allScans = () => getStored<SavedScans>(scansKey)?.batteryList ?? []

/** The id of the plan that has saved scans, or "". */
export const planUnderWay = (): string => textOf(allScans()[0]?.outMainId)

export const savedCategories = (planId: Id): SavedCategory[] =>
  allScans().filter((one) => sameId(one.outMainId, planId))

export const savedCategory = (planId: Id, id: Id): SavedCategory | undefined =>
  savedCategories(planId).find((one) => sameId(one.id, id))

export function savedForm(planId: Id): TransportForm | undefined {
  const form = getStored<TransportForm>(formKey)
  return sameId(form?.id, planId) ? form : undefined
}

export const saveForm = (form: TransportForm): void => setStored(formKey, form)

export function dropOutbound(): void {
  removeStored(scansKey)
  removeStored(formKey)
}

/** Removes duplicate packages; the later row wins. */
const eachOnce = (rows: readonly Batch[]): Batch[] => [
  ...new Map(rows.map((row) => [row.figureCode, row])).values(),
]

/** Removes added packages with these codes, and marks the plan's own as not scanned. */
function withoutScans(category: SavedCategory, codes: readonly string[]): SavedCategory {
  const subPackageDetails = category.subPackageDetails.flatMap((row): Batch[] => {
    if (!codes.includes(row.figureCode)) return [row]
    return row.isAdd === 'Y' ? [] : [{ ...row, isScan: 'N', isOut: 'N' }]
  })
  return { ...category, subPackageDetails }
}

/** Removes a package from the saved scans after the server has bound it again. */
export function releasePackage(figureCode: string): void {
  const batteryList = allScans().map((one) => withoutScans(one, [figureCode]))
  if (batteryList.length) setStored(scansKey, { batteryList } satisfies SavedScans)
}

/** Saves the packages of a category, replacing its earlier entry. A package counts in only one. */
export function saveCategory(category: ServedCategory, rows: readonly Batch[]): void {
  const codes = scanned(rows).map((row) => row.figureCode)
  const others = savedCategories(textOf(category.outMainId))
    .filter((one) => !sameId(one.id, category.id))
    .map((one) => withoutScans(one, codes))
  const batteryList = [...others, { ...category, subPackageDetails: eachOnce(rows) }]
  setStored(scansKey, { batteryList } satisfies SavedScans)
}

// Packages and their sums.

const wholeText = (value: Numeric) => exact(value).round(0, 1).toFixed()

export function readBatch(row: ServedBatch, isAdd: Batch['isAdd']): Batch {
  // Unscanned packages are posted too, so text that is no number must not become 0.
  const weight = isNumber(row.weight) ? Number(row.weight) : row.weight || 0
  const packQuantity = wholeText(row.packQuantity)
  const isScan = isAdd === 'Y' || row.isScan === 'Y' ? 'Y' : 'N'
  return {
    ...row,
    figureCode: textOf(row.figureCode),
    weight,
    sigWeight: weight,
    packQuantity,
    sigPackQuantity: packQuantity,
    isAdd,
    isScan,
    isOut: isScan,
  }
}

const isTyped = (value: Numeric, loaded: Numeric) => sentText(value) !== sentText(loaded)

/** Weights and counts typed on this phone override the server's. Others follow the server. */
export function withSaved(rows: readonly Batch[], saved: readonly Batch[]): Batch[] {
  const known = new Map(saved.map((row) => [row.figureCode, row]))
  return rows.map((row) => {
    const { weight, sigWeight, packQuantity, sigPackQuantity } = known.get(row.figureCode) ?? row
    return {
      ...row,
      ...(isTyped(weight, sigWeight) && { weight }),
      ...(isTyped(packQuantity, sigPackQuantity) && { packQuantity }),
    }
  })
}

/** The packages of a category as the server has them, with what was typed on this phone. */
export function packagesOf(
  { wmsSubpackageDetailVoList, scanList }: Served<OutBatches>,
  saved?: SavedCategory,
): Batch[] {
  const own = (wmsSubpackageDetailVoList ?? []).map((row) => readBatch(row, 'N'))
  const added = (scanList ?? []).map((row) => readBatch(row, 'Y'))
  return withSaved([...own, ...added], saved?.subPackageDetails ?? [])
}

/** Marks the row of a scanned package, or adds one. */
export function withScanned(rows: readonly Batch[], batch: ServedBatch): Batch[] {
  const isKnown = rows.some((row) => row.figureCode === batch.figureCode)
  if (!isKnown) return [...rows, readBatch(batch, 'Y')]
  return rows.map((row) =>
    row.figureCode === batch.figureCode ? { ...row, isScan: 'Y', isOut: 'Y' } : row,
  )
}

const scanned = (rows: readonly Batch[]) => rows.filter((row) => row.isScan === 'Y')

/** Names the first scanned package that lacks its weight or container count, or returns "". */
export function validateBatches(rows: readonly Batch[]): string {
  for (const [at, row] of rows.entries()) {
    if (row.isScan !== 'Y') continue
    const isWeighed = !validateNumber(textOf(row.weight)) && exact(row.weight).gt(0)
    if (!isWeighed) return `请填写废物${at + 1}的重量！`
    const packs = textOf(row.packQuantity)
    if (!packs || validateNumber(packs, { whole: true })) return `请填写废物${at + 1}的容器个数！`
  }
  return ''
}

export function scannedSums(rows: readonly Batch[]) {
  const out = scanned(rows)
  const weight = sumText(out.map((row) => row.weight))
  return {
    packs: wholeText(sum(out.map((row) => row.packQuantity))),
    weight,
    tonnes: exact(weight).div(1000).toFixed(),
  }
}

/** A category with only its scanned packages, and their totals. */
export function leaving(category: SavedCategory) {
  const rows = scanned(category.subPackageDetails)
  return { ...category, rows, outNum: rows.length, outWeight: scannedSums(rows).tonnes }
}

export const period = ({
  earliestTransferDate,
  latestTransferDate,
}: Served<Omit<OutCategory, 'id'>>): string =>
  `${displayText(earliestTransferDate) || ' -- '} 至 ${displayText(latestTransferDate) || ' -- '}`

export const addressOf = ({ receptionCompany: company }: ServedPlan): string =>
  addressText(company?.province, company?.city, company?.district, company?.address)

// Forms.

const required = [
  ['transportCompanyId', '运输公司'],
  ['palteNum', '车牌号'],
  ['driverName', '驾驶员'],
  ['driverPhone', '驾驶员电话'],
  ['deliveryTime', '交付时间'],
] as const

/** Names the first missing transport field, or returns "". */
export function validateTransport(form: TransportForm): string {
  const missing = required.find(([field]) => !form[field])
  return missing ? `请先填写${missing[1]}` : ''
}

export interface BridgeWeights {
  grossWeight: string
  tareWeight: string
}

export function validateBridgeWeights({ grossWeight, tareWeight }: BridgeWeights): string {
  if (!Number(grossWeight) || !Number(tareWeight)) return '请先填写【毛重】，【皮重】'
  return exact(grossWeight).lte(exact(tareWeight)) ? '毛重必须大于皮重！' : ''
}

/**
 * Builds the request body. `weight` replaces the plan's own weight and is in tonnes like it; the
 * other weights are in KG.
 */
export function outOrder(planId: string, weights: BridgeWeights) {
  const batteryList = savedCategories(planId)
  return {
    batteryList,
    ...savedForm(planId),
    ...weights,
    netWeight: netOf(weights.grossWeight, weights.tareWeight),
    weight: sum(batteryList.map((category) => leaving(category).outWeight)),
    outMainId: planId,
  }
}
