/*
 * Connects the return order routes to the records module, which carries out the requests and
 * audits. The code here searches and pages the caller's orders and finds the order a call refers
 * to. Raising a request starts from a tracking number; the later steps start from the id of an
 * existing order.
 */
import type { Api, Call } from '../core/api'
import { filter, page, refuse } from '../core/engine'
import {
  hsAudit,
  raiseRequest,
  recallRequest,
  returnOrderOf,
  returnOrderRow,
  returnOrdersOf,
  ysAudit,
} from '../records/returnOrders'
import { trackingByNumber } from '../records/transfers'

/** Withdraw and delay requests. */
export default function returnOrderArea(api: Api): void {
  const root = '/biz/returnOrder'

  api.get(`${root}/list`, ({ query, user }) => {
    // The search word is matched against three fields joined by line breaks, so it cannot match
    // across the end of one field and the start of the next. A missing word matches every row.
    const word = String(query['code'] ?? '')
    const rows = filter(returnOrdersOf(user).map(returnOrderRow), query, {
      status: 'is',
      wasteName: 'has',
      fromCompanyName: 'has',
      acceptCompanyName: 'has',
      driver: 'has',
      returnTime: 'has',
    }).filter((row) => `${row.code}\n${row.wasteName}\n${row.fromCompanyName}`.includes(word))
    return page(rows, query)
  })
  api.get(`${root}/:id`, ({ params, user }) => returnOrderRow(returnOrderOf(user, params['id'])))

  // The follow-up steps name their order in the body instead of the path; the lookup takes the
  // calling user into account.
  const posted = ({ user, body }: Call) => returnOrderOf(user, body['id'])
  api.post(`${root}/withdrawOrder`, ({ body, user }) => {
    raiseRequest(user, trackingByNumber(body['code']) ?? refuse('数据不存在'), body)
  })
  api.put(`${root}/withdrawApply`, (call) =>
    recallRequest(call.user, posted(call), call.body['remark']),
  )
  api.put(`${root}/ysAudit`, (call) => ysAudit(call.user, posted(call), call.body))
  api.put(`${root}/hsAudit`, (call) => hsAudit(call.user, posted(call), call.body))
}
