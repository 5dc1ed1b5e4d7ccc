import type { LoginUserInfo } from '@/api/authApi'
import { getStored, removeStored, setStored } from '@/runtime/storage'

/**
 * The session of this tab's pages. Tabs share the storage, where another tab may put a different
 * session at any time, so requests take theirs from here.
 */
interface TabSession {
  /** An empty token counts as none. */
  token: string
  /** The user with the role, company, warehouse and vehicle they act for; "" until known. */
  holder: string
  oilCookies: Record<string, string> | undefined
}

function holderOf({ user, roles }: LoginUserInfo): string {
  if (!user) return ''
  const { userId, companyId, warehouseId, carNum } = user
  return JSON.stringify([userId, roles?.[0], companyId, warehouseId, carNum])
}

const storedSession = (): TabSession => ({
  token: getStored<string>('App-Token') || '',
  holder: holderOf(getStored<LoginUserInfo>('loginUserInfo') ?? ({} as LoginUserInfo)),
  oilCookies: getStored('userCookies'),
})

let own = storedSession()

/**
 * Compares the stored session with this tab's, which takes over what the same holder renewed.
 * "other" is a log-in of another tab whose user is not known yet, or while this one has none.
 */
function compare(): 'own' | 'other' | 'replaced' {
  const stored = storedSession()
  const isSameToken = stored.token === own.token
  if (stored.token && !isSameToken && !(own.token && stored.holder)) return 'other'
  const isFirstHolder = isSameToken && !own.holder
  if (own.token && stored.holder && stored.holder !== own.holder && !isFirstHolder) {
    return 'replaced'
  }
  own = {
    token: stored.token || own.token,
    holder: stored.holder || own.holder,
    oilCookies: stored.oilCookies,
  }
  return 'own'
}

/**
 * Returns true when another tab has logged in as somebody else or switched the role, company,
 * warehouse or vehicle. This tab's pages may then send nothing more.
 */
export const isSessionReplaced = (): boolean => compare() === 'replaced'

/** Returns false when what this tab stores for its user would reach another one. */
export const ownsStorage = (): boolean => compare() === 'own'

/** Takes over the stored session, for newly opened pages. */
export function adoptSession(): void {
  own = storedSession()
}

export function getToken(): string {
  compare()
  return own.token
}

/** Starts a session. */
export function setToken(token: string): void {
  setStored('App-Token', token)
  adoptSession()
}

/** Ends this tab's session, but not one that another tab has begun since. */
export function removeToken(): void {
  if (ownsStorage()) removeStored('App-Token')
  own.token = ''
}

export function setUserInfo(info: LoginUserInfo): void {
  setStored('loginUserInfo', info)
  adoptSession()
}

export function oilSession(): Record<string, string> | undefined {
  compare()
  return own.oilCookies
}

export function dropOilSession(): void {
  if (ownsStorage()) {
    removeStored('userCookies')
    removeStored('userCookiesOwner')
  }
  own.oilCookies = undefined
}

export const getClientId = () => getStored<string>('clientId') ?? ''
export const setClientId = (clientId: string) => setStored('clientId', clientId)
