/*
 * Builds the applications to move waste out of the warehouse and the approval chain they pass
 * through. The seeds take labelled packages from stock, group them by waste code and total them in
 * tonnes. From these groups come two tables: a profit calculation for the chosen receiver and a
 * cost comparison between the two plants. The finished application is handed to the chain, which
 * also supplies its status and history fields.
 */
import type { OutCategory, OutPlan } from '../../../src/api/warehouse/outApplyApi'
import { approvers } from '../../../src/utils/roles'
import { ApprovalChain, type SeedOptions } from '../core/approvalChain'
import { round, type Row, table, today } from '../core/engine'
import { accountOf, companies } from './accounts'
import { type Label, labels, wasteCodes } from './labels'
import { receiverOf } from './partners'

/** An out-of-warehouse application. Once passed, it is a plan in the warehouse keeper's list. */
export interface OutApplication extends OutPlan, Row {
  id: string
  status?: string
  /**
   * `codes` holds the figure codes of the packages, which tie a category back to its labels.
   */
  outDetails: (OutCategory & { codes: string[] })[]
  applyForm: ReturnType<typeof formOf>
  tripartiteForm: ReturnType<typeof comparisonOf>
  /**
   * The name must match the chain's `historyKey`.
   */
  approvalProcessRecords?: object[]
  hasLeft: boolean
}

/**
 * Turns an outcome of the approval chain into the status code stored on the application.
 */
const statuses = { open: 'SPZ', passed: 'YWC', rejected: 'BH', withdrawn: 'CH' }

export const outChain = new ApprovalChain<OutApplication>({
  chain: approvers.outOfWarehouse,
  historyKey: 'approvalProcessRecords',
  fields: ({ outcome }) => ({ status: statuses[outcome] }),
  passNeedsNoOpinion: true,
  message: () => ({ type: 'CKSQ', name: '出库申请' }),
})

/** Returns the recycler or the disposal plant, in turn. */
const receiverAt = (at: number) => receiverOf(at % 2 ? '402' : '401')!

/** Yuan per tonne by waste code: the contracted price and the cost. */
const prices: Record<string, [price: number, cost: number]> = {
  '900-052-31': [9800, 9200],
  '900-214-08': [3450, 3000],
  '900-047-49': [6500, 5200],
  '900-041-49': [3800, 3100],
  '900-404-06': [4200, 3600],
}
/**
 * An unknown code costs 0 here, whereas `formOf` throws on one, so a waste used in the seeds needs
 * an entry in `prices`.
 */
export const tonneCostOf = (wasteCode: string) => prices[wasteCode]?.[1] ?? 0
/**
 * Charged once per application: `formOf` puts it on the first line only, and `comparisonOf` adds
 * it once to a plant's total.
 */
const freight = 80

interface Load {
  wasteName: string
  wasteCode: string
  weight: number
}

/** `profits` replaces the usual margin of each line, in yuan. */
const formOf = (loads: readonly Load[], profits: readonly number[] = []) =>
  loads.map(({ wasteName, wasteCode, weight }, at) => {
    const [price, processingCost] = prices[wasteCode]!
    // Two tonnes of 900-052-31 earn 2 × (9800 − 9200) = 1200 yuan, 600 per tonne. With a given
    // profit of 100 it is 50 per tonne, and the unit price drops from 9800 to 9250. The weight
    // must not be zero, since the profit is divided by it.
    const grossProfit = profits[at] ?? round(weight * (price - processingCost), 2)
    const profitPerTon = round(grossProfit / weight, 2)
    return {
      wasteName,
      wasteCode,
      weight,
      processingCost,
      disposalAmount: round(weight * processingCost, 2),
      disposalUnitPrice: round(processingCost + profitPerTon, 2),
      profitPerTon,
      transportCost: at ? null : freight,
      grossProfit,
      remark: at ? null : '含装车费',
    }
  })

