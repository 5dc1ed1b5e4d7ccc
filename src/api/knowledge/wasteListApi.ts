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

export const getWasteList = <T = ListedWaste>(query?: Params) =>
  getRows<T>('/biz/waste/list', query)
