import type { Served } from '@/utils/serverData'
import { callAssumed } from './assumedEndpoints'
import type { ServedLabel } from './figureCodeLabelApi'
import type { DataReply, ListReply, Params } from './request'

export interface LabelContact {
  contacts: string
  contactPhone: string
}

/** Labels of one type, page by page. */
export const getFigureCodeLabel = (query: Params) =>
  callAssumed<ListReply<ServedLabel>>('getFigureCodeLabel', query)

/** The contacts of the unit with this licence number. */
export const getContactsList = (query: { license: string }) =>
  callAssumed<DataReply<Served<LabelContact>[]>>('getContactsList', query)