/** Every waste as quoted by the receiver and by the other plant, which is dearer. */
const comparisonOf = (loads: readonly Load[], chosen: number) =>
  loads.flatMap((load) =>
    [0, 1].map((rank) => {
      // Rank 0 is the chosen receiver. Adding 1 flips the parity in `receiverAt`, so rank 1 is the
      // other plant.
      const company = receiverAt(chosen + rank)
      const costOf = ({ wasteCode }: Load) => tonneCostOf(wasteCode) + rank * 150
      const transportCost = freight + rank * 40
      // Covers the whole application, not just this load, so a plant's rows repeat the same total.
      // For two tonnes of 900-052-31 alone it is 2 × 9200 + 80 = 18480 at rank 0 and 2 × 9350 +
      // 120 = 18820 at rank 1.
      const total = loads.reduce((sum, one) => sum + one.weight * costOf(one), transportCost)
      return {
        processingCompanyId: Number(company.companyId),
        processingCompanyName: company.companyName,
        wasteName: load.wasteName,
        weight: load.weight,
        processingCost: costOf(load),
        transportCost,
        totalCost: round(total, 2),
      }
    }),
  )

/**
 * Labels are weighed in kilograms, so 1250 becomes 1.25.
 */
const tonnes = (rows: readonly Label[]) =>
  round(rows.reduce((sum, row) => sum + Number(row.weight), 0) / 1000, 3)

const passed = { passes: Infinity }
/**
 * The position of a row sets its id, receiver and dates, and earlier rows take their packages
 * first, so a row inserted in the middle changes those after it.
 */
const seeds: [wasteCodes: string[], options: SeedOptions, profits?: number[]][] = [
  [['900-052-31', '900-214-08'], passed],
  [['900-214-08'], passed],
  [['900-047-49', '900-041-49'], passed],
  [['900-052-31'], passed],
  [['900-052-31', '900-214-08', '900-404-06'], { notifies: true }],
  [['900-404-06'], { notifies: true }],
  [['900-052-31', '900-214-08'], { notifies: true }, [100, 250.5]],
  [['900-052-31'], { passes: 1, notifies: true }],
  [['900-214-08'], { passes: 2, notifies: true }],
  [['900-052-31'], { passes: 1, end: 'rejected' }],
  [['900-214-08'], { end: 'withdrawn' }],
]

export const outApplications = table<OutApplication>(() => {
  const applicant = accountOf('13800000007')!
  // A copy of the stock: deleting from it leaves the labels alone but keeps a package from landing
  // in two applications.
  const free = new Set(labels.rows)
  const take = (wasteCode: string, count: number) => {
    // May return fewer than `count`, even none, when the stock of that waste runs out.
    const found = [...free].filter((row) => row.wasteCode === wasteCode).slice(0, count)
    found.forEach((row) => free.delete(row))
    return found
  }
  return seeds.map(([codes, options, profits], at) => {
    const id = String(88001 + at)
    const { companyName, district, street: address, contact, contactPhone } = receiverAt(at)
    const daysAgo = 1 + (at % 4)
    const outDate = today(1 + at)
    const outDetails = codes.map((wasteCode, nth) => {
      // The last package supplies the earliest date and the first one the latest, which relies on
      // the labels being listed newest first.
      const packages = take(wasteCode, 2)
      return {
        id: `${id}${nth}`,
        outMainId: id,
        wasteName: wasteCodes.find((row) => row.code === wasteCode)?.name ?? '',
        wasteCode,
        weight: tonnes(packages),
        earliestTransferDate: packages.at(-1)?.genDate ?? '',
        latestTransferDate: packages[0]?.genDate ?? '',
        outDate,
        cfCompanyName: companies.platform.companyName,
        remark: '',
        unit: '吨',
        codes: packages.map((row) => row.figureCode),
      }
    })
    const application = {
      id,
      outCode: `CK${today(-daysAgo).replaceAll('-', '')}${id.slice(-3)}`,
      receiverName: companyName,
      weight: round(outDetails.reduce((sum, row) => sum + row.weight, 0)),
      outDate,
      applicationDate: today(-daysAgo),
      applicantName: applicant.nickName,
      receptionCompany: { province: '北京市', city: '', district, address, contact, contactPhone },
      outDetails,
      applyForm: formOf(outDetails, profits),
      tripartiteForm: comparisonOf(outDetails, at),
      hasLeft: false,
    }
    // Passes on the same `daysAgo` that dated the application, in a new object, so the shared
    // `passed` options stay unchanged.
    return outChain.seed(application, applicant, { ...options, daysAgo })
  })
})
