import type { Api } from '../core/api'
import { actorOf } from '../core/approvalChain'
import { page, refuse } from '../core/engine'
import { accounts, roleNames } from '../records/accounts'
import { outApplications, outChain } from '../records/outApplications'

const mentions = (texts: unknown[], query: unknown) =>
  texts.some((text) => String(text).includes(String(query ?? '')))

export default function outApprovalArea(api: Api): void {
  const root = '/biz/outApplyMain'

  api.get(`${root}/getAuditList`, ({ query, user }) => {
    const rows = outChain
      .tab(outApplications.rows, query['status'], actorOf(user, query['role']))
      .filter((row) => mentions([row.outCode, row.receiverName], query['query']))
    return page(rows, query)
  })

  api.get(`${root}/:id`, ({ params, user }) => {
    const row = outChain.read(outApplications.get(params['id']), user)
    return { ...row, isAudit: outChain.isDue(row, actorOf(user)) ? 'N' : 'Y' }
  })

  api.post(`${root}/audit`, ({ body, user }) => {
    const actor = actorOf(user, body['role'])
    if (body['isTurn'] !== 'Y') {
      return outChain.decide(outApplications.get(body['id']), actor, body['status'], body['remark'])
    }
    const ids = String(body['id']).split(',')
    const next = accounts.find(body['nextApplyUserId']) ?? refuse('转签人员不存在')
    const rows = ids.map((id) => outApplications.get(id))
    outChain.reassign(rows, actor, next)
  })

  api.post(`${root}/withdraw`, ({ body, user }) =>
    outChain.withdraw(outApplications.get(body['id']), actorOf(user)),
  )

  api.get('/system/user/list2', ({ query, user }) => {
    const colleagues = accounts.rows
      .filter((one) => one.company.companyId === user.company.companyId)
      .filter((one) => mentions([one.nickName, one.userName], query['query']))
      .map(({ id, nickName, userName, roles: [roleKey = ''] }) => ({
        userId: Number(id),
        nickName,
        userName,
        roleKey,
        roleName: roleNames[roleKey],
      }))
    return page(colleagues, query)
  })
}
