import { create, getData, type ListReply, post, put, serverRequest } from '@/api/request'
import type { Id, ServedRow } from '@/utils/serverData'

export interface FeedbackForm {
  /** Entries of the dictionaries `feedback_center_type` and `feedback_center_order`. */
  type: string
  message: string
  speed: string
  /** URLs joined by commas. */
  image: string
  remark: string
}

export interface FeedbackCenter extends Omit<FeedbackForm, 'type' | 'speed'> {
  id: string
  type: string | number
  speed: string | number
  /** 0 raised and open, 1 handled. */
  status: 0 | 1
  userName: string
  contact?: string
  contactPhone?: string
  handlerUserName?: string
  handlerMessage?: string
  createTime: string
}

export interface FeedbackQuery {
  /** "0" the user's own feedback, "1" feedback to handle. */
  listType: '0' | '1'
  pageNum: number
  pageSize: number
  status: '' | 0 | 1
  type: string
  speed: string
  userName?: string
}

export type ServedFeedback = ServedRow<FeedbackCenter>

const feedback = '/system/app/feedbackCenter'

export const getFeedbackCenterList = (data: FeedbackQuery) =>
  serverRequest<ListReply<ServedFeedback>>({
    url: `${feedback}/page`,
    method: 'post',
    kind: 'read',
    data,
  })

export const getFeedbackCenterDetails = (id: string) =>
  getData<ServedFeedback>(`${feedback}/${encodeURIComponent(id)}`)

export const addFeedbackCenter = (record: FeedbackForm) => create(feedback, record)

export const putFeedbackCenter = (record: FeedbackForm & { id: string }) => put(feedback, record)

export const addfeedbackCenterHandle = (result: {
  id: Id
  handlerMessage: string
  handleType: 1
}) => post(`${feedback}/handle`, result)
