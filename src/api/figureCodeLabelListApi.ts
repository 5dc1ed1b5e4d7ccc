import { callAssumed } from './assumedEndpoints'
import type { FigureCodeLabel } from './figureCodeLabelApi'
import type { DataReply, ListReply, Params } from './request'

export interface LabelContact {
  contacts: string
  contactPhone: string
}

/** Labels of one type, page by page. */
export const getFigureCodeLabel = (query: Params) =>
  callAssumed<ListReply<FigureCodeLabel>>('getFigureCodeLabel', query)

/** The contacts of the unit with this licence number. */
export const getContactsList = (query: { license: string }) =>
  callAssumed<DataReply<LabelContact[]>>('getContactsList', query)
