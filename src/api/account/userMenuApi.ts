import { assumedPath, callAssumed } from '@/api/assumedEndpoints'
import { type DataReply, getData, post, withQuery, writeByGet } from '@/api/request'
import { serverUpload } from '@/api/upload'
import type { Id, Served } from '@/utils/serverData'

interface MenuFields {
  menuName: string
  menuKey?: string
  icon?: string
  iconAfter?: string
  /** The address that the entry opens. */
  component?: string
  /** "M" a group, "C" a page. */
  menuType?: string
}

export type RoleMenuItem = Served<MenuFields> & { children?: RoleMenuItem[] | null }

export type CompanyPermit = Served<{ companyId: Id; companyName: string }>

export type WarehousePermit = Served<{ warehouseId: Id; warehouseName: string }>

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

export const changeCompany = ({ companyId, companyName }: CompanyPermit) =>
  post('/system/company/changeCompany', { companyId, companyName })

export const getWarehousePermit = () =>
  getData<WarehousePermit[]>('/system/warehousePermit/getWarehousePermit')

export const changeWarehouse = ({ warehouseId, warehouseName }: WarehousePermit) =>
  post('/system/warehousePermit/changeWarehouse', { warehouseId, warehouseName })

export const bankCardDriverVerify = (userId: string) =>
  writeByGet('/biz/socialSourceRole/bankCardDriverVerify', { userId })

export const getUserProfile = () => callAssumed<DataReply<Served<UserProfile>>>('getUserProfile')

export const updateUserProfile = (profile: UserProfile) => callAssumed('updateUserProfile', profile)

export const uploadAvatar = (file: File) =>
  serverUpload<Served<{ imgUrl: string }>>({
    url: assumedPath('uploadAvatar'),
    name: 'avatarfile',
    file,
  })
