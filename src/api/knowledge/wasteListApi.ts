import { getRows, type Params } from '@/api/request'

/** An entry of the waste catalogue. */
export interface ListedWaste {
  id: string
  typeName: string
  name: string
  aliasName: string
  code: string
  features: string
  /** The source industry. */
  source: string
}

/** Gets the waste catalogue. The server may send an entry's `code` as `wasteCode`. */
export async function getWasteList<T = ListedWaste>(query?: Params) {
  type Row = T & { code?: string | null; wasteCode?: string | null }
  const reply = await getRows<Row>('/biz/waste/list', query)
  return { ...reply, rows: reply.rows?.map((row) => ({ ...row, code: row.code || row.wasteCode })) }
}
