/*
 * Lets a transport driver register collected waste, pay for it and deliver it. A post creates an
 * order with its lines and total, payNow starts a simulated transfer, and status queries advance
 * it until it is paid or has failed. Payment moves receiptStatus on for loading, and endHaul later
 * moves orders on to delivery. The order routes find their rows through own, which searches the
 * user's haul orders, so they all work on the same stored objects. A desk route lists the hauls
 * that wait to be received.
 */
import type { HaulOrder, Registration } from '../../../src/api/driver/socialSourceHaulApi'
import { Role } from '../../../src/utils/roles'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { move, pick, refuse, when } from '../core/engine'
import { type Account, accounts } from '../records/accounts'
import {
  dayCode,
  haulDestination,
  haulLine,
  haulOrders,
  haulOrdersOf,
  moneyOf,
  receiptMoves,
} from '../records/haulOrders'
import { categories } from '../records/labels'
import { sites } from '../records/partners'
import { pickups } from '../records/pickups'
import { vehiclesOf } from '../records/vehicles'

/**
 * The state of a transfer at its n-th query, by the last digit of the payee's number: 3 fails,
 * 9 stays pending, 5 is paid at the third query, any other at once.
 */
function transferState(phoneId: string, query: number): number {
  // The results are payStatus values: 1 is pending, 2 paid and 3 failed. For a number ending in 5,
  // queries 1, 2 and 3 give 1, 1 and 2, so the caller has to count from 1.
  const digit = phoneId.at(-1)
  if (digit === '3') return 3
  return digit === '9' || (digit === '5' && query < 3) ? 1 : 2
}

