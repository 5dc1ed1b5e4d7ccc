import { callAssumed } from './assumedEndpoints'
import type { DataReply } from './request'

export interface DictEntry {
  dictLabel: string
  dictValue: string
  /** For approval states the key that decides colour and stamp. */
  remark?: string
  /** "GJ" marks a battery variety that is weighed only. */
  dictSign?: string
}

export const getDicts = (type: string) => callAssumed<DataReply<DictEntry[]>>('getDicts', { type })

export const listData = (params: Record<string, unknown>) =>
  callAssumed<DataReply<DictEntry[]>>('listData', params)
