import { getData, post, put } from './request'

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

export const postChangeRole = (role: RoleEntry) => post('/system/user/changeRole', role)

export const cutRole = (roleKey: string) => put('/system/role/cutRole', { roleKey })

export const cutCar = ({ id, carNum }: CutCar) => post('/biz/carDriver/cutCar', { id, carNum })

export const cutRoleGetCarList = (params: { personnelType?: string; accountType?: string }) =>
  getData<CutCar[]>('/biz/carDriver/cutRoleGetCarList', params)

export const cutRoleGetDriver = () => getData<DriverRecord>('/biz/driverInfo/cutRoleGetDriver')
