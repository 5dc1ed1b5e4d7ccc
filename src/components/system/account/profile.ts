import type { UserProfile } from '@/api/account/userMenuApi'

export type ProfileErrors = { [K in keyof UserProfile]?: string }

/** Returns the first error message of each field. */
export function validateProfile({ nickName, phonenumber, email }: UserProfile): ProfileErrors {
  const errors: ProfileErrors = {}
  if (!nickName) errors.nickName = '用户昵称不能为空'
  if (!phonenumber) errors.phonenumber = '手机号码不能为空'
  else if (!/^1[3-9]\d{9}$/.test(phonenumber)) errors.phonenumber = '请输入正确的手机号码'
  if (!email) errors.email = '邮箱地址不能为空'
  else if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) errors.email = '请输入正确的邮箱地址'
  return errors
}
