import { callAssumed } from '@/api/assumedEndpoints'
import type { ListReply, Params } from '@/api/request'
import type { Served } from '@/utils/serverData'

/** To-dos, notices, announcements. */
export type MessageKind = 'DB' | 'TZ' | 'GG'

export interface WarnInfoFields {
  id: string
  bigType: string
  /** Decides the page that opens. */
  type: string
  businessId?: string
  title: string
  name: string
  details: string
  /** 0 unread, 1 read. */
  readStatus: number | string
  dealStatus: number | string
  dealTime: string
  createTime: string
}

export type WarnInfo = Served<WarnInfoFields, 'id'>

export type MessageCounts = Served<{
  DBCount: number
  TZCount: number
  GGCount: number
}>

export type WarnInfoReply = ListReply<WarnInfo> & MessageCounts

export const getWarnInfoList = (params: Params) =>
  callAssumed<WarnInfoReply>('getWarnInfoList', params)

export const setMsgRead = (ids: string[]) => callAssumed('setMsgRead', ids)

export const setMsgAllRead = () => callAssumed('setMsgAllRead')
