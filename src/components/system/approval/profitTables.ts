/*
 * Describes the three tables of a profit statement as data: a title, the field that holds the
 * rows, and the columns. The two larger tables put their own columns between the shared `material`
 * and `margins` sets. The order in which keys are written is the order of the columns, so moving a
 * spread moves its columns too.
 */
import type { TableColumn } from '@/components/common/table/table'

/** Columns from their titles by key; the first one is pinned. */
const columns = (titles: Record<string, string>): TableColumn[] =>
  Object.entries(titles).map(([key, title], at) => ({ key, title, fixed: at === 0 }))

/**
 * Spread first in both tables that use it, so `materialName` becomes their pinned column.
 */
const material = {
  materialName: '物资名称及规格型号',
  code: '代码',
  totalWeight: '总重量(吨)',
  disposal: '处置去向',
  disposalUnitPrice: '处置单价(元/吨)',
}

const margins = {
  otherTaxes: '其他税费(元)',
  techServiceFee: '技术服务费(元)',
  profit: '利润(元)',
  profitPerTon: '每吨的利润(元)',
  grossMargin: '毛利率',
  serviceFeeProfitRatio: '服务费占利润比例',
  serviceFeeContractRatio: '服务费占合同金额比例',
}

/**
 * The same key can carry another title in another table, as `transportLaborCost` does, so titles
 * belong to the table and not to the key. `as const` keeps each `field` a literal type instead of
 * a plain string.
 */
export const profitTables = [
  {
    title: '利润测算表',
    field: 'profitDetails',
    columns: columns({
      ...material,
      disposalTotalCost: '处置总费用(元)',
      transportLaborCost: '运输人工成本(元)',
      quotation: '报价(元/吨)',
      totalIncome: '总收入(元)',
      ...margins,
    }),
  },
  {
    title: '回收部分：',
    field: 'recoveries',
    columns: columns({
      ...material,
      disposalTotalIncome: '处置总收入(元)',
      transportLaborCost: '总成本(元)',
      quotation: '报价(元/吨)',
      totalRecoveryCost: '总回收成本(元)',
      ...margins,
    }),
  },
  {
    title: '成本细则：',
    field: 'costDetails',
    columns: columns({
      disposalFreight: '处置运费',
      returnFreight: '拉回运费',
      totalFreightCost: '总运费成本',
      laborCostPerTruck: '人工费',
      totalCost: '总成本(元)',
    }),
  },
] as const
