import { appConfig } from '@/appConfig'
import { type DialogOptions, hideLoading, showDialog } from '@/runtime/notices'
import { dropOilSession, getToken, isSessionReplaced, oilSession } from '@/store/authStorage'
import { markReported } from './failures'

/** Returns true, and tells the user, when another tab has replaced the session of this tab. */
export function reportReplaced(): boolean {
  if (!isSessionReplaced()) return false
  hideLoading()
  void reportExpiry()
  return true
}

function checkSession(): void {
  if (reportReplaced()) throw markReported(new Error('登录账号或身份已切换'))
}

/** Throws when the session of this tab was replaced. */
export function sessionHeaders(): Record<string, string> {
  checkSession()
  const token = getToken()
  return token ? { Authorization: `Bearer ${token}`, clientid: appConfig.appClientId } : {}
}

/** Serialises a record as a `Cookie` header. */
export const setCookies = (record: Record<string, string>): string =>
  Object.entries(record)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value ?? '')}`)
    .join('; ')

export const oilCookie = (): string => setCookies(oilSession() ?? {})

/** Throws when the session of this tab was replaced. */
export function oilHeaders(): { Cookie: string } {
  checkSession()
  return { Cookie: oilCookie() }
}

/**
 * Handles a 401 from the oil server. The lapsed session is dropped, because an SMS log-in would not
 * replace it. Returns false when logging in again cannot help: no session, or an earlier one.
 */
export function endOilSession(sentCookie: string | undefined): boolean {
  if (!sentCookie || sentCookie !== oilCookie()) return false
  dropOilSession()
  return true
}

/** Clears an expired session and opens the log-in page; set by the user store. */
let endSession = () => {}

export function setSessionEnd(end: () => void): void {
  endSession = end
}

let isExpiryOpen = false

function expiryDialog(isReplaced: boolean, mayStay: boolean): DialogOptions {
  if (isReplaced) {
    const text = '您已在其他窗口登录别的账号或切换身份，本页未提交的内容将不保留。'
    return { text, showCancel: false }
  }
  return mayStay
    ? { text: '登录状态已过期，您可以继续留在该页面，或者重新登录?' }
    : { text: '您的登录状态已过期，请重新登录！', showCancel: false }
}

/** Shows one expiry dialog for any number of refused requests. Uploads may offer to stay. */
export async function reportExpiry(mayStay = false): Promise<void> {
  if (isExpiryOpen) return
  isExpiryOpen = true
  const token = getToken()
  const wasReplaced = isSessionReplaced()
  const { confirm } = await showDialog(expiryDialog(wasReplaced, mayStay))
  isExpiryOpen = false
  // Meanwhile the user may have returned to this session in the other tab.
  const isOver = isSessionReplaced() || (!wasReplaced && token === getToken())
  if (confirm && isOver) endSession()
}
