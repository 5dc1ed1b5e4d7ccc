import type { UserProfile } from '@/api/userMenuApi'

export type ProfileFaults = { [K in keyof UserProfile]?: string }

/** Returns the first error message of each field. */
export function profileFaults({ nickName, phonenumber, email }: UserProfile): ProfileFaults {
  const faults: ProfileFaults = {}
  if (!nickName) faults.nickName = '用户昵称不能为空'
  if (!phonenumber) faults.phonenumber = '手机号码不能为空'
  else if (!/^1[3-9]\d{9}$/.test(phonenumber)) faults.phonenumber = '请输入正确的手机号码'
  if (!email) faults.email = '邮箱地址不能为空'
  else if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email)) faults.email = '请输入正确的邮箱地址'
  return faults
}
