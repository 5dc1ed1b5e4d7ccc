/*
 * Reads the message list and marks messages as read, one by one or all at once. Calls go through
 * `callAssumed`, which takes an endpoint name instead of a path.
 */
import { callAssumed } from './assumedEndpoints'
import type { ListReply, Params } from './request'

/** To-dos, notices, announcements. */
export type MessageKind = 'DB' | 'TZ' | 'GG'

export interface WarnInfo {
  id: string
  bigType: string
  /** Decides the page that opens. */
  type: string
  businessId?: string
  title: string
  name: string
  details: string
  readStatus: '0' | '1'
  dealStatus: number | string
  dealTime: string
  createTime: string
}

export interface MessageCounts {
  DBCount: number
  TZCount: number
  GGCount: number
}

/**
 * The counters come beside the rows and are optional, so a caller must cope with a reply without
 * them.
 */
export type WarnInfoReply = ListReply<WarnInfo> & Partial<MessageCounts>

export const getWarnInfoList = (params: Params) =>
  callAssumed<WarnInfoReply>('getWarnInfoList', params)

export const setMsgRead = (ids: string[]) => callAssumed('setMsgRead', ids)

export const setMsgAllRead = () => callAssumed('setMsgAllRead')
