import { getData } from './request'

export interface DictEntry {
  dictLabel: string
  dictValue: string
  /** For approval states the key that decides colour and stamp. */
  remark?: string
  /** "GJ" marks a battery variety that is weighed only. */
  dictSign?: string
}

export const getDicts = (type: string) =>
  getData<DictEntry[]>(`/system/dict/data/type/${encodeURIComponent(type)}`)

export const listData = (params: Record<string, unknown>) =>
  getData<DictEntry[]>('/system/dict/data/list', params)
