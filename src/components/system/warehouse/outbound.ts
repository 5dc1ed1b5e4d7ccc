import type { OutBatch, OutCategory, OutPlan } from '@/api/outApplyApi'
import { getStored, removeStored, setStored } from '@/runtime/storage'
import { cal } from '@/utils/common'
import { exact, sum, sumText, type Numeric } from '@/utils/decimal'

/** A package on the phone. */
export interface Batch extends OutBatch {
  packQuantity: string
  /** As it was loaded or scanned. */
  sigWeight: number
  sigPackQuantity?: string
  /** Scanned in addition to what the plan names. */
  isAdd: 'Y' | 'N'
  isOut: 'Y' | 'N'
}

export interface SavedCategory extends OutCategory {
  subPackageDetails: Batch[]
}

interface SavedScans {
  batteryList: SavedCategory[]
}

/** A plan with who drives it away. */
export interface TransportForm extends OutPlan {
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

/** The plan that packages have been scanned for, if any. */
export const planUnderWay = (): string | undefined => allScans()[0]?.outMainId

export const savedCategories = (planId: string): SavedCategory[] =>
  allScans().filter((one) => one.outMainId === planId)

export function savedForm(planId: string): TransportForm | undefined {
  const form = getStored<TransportForm>(formKey)
  return form?.id === planId ? form : undefined
}

export const saveForm = (form: TransportForm): void => setStored(formKey, form)

export function dropOutbound(): void {
  removeStored(scansKey)
  removeStored(formKey)
}

/** Each package once; the later row counts. */
const eachOnce = (rows: readonly Batch[]): Batch[] => [
  ...new Map(rows.map((row) => [row.figureCode, row])).values(),
]

/** Keeps the packages of a category in place of what was saved of it before. */
export function saveCategory(category: OutCategory, rows: readonly Batch[]): void {
  const others = savedCategories(category.outMainId).filter((one) => one.id !== category.id)
  const batteryList = [...others, { ...category, subPackageDetails: eachOnce(rows) }]
  setStored(scansKey, { batteryList } satisfies SavedScans)
}

// Packages and their sums.

const wholeText = (value: Numeric) => exact(value).round(0, 1).toFixed()

export function readBatch(row: OutBatch, isAdd: Batch['isAdd']): Batch {
  const weight = exact(row.weight).toNumber()
  const packQuantity = wholeText(row.packQuantity)
  const isScan = isAdd === 'Y' || row.isScan === 'Y' ? 'Y' : 'N'
  return {
    ...row,
    weight,
    sigWeight: weight,
    packQuantity,
    sigPackQuantity: packQuantity,
    isAdd,
    isScan,
    isOut: isScan,
  }
}

/** What was typed and saved on this phone stands in place of the server's figures. */
export function withSaved(rows: readonly Batch[], saved: readonly Batch[]): Batch[] {
  const known = new Map(saved.map((row) => [row.figureCode, row]))
  return rows.map((row) => {
    const { weight, packQuantity } = known.get(row.figureCode) ?? row
    return { ...row, weight, packQuantity }
  })
}

/** A scanned package ticks its row, or stands as a new one. */
export function withScanned(rows: readonly Batch[], batch: OutBatch): Batch[] {
  const isKnown = rows.some((row) => row.figureCode === batch.figureCode)
  if (!isKnown) return [...rows, readBatch(batch, 'Y')]
  return rows.map((row) =>
    row.figureCode === batch.figureCode ? { ...row, isScan: 'Y', isOut: 'Y' } : row,
  )
}

const scanned = (rows: readonly Batch[]) => rows.filter((row) => row.isScan === 'Y')

export function scannedSums(rows: readonly Batch[]) {
  const out = scanned(rows)
  const weight = sumText(out.map((row) => row.weight))
  return {
    packs: wholeText(sum(out.map((row) => row.packQuantity))),
    weight,
    tonnes: exact(weight).div(1000).toFixed(),
  }
}

/** A category as it leaves: only what was scanned. */
export function leaving(category: SavedCategory) {
  const rows = scanned(category.subPackageDetails)
  return { ...category, rows, outNum: rows.length, outWeight: scannedSums(rows).tonnes }
}

export const period = ({ earliestTransferDate, latestTransferDate }: OutCategory): string =>
  `${earliestTransferDate || ' -- '} 至 ${latestTransferDate || ' -- '}`

export const addressOf = ({ receptionCompany: company }: OutPlan): string =>
  company
    ? [company.province, company.city, company.district, company.address].filter(Boolean).join('')
    : ''

// Forms.

const required = [
  ['transportCompanyId', '运输公司'],
  ['palteNum', '车牌号'],
  ['driverName', '驾驶员'],
  ['driverPhone', '驾驶员电话'],
  ['deliveryTime', '交付时间'],
] as const

/** What is missing before a plan can be loaded, or nothing. */
export function transportFault(form: TransportForm): string {
  const missing = required.find(([field]) => !form[field])
  return missing ? `请先填写${missing[1]}` : ''
}

export interface BridgeWeights {
  grossWeight: string
  tareWeight: string
}

export function bridgeFault({ grossWeight, tareWeight }: BridgeWeights): string {
  if (!Number(grossWeight) || !Number(tareWeight)) return '请先填写【毛重】，【皮重】'
  return exact(grossWeight).lte(exact(tareWeight)) ? '毛重必须大于皮重！' : ''
}

/**
 * The outbound as it is posted. `weight` is what left in tonnes, as the plan's own weight that it
 * stands for; the others are in KG.
 */
export function outOrder(planId: string, weights: BridgeWeights) {
  const batteryList = savedCategories(planId)
  return {
    batteryList,
    ...savedForm(planId),
    ...weights,
    netWeight: cal.jian(weights.grossWeight, weights.tareWeight),
    weight: sum(batteryList.map((category) => leaving(category).outWeight)),
    outMainId: planId,
  }
}
