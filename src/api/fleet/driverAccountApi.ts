import { create, getData, getRows, type Params, post, put, remove } from '@/api/request'
import type { Id, Served } from '@/utils/serverData'
import type { CarDriver } from './carManageApi'
import type { StoredDriverInfo } from './driverInfoApi'

/** The log-in account of a member of the transport staff. */
export type SocialSourceRole = Served<
  {
    userId: Id
    driverId: Id
    userName: string
    nickName: string
    accountType: string
    carId: Id
    carNum: string
    companyName: string
    /** 1 the member's private vehicle, which cannot be changed; 0 a vehicle from the list. */
    carAffiliation: Id
    /** 0 enabled, 1 disabled. */
    status: Id
    personnelType: Id
    updateTime: string
    cardNum: string
    bankCard: string
    openBank: string
    /** The number reserved at the bank. */
    phonenumber: string
  },
  'userId'
>

export interface BankCardChange {
  userId: Id
  bankCard: string
  openBank: string
  phonenumber: string
  smsCode: string
}

const base = '/system/socialSourceRole'
const pathOf = (action: string, userId: Id) => `${base}/${action}/${encodeURIComponent(userId)}`

export const getSalesmanList = (params: Params) =>
  getRows<SocialSourceRole>(`${base}/salesmanList`, params)

export const getSocialSourceRoleInfo = (userId: Id) =>
  getData<SocialSourceRole>(`${base}/${encodeURIComponent(userId)}`)

export const socialSourceRoleAdd = (account: Partial<SocialSourceRole>) => create(base, account)

export const socialEdit = (account: Partial<SocialSourceRole>) => put(`${base}/socialEdit`, account)

export const delSocialSourceRole = (userId: Id) => remove(pathOf('socialDel', userId))

export const accountBlock = (userId: Id) => put(pathOf('accountBlock', userId))

export const accountStart = (userId: Id) => put(pathOf('accountStart', userId))

export const resetPasswords = (body: { userId: Id }) => post(`${base}/resetPasswords`, body)

/** The new card takes effect once the driver has confirmed it. */
export const bankCardEdit = (change: BankCardChange) =>
  post('/biz/socialSourceRole/bankCardEdit', change)

/** The staff members who may get an account of the type `role`. */
export const getDriverList = (params: { role: string }) =>
  getData<StoredDriverInfo[]>('/biz/driverInfo/getDriverList', params)

export const getPrivateDriver = (phoneId: string) =>
  getData<Partial<CarDriver> | null>('/biz/driverInfo/getPrivateDriver', { phoneId })

export const getSocietyCarList = (params: { personnelType: string; accountType: string }) =>
  getData<CarDriver[]>('/biz/carDriver/societyCarList', params)
