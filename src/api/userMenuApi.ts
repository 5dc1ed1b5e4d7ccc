import { assumedPath, callAssumed } from './assumedEndpoints'
import { getData, post, withQuery, type DataReply } from './request'
import { serverUpload } from './upload'

export interface RoleMenuItem {
  menuName: string
  menuKey?: string
  icon?: string
  iconAfter?: string
  /** The address that the entry opens. */
  component?: string
  /** "M" a group, "C" a page. */
  menuType?: string
  children?: RoleMenuItem[]
}

export interface CompanyPermit {
  companyId: string
  companyName: string
}

export interface WarehousePermit {
  warehouseId: string
  warehouseName: string
}

export interface UserProfile {
  userId?: string
  nickName: string
  phonenumber: string
  email: string
  sex: string
}

export const getUserMenuList = (loginType?: string | number) =>
  getData<RoleMenuItem[]>(withQuery('/system/menuApp/getRouters', { loginType }))

export const getCompanyPermit = () =>
  getData<CompanyPermit[]>('/system/companyPermit/getCompanyPermit')

export const changeCompany = (company: CompanyPermit) =>
  post('/system/company/changeCompany', company)

export const getWarehousePermit = () =>
  getData<WarehousePermit[]>('/system/warehousePermit/getWarehousePermit')

export const changeWarehouse = (warehouse: WarehousePermit) =>
  post('/system/warehousePermit/changeWarehouse', warehouse)

export const bankCardDriverVerify = (userId: string) =>
  getData('/biz/socialSourceRole/bankCardDriverVerify', { userId })

export const getUserProfile = () => callAssumed<DataReply<UserProfile>>('getUserProfile')

export const updateUserProfile = (profile: UserProfile) => callAssumed('updateUserProfile', profile)

export const uploadAvatar = (file: File) =>
  serverUpload<{ imgUrl: string }>({ url: assumedPath('uploadAvatar'), name: 'avatarfile', file })