/** A transport driver's registrations, their payment and their delivery. */
export default function haulOrderArea(open: Api, desk: Desk): void {
  // Routes added to api demand the driver or admin role, while those added to open skip this
  // check.
  const api = restricted(open, ({ role }) => role === Role.transportDriver || role === Role.admin)
  // The value is turned into text first, so a numeric id in a body still finds its order. An order
  // outside haulOrdersOf(user) is refused as if it did not exist.
  const own = (user: Account, key: 'id' | 'payNo', value: unknown) =>
    haulOrdersOf(user).find((order) => order[key] === String(value)) ?? refuse('数据不存在')

  open.get('/biz/socialSource/getCarNumber', ({ user }) =>
    vehiclesOf(user).map(({ carNum }) => ({ carNum })),
  )
  open.get('/biz/wasteType/getAllListByComprehensive', () =>
    categories.filter(({ itemTypeId }) => itemTypeId !== '31'),
  )

  api.post('/biz/socialSource', ({ body, user }) => {
    const {
      sysAccount: producer,
      wmsSocialSource: header,
      generationOrders,
    } = body as Partial<Registration>
    if (!producer?.companyName || !producer.carNumber || !header) refuse('请填写收集信息')
    // The type of the first line is stored for the whole order. This also refuses a missing or
    // empty list, so lines has at least one entry.
    const ylRegisterType = generationOrders?.[0]?.ylRegisterType ?? refuse('请填写废物信息')
    const lines = (generationOrders ?? []).map((line) =>
      haulLine({ ...line, wasteName: line.wasteAliasName ?? '' }, user, producer.carNumber),
    )
    // The total is computed from the lines, not read from the request. With payStatus 0 the order
    // is open to payNow and to corrections.
    const { payNo, totalMoney, phoneId } = haulOrders.add({
      ...haulDestination(header.hsCompanyId, header.pointId),
      driverId: user.id,
      ylRegisterType,
      payNo: dayCode('P'),
      payStatus: 0,
      receiptStatus: 'YDJ',
      createTime: when(),
      tripartiteName: producer.companyName,
      tripartiteLatitude: producer.latitude,
      tripartitelongitude: producer.longitude,
      tripartiteAddress: producer.address,
      tripartiteContact: producer.contact,
      tripartiteContactPhone: producer.contactPhone,
      phoneId: producer.phoneId,
      licenseNumber: producer.licenseNumber,
      businessImgUrl: producer.businessImgUrl,
      waiterFrontImgUrl: header.waiterFrontImgUrl,
      waiterQueenImgUrl: header.waiterQueenImgUrl,
      totalMoney: moneyOf(lines),
      lines,
    })
    // payNow accepts only a price equal to the stored total, so the computed figure is handed back
    // together with the payNo.
    return { payNo, totalMoney, phoneId }
  })

  api.get('/biz/socialSource/:id', ({ params, user }) => {
    const { lines, ...order } = own(user, 'id', params['id'])
    const generationOrderVoList = lines.map((line) => ({ ...line, payStatus: order.payStatus }))
    // An undefined property is dropped when the reply becomes JSON, which keeps the simulated
    // transfer and its query count out of the details.
    return { ...order, transfer: undefined, generationOrderVoList }
  })

  api.put('/biz/socialSource/updateSocialSource', ({ body, user }) => {
    const order = own(user, 'id', body['id'])
    // 0 means not yet paid and 3 a failed transfer. Under 1 or 2 an amount has already been sent,
    // so the lines and total must stay as they are.
    if (![0, 3].includes(order.payStatus)) refuse('订单已支付，不能修改')
    const given = body as Partial<HaulOrder>
    // Posted lines are matched to stored ones by position, and the stored lines set the count: an
    // order with two lines keeps two even if three are posted. The car number is taken from the
    // stored line.
    const lines = order.lines.map(({ carNumber }, at) =>
      haulLine(given.generationOrderVoList?.[at] ?? {}, user, carNumber),
    )
    // The comparison comes before any assignment, so a mismatch leaves the order unchanged.
    if (moneyOf(lines) !== Number(given.totalMoney)) refuse('总金额与明细不符')
    // Copying only the listed keys keeps payNo, payStatus and receiptStatus out of the request's
    // reach. The lines and totalMoney are written together, so payNow checks the price against the
    // current lines.
    Object.assign(
      order,
      haulDestination(given.hsCompanyId, given.pointId),
      pick<HaulOrder, keyof HaulOrder>(given, [
        'tripartiteName',
        'tripartiteLatitude',
        'tripartitelongitude',
        'tripartiteAddress',
        'tripartiteContact',
        'tripartiteContactPhone',
        'phoneId',
        'licenseNumber',
        'businessImgUrl',
        'waiterFrontImgUrl',
        'waiterQueenImgUrl',
      ]),
      { lines, totalMoney: moneyOf(lines) },
    )
  })

  api.put('/biz/socialSource/endHaul', ({ body, user }) => {
    const payNos = Array.isArray(body['payNos']) ? (body['payNos'] as unknown[]) : []
    if (!payNos.length) refuse('请选择数据')
    // The orders are all found and checked for YS before the loop changes the first, so one in
    // another state stops the whole delivery. The destination given now replaces the one from
    // registration.
    const found = payNos.map((payNo) => own(user, 'payNo', payNo))
    const destination = haulDestination(body['hsCompanyId'], body['pointId'])
    if (found.some((order) => order.receiptStatus !== 'YS')) refuse('当前状态不允许该操作！')
    for (const order of found) {
      move(order, 'receiptStatus', receiptMoves.deliver)
      Object.assign(order, destination)
    }
  })

  // An account takes precedence over a site with the same phone number; null means that neither
  // has a name for it.
  api.get('/biz/account/queryAccount', ({ query: { phoneId } }) => {
    const userName =
      accounts.rows.find((one) => one.phonenumber === phoneId)?.nickName ??
      sites.find((one) => one.contactPhone === phoneId)?.contact
    return userName ? { userName } : null
  })

  api.post('/biz/wmsPayOrder/payNow', ({ body, user }) => {
    const order = own(user, 'payNo', body['payNo'])
    const phoneId = String(body['phoneId'] ?? '')
    // Stops a second transfer while one is pending or done. A failed one may be repeated, and the
    // assignment below then starts the query count at 0 again.
    if (![0, 3].includes(order.payStatus)) refuse('该订单已发起支付，请勿重复支付')
    if (!/^1\d{10}$/.test(phoneId)) refuse('收款手机号不正确')
    // A missing price becomes NaN, which equals nothing, and is refused too.
    if (Number(body['price']) !== order.totalMoney) refuse('支付金额与订单不符')
    Object.assign(order, { payStatus: 1, transfer: { phoneId, queries: 0 } })
  })

  api.get('/biz/wmsPayOrder/getPayOrderStatus', ({ query, user }) => {
    const order = own(user, 'payNo', query['payNo'])
    if (order.payStatus === 1 && order.transfer) {
      // The count is raised before it is passed on, so the first poll is query 1. Once the status
      // is 2 or 3 the outer condition fails, so payTime and the loading move are set once per paid
      // order.
      order.payStatus = transferState(order.transfer.phoneId, ++order.transfer.queries)
      if (order.payStatus === 2) {
        order.payTime = when()
        move(order, 'receiptStatus', receiptMoves.load)
      }
    }
    // Status 0, an order whose payment has not been started, is answered with null.
    return order.payStatus || null
  })

  // Hauls waiting at a collection unit; `orders/receive` stores them.
  desk.get('hauls/arrived', () =>
    [
      ...haulOrders.rows.map((one) => ({ ...one, code: one.payNo, producer: one.tripartiteName })),
      ...pickups.rows.map((one) => ({ ...one, code: one.genCode, producer: one.genCompanyName })),
    ]
      .filter((one) => one.receiptStatus === 'DRK')
      .map(({ id, code, producer, hsCompanyName }) => ({ id, code, producer, hsCompanyName })),
  )
}
