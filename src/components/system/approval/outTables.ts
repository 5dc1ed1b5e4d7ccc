/*
 * Defines the columns of three tables and shapes the rows of two of them so that a cost shared by
 * several rows shows once. `formRows` treats a whole application as one block, while
 * `companyGroups` splits the comparison by processing company and makes a block of each group.
 * Both hand their blocks to `spanFirst`, which copies the rows and leaves the loaded ones
 * unchanged.
 */
import type { OutApplyMain } from '@/api/approval/outApplyMainApprovalApi'
import type { TableColumn } from '@/components/common/table/table'
import { textOf } from '@/utils/serverData'

const wasteName = { title: '废物名称', key: 'wasteName', width: 110, fixed: true }
const weight = { title: '数量(大概)/吨', key: 'weight', width: 50 }
const processingCost = { title: '处置成本(元/吨)', key: 'processingCost', width: 50 }
const remark = { title: '备注', key: 'remark', width: 50 }

export const formColumns: TableColumn[] = [
  wasteName,
  weight,
  processingCost,
  { title: '处置金额(元)', key: 'disposalAmount', width: 100 },
  { title: '签约处置单价(元/吨)', key: 'disposalUnitPrice', width: 50 },
  { title: '每吨毛利(元/吨)', key: 'profitPerTon', width: 50 },
  // The table subtracts this field from the gross profit.
  { title: '运费(元)', key: 'transportCostOtherName', width: 100 },
  { title: '毛利合计(预估)', key: 'grossProfit', width: 50 },
  remark,
]

export const comparisonColumns: TableColumn[] = [
  wasteName,
  weight,
  processingCost,
  { title: '运输费用(元)', key: 'transportCost', width: 100 },
  { title: '综合成本(元)', key: 'totalCost', width: 50 },
]

export const detailColumns: TableColumn[] = [
  wasteName,
  weight,
  { title: '产废单位', key: 'cfCompanyName', width: 110 },
  { title: '转入日期', key: 'earliestTransferDate', width: 100 },
  { title: '废物代码', key: 'wasteCode', width: 110 },
  remark,
]

/** Lets the first row's cells span all rows. The others lose those fields, so no sum repeats them. */
function spanFirst(rows: readonly object[], keys: readonly string[]): object[] {
  const merging = keys.map((colKey) => ({ colKey, rowSpan: rows.length }))
  // Spread after the row's own fields, these undefined values override the repeated amounts.
  const covered = Object.fromEntries(keys.map((key) => [key, undefined]))
  // Only index 0 is falsy, so the first row alone gets `merging`. With three rows it spans 3, and
  // rows two and three lose the listed fields.
  return rows.map((row, at) => (at ? { ...row, ...covered } : { ...row, merging }))
}

/**
 * The amount shown is that of the first row, so a different cost on a later row would not appear.
 */
export const formRows = (form: OutApplyMain['applyForm']) =>
  spanFirst(
    (form ?? []).map((row) => ({ ...row, transportCostOtherName: row.transportCost })),
    ['transportCostOtherName'],
  )

/** One group for each processing company, in the order of its first row. */
export function companyGroups(form: OutApplyMain['tripartiteForm']) {
  const rows = form ?? []
  // Ids are compared as text, which puts 1 and `'1'` in the same group. The set keeps the order in
  // which they were first met.
  const ids = new Set(rows.map((row) => textOf(row.processingCompanyId)))
  return [...ids].map((id) => {
    const own = rows.filter((row) => textOf(row.processingCompanyId) === id)
    // Each id was taken from a row, so its group holds at least one.
    const name = own[0]!.processingCompanyName
    return { id, name, rows: spanFirst(own, ['transportCost', 'totalCost']) }
  })
}
