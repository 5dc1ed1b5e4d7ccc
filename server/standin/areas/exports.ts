/*
 * Exports the stored orders as a spreadsheet for collector staff, with one row per order line.
 */
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import { spreadsheet } from '../core/spreadsheet'
import { isCollectorStaff } from '../records/accounts'
import { orders } from '../records/orders'

/** Report exports. */
export default function exportArea(api: Api): void {
  restricted(api, isCollectorStaff).get('/biz/storageStock/exportBusinessReport', () => {
    // Each line repeats its order's number and time; an order without lines adds no row.
    const lines = orders.rows.flatMap(({ generationCode, createTime, lines }) =>
      lines.map((line) => ({ ...line, generationCode, createTime })),
    )
    return spreadsheet(lines, {
      generationCode: '联单编号',
      createTime: '收集时间',
      wasteName: '危废名称',
      weight: '重量（吨）',
      totalMoney: '金额（元）',
    })
  })
}
