/*
 * Gives a plant its transit orders to list, dispatch, send back and confirm as loaded, and gives
 * the desk actions that play the other parties. The plant's changes resolve codes or numbers to
 * stored records through ordersIn and haulsIn, then go to the transfer records. The desk routes
 * pick one order and move it to a named stage through advance.
 */
import type { Api, Call } from '../core/api'
import type { Desk } from '../core/desk'
import { listOf, page, refuse } from '../core/engine'
import { plantRoles, requireRole } from '../records/partners'
import { packages } from '../records/producers'
import { advance, catchUpOutsideHauls, type Play } from '../records/transferHistory'
import { searchOrders, transitRow } from '../records/transferRows'
import {
  affirmLoading,
  dispatch,
  isManagedBy,
  loadingLines,
  orderByCode,
  sendBack,
  trackingByNumber,
  trackingOrders,
  transitOrders,
} from '../records/transfers'

/**
 * Lines with the same transit code are merged, so T1, T1, T2 give two orders. This relies on
 * orderByCode returning the same object for the same code. One unknown code refuses the whole
 * request.
 */
const ordersIn = (value: unknown) => [
  ...new Set(listOf(value).map((one) => orderByCode(one['transitCode']) ?? refuse('数据不存在'))),
]

function haulsIn({ body, user }: Call) {
  requireRole(user, ...plantRoles)
  return listOf(body).map((one) => {
    const haul = trackingByNumber(one['trackingNumber'])
    // A haul that the user does not manage gets the same refusal as an unknown number.
    return haul && isManagedBy(user, haul.order) ? haul : refuse('数据不存在')
  })
}

/** The plant dispatcher's transit orders. */
export default function transitOrderArea(api: Api, desk: Desk): void {
  const root = '/biz/waste/transitOrder'

  api.get(`${root}/getList`, ({ query, user }) => {
    // Runs before the rows are read, so that the list includes what it changes.
    catchUpOutsideHauls()
    const own = transitOrders.rows.filter((order) => isManagedBy(user, order))
    return page(searchOrders(own, query).map(transitRow), query)
  })
  api.post(`${root}/dispatch`, ({ body, user }) => {
    const text = (key: string) => String(body[key] ?? '')
    dispatch(user, ordersIn(body['data']), {
      carrierId: body['trackCompanyId'],
      receiverId: body['recieveCompanyId'],
      remark: text('remark'),
      outside: {
        carrierName: text('trackingCompanyName'),
        carNumber: text('carNumber'),
        driver: text('driver'),
        driverPhone: text('driverPhone'),
        supercargo: text('supercargo'),
        supercargoPhone: text('supercargoPhone'),
      },
    })
  })
  api.put(`${root}/hsSendBackApply`, ({ body, user }) => sendBack(user, ordersIn(body)))
  api.post(`${root}/getAffirmList`, (call) => loadingLines(haulsIn(call)))
  api.post(`${root}/driverAffirm`, (call) => affirmLoading(call.user, haulsIn(call)))

  const orderOfPackage = (figureCode: unknown) =>
    orderByCode(packages.rows.find((row) => row.figureCode === figureCode)?.transitCode)

  // Advances an order to a stage by acting as the other parties; defaults to the newest order.
  desk.post('transfers', ({ transitCode, figureCode, stage, car }) => {
    const found = transitCode ? orderByCode(transitCode) : orderOfPackage(figureCode)
    // A code that finds nothing is refused; it does not fall back to the newest order.
    const order =
      (transitCode || figureCode ? found : transitOrders.rows[0]) ?? refuse('没有这样的订单')
    advance(order, stage, { car: car as Play['car'] })
    return transitRow(order)
  })
  // Takes the oldest booking that waits for this step.
  desk.post('hauls', ({ step }) => {
    const stage = { dispatch: 'assigned', leave: 'loaded', arrive: 'delivered' }[String(step)]
    // Searches from the end because new bookings stand first. For 'leave' the value of !startTime
    // must be true and for 'arrive' false; both also need a crew with a driverId, no endTime and
    // no request.
    const haul = trackingOrders.rows.findLast(({ crew, startTime, endTime, requestId }) => {
      if (step === 'dispatch') return !crew
      return crew?.driverId && !endTime && !requestId && !startTime === (step === 'leave')
    })
    advance(haul?.order ?? refuse('没有这样的订单'), stage)
  })
  // The plant weighs what has left the producer and sends its ticket.
  desk.post('waste/weigh', ({ figureCode, weight, remark }) => {
    // The given weight applies to the named package alone. With quantities 2 and 3 and a weight of
    // 2.4 for the first, the weights are 2.4 and 3; without a weight the first stays at 2. The
    // whole order advances, not just that package.
    advance(orderOfPackage(figureCode) ?? refuse('没有这张磅单'), 'ticketSent', {
      weigh: (row) =>
        row.source?.figureCode === figureCode ? Number(weight ?? row.quantity) : row.quantity,
      remark: String(remark ?? ''),
    })
  })
}
