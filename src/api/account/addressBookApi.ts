import { getData, getRows } from '@/api/request'
import type { Served } from '@/utils/serverData'

export type Company = Served<
  {
    companyId: string
    companyName: string
  },
  'companyId'
>

export type Department = Served<
  {
    deptId: string
    deptName: string
    userCount: number
  },
  'deptId'
>

export type Person = Served<
  {
    userId: string
    nickName: string
  },
  'userId'
>

export type PersonDetails = Person &
  Served<{
    /** The account, which is a phone number. */
    userName: string
    companyName: string
    roleName: string
    dept: { deptName: string }
  }>

export const getCompanyList = (params: { types: number[] }) =>
  getData<Company[]>('/system/company/getCompanyList', params)

export const getDeptList = (params: { companyId: string; deptName?: string }) =>
  getData<Department[]>('/system/dept/getDeptList', params)

export const getUserListByDept = (params: {
  companyId: string
  deptId: string
  nickName?: string
}) => getRows<Person>('/system/user/getUserListByDept', params)

export const getUserById = (id: string) =>
  getData<{ user?: PersonDetails | null }>(`/system/user/${encodeURIComponent(id)}`)
