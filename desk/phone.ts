import { ref } from 'vue'
import type { LoginResult, LoginUserInfo } from '@/api/authApi'
import { getStored } from '@/runtime/storage'
import { appStore } from '@/store/user'
import { post } from './calls'

/** The page at which the phone beside the desk starts, and how often it was started. */
export const start = ref({ count: 0, address: '/', isOn: true })

export function startPhone(address = '/'): void {
  start.value = { count: start.value.count + 1, address, isOn: true }
}

const who = () => getStored<LoginUserInfo>('loginUserInfo')?.user?.userName ?? ''

/** The account that is logged in on the phone; both live in one browser storage. */
export const holder = ref(who())
window.addEventListener('storage', () => (holder.value = who()))

/** The phone is off meanwhile: a log-in page that opens ends the session that it finds. */
export async function logInAs(userName: string): Promise<void> {
  start.value.isOn = false
  appStore.openSession(await post<LoginResult>('session', { userName }), userName)
  await Promise.all([appStore.GetInfo(), appStore.GetUseRole()])
  holder.value = userName
}

/** A new world on the server and an empty phone. */
export async function startOver(): Promise<void> {
  await post('reset')
  localStorage.clear()
  indexedDB.deleteDatabase('credentials')
  holder.value = ''
  startPhone()
}
