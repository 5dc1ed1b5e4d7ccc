import { getData, type Params } from '@/api/request'
import type { WasteCategory } from '@/api/warehouse/figureCodeLabelApi'
import type { Served } from '@/utils/serverData'

export { getWasteType, getWasteTypeCode } from '@/api/warehouse/figureCodeLabelApi'

/** The categories allowed in a registration of general waste. */
export const getAllListByComprehensive = () =>
  getData<Served<WasteCategory>[]>('/biz/wasteType/getAllListByComprehensive')

export const getTypeWasteInfo = (query: Params) => getData('/biz/wasteType/getWasteList', query)

/** A waste of the national list by its code. */
export const getCodeWasteInfo = (query: { code: string }) =>
  getData<{ id: string }>('/biz/waste/getInfo', query)
