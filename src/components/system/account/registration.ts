import { appConfig } from '@/appConfig'
import { isMobile, isPhoneNumber } from '@/utils/phoneNumbers'
import { isMissing } from '@/utils/serverData'
import { isStrongPassword, passwordRuleText } from './password'

/** The blank form for both kinds of applicant; a person sends only part of it. */
export const newAccountRegistration = (portType?: string) => ({
  clientId: appConfig.appClientId,
  grantType: 'sms',
  userType: 'app_user',
  companyName: '',
  licenseNumber: '',
  industryCode: '',
  industryCodeTwo: '',
  legalName: '',
  legalTel: '',
  phonenumber: '',
  smsCode: '',
  cardNum: '',
  password: '',
  cardPhoto: '',
  cardPhotoAgainst: '',
  businessPhoto: '',
  gatePhoto: '',
  /** 0 a company, 1 a person. */
  registerType: 0 as 0 | 1,
  portType: portType || 'GF',
})

export type Registration = ReturnType<typeof newAccountRegistration>

export interface Applicant {
  nickName: string
  /** 0 "先生", 1 "女士". */
  sex: 0 | 1
}

export function recordToSend(form: Registration, applicant: Applicant): Record<string, unknown> {
  if (form.registerType === 0) return { ...form }
  const { clientId, grantType, userType, phonenumber, smsCode, password, registerType, portType } =
    form
  return {
    clientId,
    grantType,
    userType,
    phonenumber,
    smsCode,
    password,
    registerType,
    portType,
    ...applicant,
  }
}

export const identityCard =
  /^[1-9]\d{5}(18|19|20|21|22)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

/** Returns the first error message of an application. */
export function validateRegistration(
  form: Registration,
  applicant: Applicant,
  passwordAgain: string,
): string | undefined {
  const isCompany = form.registerType === 0
  // The client id is a setting, not something the applicant fills in.
  const asked = { ...recordToSend(form, applicant), clientId: 'set' }
  if (Object.values(asked).some(isMissing)) return '必填项不能为空！'
  if (isCompany && !isPhoneNumber(form.legalTel)) {
    return '请输入正确的法人电话！'
  }
  if (!isMobile(form.phonenumber)) return '请输入正确的用户手机号！'
  if (!isStrongPassword(form.password)) return passwordRuleText
  if (form.password !== passwordAgain) return '两次输入密码不一致！'
  if (isCompany && !identityCard.test(form.cardNum)) return '请输入正确的用户身份证号！'
  return undefined
}
