import { create, getData, getRows, type Params } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'

/** The body of a sign-in. Unknown parts of the place are left out. */
export interface SignIn {
  companyName: string
  remark: string
  longitude?: number
  latitude?: number
  province?: string
  city?: string
  district?: string
  /** Street, number and name of the place. */
  address?: string
  /** Photo URLs, joined by commas. */
  picture: string
}

export type AttendanceRecord = Served<
  SignIn & { id: Id; createName: string; createTime: string },
  'id'
>

export const attendanceRecordList = (params: Params) =>
  getRows<AttendanceRecord>('/biz/attendanceRecord/list', params)

export const attendanceRecordInfo = (id: string) =>
  getData<AttendanceRecord>(`/biz/attendanceRecord/${encodeURIComponent(id)}`)

export const attendanceRecordLisAdd = (record: SignIn) => create('/biz/attendanceRecord', record)
