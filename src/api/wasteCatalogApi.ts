import type { Served } from '@/utils/serverData'
import type { WasteCategory } from './figureCodeLabelApi'
import { getData, type Params } from './request'

export { getWasteType, getWasteTypeCode } from './figureCodeLabelApi'

/** The categories allowed in a registration of general waste. */
export const getAllListByComprehensive = () =>
  getData<Served<WasteCategory>[]>('/biz/wasteType/getAllListByComprehensive')

export const getTypeWasteInfo = (query: Params) => getData('/biz/wasteType/getWasteList', query)

/** A waste of the national list by its code. */
export const getCodeWasteInfo = (query: { code: string }) =>
  getData<{ id: string }>('/biz/waste/getInfo', query)
