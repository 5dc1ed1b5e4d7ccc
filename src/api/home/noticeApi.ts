import { getData, getRows } from '@/api/request'
import type { Served } from '@/utils/serverData'

export type Notice = Served<
  {
    noticeId: string
    noticeTitle: string
    createTime: string
    fileUrl?: string
  },
  'noticeId'
>

export type NoticeDetails = Notice & {
  /** Rich text. */
  noticeContent?: string | null
}

export const getNoticeList = ({ pageNum, pageSize }: { pageNum: number; pageSize: number }) =>
  getRows<Notice>('/biz/noticeOperate/list', { pageNum, pageSize })

export const getNoticeDetails = ({ id }: { id: string | number }) =>
  getData<NoticeDetails>(`/system/notice/${encodeURIComponent(id)}`)
