import type { Served } from '@/utils/serverData'
import { type DataReply, getData, post, serverRequest, withQuery, writeByGet } from './request'

export interface LoginForm {
  tenantId: string
  code: string
  uuid: string
  username: string
  password: string
  phonenumber: string
  smsCode: string
  rememberMe: boolean
  clientId: string
  grantType: 'password' | 'sms'
}

/** The reply to a log-in; the last four fields come only with `sonModule` "FY". */
export type LoginResult = Served<LoginFields, 'access_token'>

interface LoginFields {
  access_token: string
  client_id: string
  sonModule?: string
  userRoleName?: string
  userId?: string
  userCDateUser?: string
  jsessionId?: string
}

export interface BankCard {
  userId: string
  nickName: string
  cardNum: string
  bankCard: string
  openBank: string
  phonenumber: string
}

interface UserFields extends BankCard {
  userName?: string
  avatar?: string
  city?: string
  carNum?: string
  roles?: { roleName: string; roleKey?: string }[]
  companyId?: string
  companyName?: string
  companyType?: string
  sonModules?: string[]
  email?: string
  sex?: string
  warehouseId?: string
  transCompanyName?: string
}

export type LoginUserInfo = Served<UserInfoFields>

interface UserInfoFields {
  user: UserFields
  /** Role keys; the first is the active role. */
  roles?: string[]
  permissions?: string[]
  isSpecial?: boolean
  roleSetList?: { roleKey: string; roleName: string }[]
  isHaveOil?: boolean
}

export interface ResetForm {
  phonenumber: string
  smsCode: string
  password: string
  clientId: string
  grantType: 'sms'
}

const withoutToken = { headers: { isToken: false } }

export function passwordLogin(form: LoginForm) {
  const { tenantId, username, password, rememberMe, uuid, code, clientId, grantType } = form
  return serverRequest<DataReply<LoginResult>>({
    url: '/auth/applogin',
    method: 'post',
    data: { tenantId, username, password, rememberMe, uuid, code, clientId, grantType },
    ...withoutToken,
  })
}

export const smslogin = (form: LoginForm) => post<LoginResult>('/auth/smslogin', form)

export const getPhoneCode = (phonenumber: string) =>
  writeByGet('/auth/sms/code', { phonenumber }, 'always')

export const getRegisterPhoneCode = (phonenumber: string) =>
  writeByGet('/auth/sms/registerCode', { phonenumber }, 'always')

export const register = (data: Record<string, unknown>) =>
  serverRequest({ url: '/auth/register', method: 'post', data, ...withoutToken })

export const resetPasswords = (form: ResetForm) => post('/auth/resetPasswords', form)

export const getInfo = (loginType?: string | number) =>
  getData<LoginUserInfo>(withQuery('/system/user/getInfo', { loginType }))

export const getWarnInfo = (userId: string) =>
  getData<Served<{ isBankCardUpload: string; bankCardInfo: BankCard }>>(
    '/biz/socialSourceRole/getWarnInfo',
    { userId },
  )

/** A 401 here means the session has already ended, so it shows no expiry dialog. */
export const logout = (notices: 'failures' | 'none' = 'failures') =>
  serverRequest({ url: '/auth/logout', method: 'post', notices })

export const policyRegulation = (id: string) =>
  getData<Served<{ details: string }>>(`/biz/policyRegulation/${encodeURIComponent(id)}`)

export const getCategory = (sectorType: string) =>
  getData<Served<{ type: string; typeName: string }, 'type'>[]>('/system/sector/getCategory', {
    sectorType,
  })

export const getCodeImg = () =>
  serverRequest({ url: '/captchaImage', timeout: 20000, ...withoutToken })

export { jointRegister } from '@/api/market/jointRecycleApi'
