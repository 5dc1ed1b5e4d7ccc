/*
 * Serves the client, visit plan and visit result routes for sales staff. Client rows come from the
 * shared records, while plans and results are held here and tied together by visitPlanId. A plan
 * stores no visited flag: shown joins its results at read time and derives the status, so adding a
 * result is enough to change the client list, the plan list and the totals. Client and plan writes
 * go through clientOf or planOf, which select and check the fields before a row is touched.
 */
import type { ClientForm } from '../../../src/api/crm/crmClientApi'
import type {
  VisitAuthor,
  VisitPlanForm,
  VisitResultForm,
} from '../../../src/api/crm/crmVisitPlanApi'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import {
  filter,
  numericId,
  page,
  pick,
  refuse,
  type Row,
  table,
  type Values,
  when,
} from '../core/engine'
import { type Account, accountOf } from '../records/accounts'
import { type Client, clients, isSalesStaff } from '../records/clients'

const results = table<Row & VisitResultForm & VisitAuthor>(() => [
  {
    id: '4501',
    visitPlanId: '7000403',
    finishTime: when(-2),
    visitResult: '现场查看了贮存间，约定下周签订补充协议。',
    ...authorOf(accountOf('13800000006')!),
  },
  {
    id: '4502',
    visitPlanId: '7000406',
    finishTime: when(-8),
    visitResult: '已讲解标签填写要求，客户反馈良好。',
    ...authorOf(accountOf('13800000006')!),
  },
])

/**
 * The date offset falls by two per plan, starting at when(2). Plan 7000403 has at = 2 and so gets
 * when(-2), the finish time of result 4501; plan 7000406 matches when(-8) of result 4502. Changing
 * the step or the first id breaks this pairing.
 */
const plans = table<Row & VisitPlanForm & VisitAuthor>(
  () =>
    Array.from({ length: 13 }, (_, at) => {
      // The remainder keeps the index in range however few clients there are, but the table needs
      // at least one.
      const client = clients.rows[(at * 5) % clients.rows.length]!
      return {
        id: String(7000401 + at),
        clientId: client.id,
        clientName: client.clientName,
        visitDate: when(2 - at * 2),
        visitForm: String((at % 3) + 1),
        visitPurpose: String(at % 4),
        remark: at % 4 ? '' : '带上最新报价单',
        ...authorOf(accountOf('13800000006')!),
      }
    }),
  numericId,
)

function authorOf(user: Account) {
  return { userId: user.id, nickName: user.nickName }
}

/**
 * Fields a client form may set. The satisfies clause rejects a misspelt key at compile time while
 * keeping the literal names for the type of pick.
 */
const clientFields = [
  'clientName',
  'socialCreditCode',
  'salesmanId',
  'salesmanName',
  'businessScope',
  'pointOfContact',
  'tel',
  'landline',
  'province',
  'city',
  'county',
  'lat',
  'lng',
  'address',
  'typesOfWasteProduced',
  'clientSourceType',
  'clientType',
  'clientLevel',
  'customerStarRating',
  'comprehensiveEvaluation',
  'annualPurchaseFrequency',
  'salesPeriod',
  'salesMethod',
  'progress',
  'originalServiceProvider',
  'solidWasteAccount',
  'solidWastePwd',
  'theManagementPlan',
] as const satisfies (keyof ClientForm)[]

function clientOf(body: Values) {
  const client = pick<ClientForm, (typeof clientFields)[number]>(body, clientFields) as ClientForm
  if (!client.clientName?.trim() || !client.tel) refuse('请完善客户信息')
  // operator follows the contact person on each save, since it is not among the accepted fields.
  return { ...client, operator: client.pointOfContact }
}

const resultsOf = (planId: string) => results.rows.filter((one) => one.visitPlanId === planId)

/**
 * Works on a copy, so the derived status and joined results never end up in the stored plan.
 */
const shown = (plan: (typeof plans.rows)[number]) => {
  const visitPlanResult = resultsOf(plan.id)
  return {
    ...plan,
    status: visitPlanResult.length ? 1 : 0,
    salesmanName: plan.nickName,
    visitPlanResult,
  }
}

/**
 * Flat-earth approximation for short distances: a degree of latitude is 111.195 km, and a degree
 * of longitude shrinks with the cosine of the latitude. At latitude 60, one degree east gives
 * about 55.6 km.
 */
const kilometres = (client: Client, lat: number, lng: number) =>
  Math.hypot(
    (Number(client.lng) - lng) * Math.cos((lat * Math.PI) / 180),
    Number(client.lat) - lat,
  ) * 111.195

