import { callAssumed } from '@/api/assumedEndpoints'
import type { DataReply, ListReply, Params } from '@/api/request'
import type { Served } from '@/utils/serverData'
import type { ServedLabel } from './figureCodeLabelApi'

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
