import { getData, getRows, post, type Params } from './request'

/** What a sign-in sends; the place is left out as far as it is not known. */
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
  /** Addresses of the photos, joined by commas. */
  picture: string
}

export interface AttendanceRecord extends SignIn {
  id: string
  createName: string
  createTime: string
}

export const attendanceRecordList = (params: Params) =>
  getRows<AttendanceRecord>('/biz/attendanceRecord/list', params)

export const attendanceRecordInfo = (id: string) =>
  getData<AttendanceRecord>(`/biz/attendanceRecord/${encodeURIComponent(id)}`)

export const attendanceRecordLisAdd = (record: SignIn) => post('/biz/attendanceRecord', record)
