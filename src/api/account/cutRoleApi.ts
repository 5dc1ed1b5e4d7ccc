import { getData, post, put } from '@/api/request'
import type { Served, ServedRow } from '@/utils/serverData'

export interface RoleEntry {
  roleKey: string
  roleName: string
}

/** The user's record among the transport staff. */
export interface DriverRecord {
  id: string
  personnelType?: string
  carId?: string | number
}

export interface CutCar {
  id: string | number
  carNum: string
  companyName?: string
}

export const postChangeRole = (role: Served<RoleEntry>) => post('/system/user/changeRole', role)

export const cutRole = (roleKey: string) => put('/system/role/cutRole', { roleKey })

export const cutCar = ({ id, carNum }: ServedRow<CutCar>) =>
  post('/biz/carDriver/cutCar', { id, carNum })

export const cutRoleGetCarList = (params: { personnelType?: string; accountType?: string }) =>
  getData<ServedRow<CutCar>[]>('/biz/carDriver/cutRoleGetCarList', params)

export const cutRoleGetDriver = () =>
  getData<Served<DriverRecord>>('/biz/driverInfo/cutRoleGetDriver')
