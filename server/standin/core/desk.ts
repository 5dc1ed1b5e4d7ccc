import type { FastifyInstance } from 'fastify'
import { accountOf, accounts, demoPassword, roleNames } from '../records/accounts'
import { send } from './api'
import { refuse, resetWorld, type Values } from './engine'
import { addFault, clearFaults, type Fault, faults } from './faults'
import { bridgeWeights } from './legacyServers'
import { servePhone } from './phone'
import { expireSessions, openSession, smsInbox } from './session'

interface Code {
  name: string
  code: string
}

/** Defines the test bench's HTTP calls: `desk.post('confirmOrder', ({ id }) => …)`. */
export interface Desk {
  get: (path: string, work: (query: Values) => unknown) => void
  post: (path: string, work: (body: Values) => unknown) => void
  /** Registers codes that the desk can feed to the scanner. */
  codes: (kind: string, list: () => Code[]) => void
}

export function serveDesk(app: FastifyInstance): Desk {
  const codes = new Map<string, () => Code[]>()
  const desk: Desk = {
    codes: (kind, list) => void codes.set(kind, list),
    get: (path, work) =>
      void app.get(`/desk/${path}`, (request, reply) =>
        send(reply, () => work((request.query ?? {}) as Values)),
      ),
    post: (path, work) =>
      void app.post(`/desk/${path}`, (request, reply) =>
        send(reply, () => work((request.body ?? {}) as Values)),
      ),
  }

  servePhone(app)

  desk.post('reset', () => resetWorld())
  // The zone in which the stand-in counts days, for scripts that open a browser.
  desk.get('timezone', () => Intl.DateTimeFormat().resolvedOptions().timeZone)
  desk.get('accounts', () =>
    accounts.rows.map(({ userName, nickName, roles, company, carNum }) => ({
      userName,
      nickName,
      carNum,
      roles,
      roleName: roles.map((role) => roleNames[role] ?? role).join('、'),
      companyName: company.companyName,
      password: demoPassword(),
    })),
  )
  desk.get('sms', () => smsInbox())
  // A ready session, for journeys that are not about logging in.
  desk.post('session', ({ userName }) =>
    openSession(accountOf(String(userName)) ?? refuse('没有这个账号')),
  )
  desk.post('expire', ({ userName }) => expireSessions(userName as string | undefined))

  desk.get('faults', () => faults)
  desk.post('faults', (body) => addFault({ path: '', kind: '500', ...body } as Fault))
  desk.post('faults/clear', () => void clearFaults())

  desk.get('codes', () => [...codes].map(([kind, list]) => ({ kind, list: list() })))

  desk.get('bridge', () =>
    [...bridgeWeights].map(([carNum, weight]) => ({ carNum, weight })).reverse(),
  )
  desk.post('bridge', ({ carNum, weight }) => {
    bridgeWeights.delete(String(carNum))
    if (Number(weight)) bridgeWeights.set(String(carNum), Number(weight))
  })
  return desk
}
