/*
 * Handles requests for temporary workers: filing, resubmitting, approving and listing them. The
 * rows live in `workerRequests`, while the shared approval chain decides who may read them, which
 * tab they appear in and how they move on. The form is always checked before the chain is touched,
 * so an incomplete request changes nothing.
 */
import { forbid, restricted } from '../core/access'
import type { Api } from '../core/api'
import { actorOf } from '../core/approvalChain'
import { filter, page, refuse, type Values, when } from '../core/engine'
import { isCollectorStaff } from '../records/accounts'
import {
  applicantFields,
  approvedWorkerRequests,
  workerChain as chain,
  workerRequests,
} from '../records/temporaryWorkers'

function checkedFields(body: Values) {
  // Converting to text first means that 0 or false counts as filled in; only missing or empty
  // values are refused.
  const required = (field: string) => String(body[field] ?? '') || refuse('请完整填写用工申请')
  return {
    reason: required('reason'),
    workDate: required('workDate'),
    workType: required('workType'),
    workerCount: required('workerCount'),
    workDuration: required('workDuration'),
    budget: required('budget'),
    includeTax: required('includeTax'),
    remark: String(body['remark'] ?? ''),
  }
}

export default function temporaryWorkerArea(open: Api): void {
  const api = restricted(open, isCollectorStaff)
  const root = '/biz/temporaryWorkerApproval'

  api.get(`${root}/list`, ({ query, user }) => {
    const rows = chain.tab(workerRequests.rows, query['states'], actorOf(user, query['role']))
    return page(filter(rows, query, { reason: 'has' }), query)
  })
  // Lists approved requests without narrowing them to the user, unlike the list above.
  api.get(`${root}/approveList`, ({ query }) =>
    page(filter(approvedWorkerRequests(), query, { reason: 'has' }), query),
  )
  api.get(`${root}/:id`, ({ params, user }) => chain.read(workerRequests.get(params['id']), user))

  api.post(root, ({ body, user }) => {
    const row = { ...checkedFields(body), ...applicantFields(user), createTime: when() }
    // The row is added first because the chain works on the stored request.
    chain.submit(workerRequests.add(row), user)
  })
  api.put(root, ({ body, user }) => {
    const row = workerRequests.get(body['id'])
    // Resubmitting is reserved for the person who filed the request.
    if (!chain.isApplicant(row, user)) forbid()
    const fields = checkedFields(body)
    // `submit` is evaluated before the assignment, so if the chain refuses, the old values remain.
    Object.assign(chain.submit(row, user), fields)
  })
  api.post(`${root}/approve`, ({ body, user }) => {
    const { id, role, states, remark } = body
    // The role comes from the form, and `actorOf` combines it with the user before the chain
    // decides.
    chain.decide(workerRequests.get(id), actorOf(user, role), states, remark)
  })
}
