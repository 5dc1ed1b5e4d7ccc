/*
 * Reads notices: a paged list of summaries, and one notice with its rich text. The id is encoded
 * because it becomes a path segment.
 */
import { getData, getRows } from './request'

export interface Notice {
  noticeId: string
  noticeTitle: string
  createTime: string
  fileUrl?: string
}

export interface NoticeDetails extends Notice {
  /** Rich text. */
  noticeContent: string
}

export const getNoticeList = ({ pageNum, pageSize }: { pageNum: number; pageSize: number }) =>
  getRows<Notice>('/biz/noticeOperate/list', { pageNum, pageSize })

export const getNoticeDetails = ({ id }: { id: string | number }) =>
  getData<NoticeDetails>(`/system/notice/${encodeURIComponent(id)}`)
