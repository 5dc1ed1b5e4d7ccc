import type { MessageKind } from '../../../src/api/home/warnInfoApi'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, page } from '../core/engine'
import { type Account, accounts } from '../records/accounts'
import { messages, notify } from '../records/messages'

export default function messageArea(api: Api, desk: Desk): void {
  const of = (user: Account) => messages.rows.filter((row) => row.userId === user.id)

  api.get('/biz/warnInfo/list', ({ query, user }) => {
    const own = of(user)
    const unread = (kind: MessageKind) =>
      own.filter((row) => row.bigType === kind && row.readStatus === '0').length
    return page(filter(own, query, { bigType: 'is', type: 'is', readStatus: 'is' }), query, {
      DBCount: unread('DB'),
      TZCount: unread('TZ'),
      GGCount: unread('GG'),
    })
  })

  api.post('/biz/warnInfo/read', ({ body, user }) => {
    const ids = Array.isArray(body) ? (body as string[]) : []
    for (const row of of(user)) if (ids.includes(row.id)) row.readStatus = '1'
  })

  api.post('/biz/warnInfo/readAll', ({ user }) => {
    for (const row of of(user)) row.readStatus = '1'
  })

  // Lets journeys skip the announcement on the home page.
  desk.post('message/read', ({ userName }) => {
    const user = accounts.rows.find((row) => row.userName === userName)
    for (const row of messages.rows) {
      if (row.userId === user?.id && row.bigType === 'GG') row.readStatus = '1'
    }
  })

  desk.post('message', ({ userName, bigType, type, title, details, businessId }) => {
    const user = accounts.rows.find((row) => row.userName === userName)
    if (user) {
      notify(
        user,
        (bigType ?? 'DB') as MessageKind,
        String(type),
        String(title ?? '新消息'),
        String(details ?? ''),
        businessId as string | undefined,
      )
    }
  })
}
