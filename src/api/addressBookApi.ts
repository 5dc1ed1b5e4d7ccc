import { getData, getRows } from './request'

export interface Company {
  companyId: string
  companyName: string
}

export interface Department {
  deptId: string
  deptName: string
  userCount: number
}

export interface Person {
  userId: string
  nickName: string
}

export interface PersonDetails extends Person {
  /** The account, which is a phone number. */
  userName?: string
  companyName?: string
  roleName?: string
  dept?: { deptName: string }
}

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
  getData<{ user?: PersonDetails }>(`/system/user/${encodeURIComponent(id)}`)
