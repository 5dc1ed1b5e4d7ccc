import { randomUUID } from 'node:crypto'
import { type Account, accountOf, accounts } from '../records/accounts'
import { onReset, refuse, when } from './engine'

interface Session {
  accountId: string
  isExpired: boolean
}

interface Sms {
  phone: string
  code: string
  time: string
  isUsed: boolean
}

let sessions = new Map<string, Session>()
/** The oil server's sessions outlast a log-out from the main server. */
let oilSessions = new Map<string, Session>()
let inbox: Sms[] = []

onReset(() => {
  sessions = new Map()
  oilSessions = new Map()
  inbox = []
})

export const smsInbox = () => inbox

export function openMainSession(account: Account) {
  if (account.status !== '0') refuse('账号已停用，请联系管理员')
  const token = `${account.id}.${randomUUID()}`
  sessions.set(token, { accountId: account.id, isExpired: false })
  return { access_token: token, client_id: 'e5cd7e4891bf95d1d19206ce24a7b32e' }
}

function openOilSession(account: Account) {
  const jsessionId = randomUUID().replaceAll('-', '').toUpperCase()
  oilSessions.set(jsessionId, { accountId: account.id, isExpired: false })
  return {
    sonModule: 'FY',
    userRoleName: '收油员',
    userId: account.id,
    userCDateUser: '1',
    jsessionId,
  }
}

/** The sessions of a password log-in. The oil server needs the password, so SMS gives none there. */
export const openSession = (account: Account) => ({
  ...openMainSession(account),
  ...(account.sonModules.includes('FY') && openOilSession(account)),
})

const isDev = process.argv.includes('--dev')

export function accountOfToken(token: string): Account | undefined {
  const session = sessions.get(token)
  // In development, sessions survive a restart of the stand-in.
  if (!session && isDev) return accounts.find(token.split('.')[0])
  return session && !session.isExpired ? accounts.find(session.accountId) : undefined
}

export function oilSessionOf(id: string): { user: Account; isExpired: boolean } | undefined {
  const session = oilSessions.get(id)
  const user = session && accounts.find(session.accountId)
  return user && { user, isExpired: session.isExpired }
}

export const closeSession = (token: string) => sessions.delete(token)

/** Expires all sessions of one account, or of every account. */
export function expireSessions(userName?: string): void {
  const account = userName ? accountOf(userName) : undefined
  for (const session of [...sessions.values(), ...oilSessions.values()]) {
    if (!userName || session.accountId === account?.id) session.isExpired = true
  }
}

export function logIn(userName: unknown, password: unknown) {
  const account = accountOf(String(userName))
  if (!account || account.password !== password) return refuse('用户名或密码错误')
  return openSession(account)
}

export function sendSms(phone: string): void {
  if (!/^1\d{10}$/.test(phone)) refuse('手机号格式错误')
  const code = String(100000 + Math.floor(Math.random() * 900000))
  inbox.unshift({ phone, code, time: when(), isUsed: false })
}

/** Each code can be used only once. */
export function checkSms(phone: unknown, code: unknown): void {
  const sms = inbox.find((one) => one.phone === phone)
  if (!sms || sms.isUsed || sms.code !== String(code)) return refuse('验证码错误或已失效')
  sms.isUsed = true
}
