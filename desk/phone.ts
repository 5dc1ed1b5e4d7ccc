import { ref } from 'vue'
import type { LoginResult, LoginUserInfo } from '@/api/authApi'
import { getStored } from '@/runtime/storage'
import { appStore } from '@/store/user'
import { post } from './calls'

/** The start page of the desk's phone, and a counter that restarts it. */
export const start = ref({ count: 0, address: '/', isOn: true })

export function startPhone(address = '/'): void {
  start.value = { count: start.value.count + 1, address, isOn: true }
}

const who = () => getStored<LoginUserInfo>('loginUserInfo')?.user?.userName ?? ''

/** The account logged in on the phone, which shares the desk's browser storage. */
export const holder = ref(who())
window.addEventListener('storage', () => (holder.value = who()))

/** The phone is off meanwhile, because opening a log-in page ends the current session. */
export async function logInAs(userName: string): Promise<void> {
  start.value.isOn = false
  appStore.openSession(await post<LoginResult>('session', { userName }), userName)
  await Promise.all([appStore.GetInfo(), appStore.GetUseRole()])
  holder.value = userName
}

/** Resets the server's data and clears the phone's storage. */
export async function startOver(): Promise<void> {
  await post('reset')
  localStorage.clear()
  indexedDB.deleteDatabase('credentials')
  holder.value = ''
  startPhone()
}