export default function customerArea(open: Api): void {
  const api = restricted(open, isSalesStaff)

  api.get('/crmApp/clientInfo/list', ({ query }) => {
    const wanted = String(query['generalField'] ?? '')
    const near = query['lat'] ? [Number(query['lat']), Number(query['lng'])] : undefined
    const rows = filter(clients.rows, query, { clientType: 'is' })
      .filter((one) => `${one.clientName}${one.province}${one.city}${one.address}`.includes(wanted))
      .map((client) => {
        const visits = plans.rows
          .map(shown)
          .filter((plan) => plan.clientId === client.id && plan.status === 1)
        const away = near ? kilometres(client, near[0]!, near[1]!) : 0
        const { province, city, county, address } = client
        // A province already at the start of the address is not repeated. Otherwise the Set drops
        // equal names, so a municipality listed as both province and city appears once in the
        // prefix.
        return {
          ...client,
          solidWastePwd: undefined,
          wholeAddress: address.startsWith(province)
            ? address
            : [...new Set([province, city, county])].join('') + address,
          visitPlanTotal: visits.length,
          visitDate: visits[0]?.visitDate,
          away,
          ...(near && { distance: `${away.toFixed(1)}km` }),
        }
      })
    // Sorting has to precede paging, or the nearest clients could land on a later page. The
    // in-place sort works on the array made by map, so the table keeps its order.
    return page(near ? rows.sort((a, b) => a.away - b.away) : rows, query)
  })
  api.get('/crmApp/clientInfo/:id', ({ params }) => clients.get(params['id']))
  api.post('/crmApp/clientInfo', ({ body, user }) => {
    const client = clientOf(body)
    if (clients.rows.some((one) => one.clientName === client.clientName)) refuse('该客户已存在')
    clients.add({ ...client, salesmanName: user.nickName, createTime: when() })
  })
  api.put('/crmApp/clientInfo', ({ body }) => {
    // clientOf throws before Object.assign runs, so a refused form leaves the row unchanged.
    // Fields outside the form, such as createTime, survive the edit.
    Object.assign(clients.get(body['id']), clientOf(body))
  })

  api.get('/crmApp/visitPlan/list', ({ query }) => {
    const found = filter(plans.rows.map(shown), query, {
      clientId: 'is',
      clientName: 'has',
      startTime: ['visitDate', 'from'],
      endTime: ['visitDate', 'to'],
    })
    // Counted before the status filter, so both totals stay put when one status is selected: 10
    // matches with 2 visited give 2 and 8 either way.
    const visitedTotal = found.filter((plan) => plan.status === 1).length
    return page(filter(found, query, { status: 'is' }), query, {
      visitedTotal,
      notVisitedTotal: found.length - visitedTotal,
    })
  })
  api.get('/crmApp/visitPlan/:id', ({ params }) => shown(plans.get(params['id'])))

  const planOf = (body: Values, user: Account) => {
    const plan = pick<VisitPlanForm, keyof VisitPlanForm>(body, [
      'clientId',
      'visitDate',
      'visitForm',
      'visitPurpose',
      'remark',
    ]) as VisitPlanForm
    if (!plan.visitDate) refuse('请选择拜访时间')
    // The name is taken from the client record rather than the body, which keeps it consistent
    // with clientId.
    const { clientName } = clients.get(plan.clientId)
    return { ...plan, clientName, ...authorOf(user) }
  }
  api.post('/crmApp/visitPlan', ({ body, user }) => {
    plans.add(planOf(body, user))
  })
  api.put('/crmApp/visitPlan', ({ body, user }) => {
    Object.assign(plans.get(body['id']), planOf(body, user))
  })

  api.get('/crmApp/visitPlanResult/list', ({ query }) =>
    page(
      filter(results.rows, query, {
        visitPlanId: 'is',
        nickName: 'has',
        startTime: ['finishTime', 'from'],
        endTime: ['finishTime', 'to'],
      }),
      query,
    ),
  )
  api.post('/crmApp/visitPlanResult', ({ body, user }) => {
    const result = pick<VisitResultForm, keyof VisitResultForm>(body, [
      'visitPlanId',
      'finishTime',
      'visitResult',
    ]) as VisitResultForm
    if (!result.finishTime || !result.visitResult) refuse('请填写完成时间和拜访记录')
    // The returned plan is not used. The lookup comes first so that, if it throws, no result is
    // added.
    plans.get(result.visitPlanId)
    results.add({ ...result, ...authorOf(user) })
  })
}
