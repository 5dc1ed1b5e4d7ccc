import type { FigureCodeLabel } from './figureCodeLabelApi'
import { getData, getRows, type Params } from './request'

export interface LabelContact {
  contacts: string
  contactPhone: string
}

/** Labels of one type, page by page. */
export const getFigureCodeLabel = (query: Params) =>
  getRows<FigureCodeLabel>('/biz/figureCodeLabel/list', query)

/** The contacts of the unit with this licence number. */
export const getContactsList = (query: { license: string }) =>
  getData<LabelContact[]>('/biz/figureCodeLabel/getContactsList', query)
