/*
 * Handles applications to move waste packages from a producer to a plant. Each application route
 * finds the receiving plant and the packages and hands both to apply; cfApplyTransit and
 * salesmanApplyTransit also check the contract weight first. The list routes gather packages in
 * their own ways and share applicationPage for filtering, order and paging. The option routes
 * return nested choices whose permits, licences and contract codes come back as input to the
 * application routes.
 */
import { Role } from '../../../src/utils/roles'
import type { Api, Call } from '../core/api'
import { filter, page, refuse, Reply, type Values } from '../core/engine'
import { total } from '../core/sums'
import {
  contractCodeOf,
  contractWeightOf,
  mayTake,
  plantRoles,
  producers,
  type Receiver,
  receiverOf,
  receivers,
  requireRole,
  siteOf,
} from '../records/partners'
import {
  chosenPackages,
  ownWastes,
  type Package,
  packages,
  packagesOf,
  stockOf,
} from '../records/producers'
import { apply, orderByCode, refuseUnless, trackingOf } from '../records/transfers'

/**
 * Joins a package with its order, if it has one. Without an order the receiving company and the
 * transit time are null; otherwise the time is cut to its first ten characters.
 */
function applicationRow(row: Package) {
  const order = orderByCode(row.transitCode)
  const { id, figureCode, applyStatus, wasteId, wasteName, wasteCode, wasteType, weight } = row
  return {
    id,
    figureCode,
    applyStatus,
    wasteId,
    wasteName,
    wasteCode,
    wasteType,
    weight,
    receiptTime: row.createTime,
    receiveCompanyName: order?.to.companyName ?? null,
    transitTime: order?.transitTime.slice(0, 10) ?? null,
    know: row.out ? 'Y' : 'N',
  }
}

/** Returns a page of packages; applied ones are listed by the time of their application. */
function applicationPage(rows: Package[], filters: Values, paging: Values) {
  // Filters and paging are separate arguments because applyList takes the first from the body and
  // the second from the query. The requested status is compared with applyStatus. The sort
  // compares transit codes as text, so listing by application time depends on later codes being
  // greater as text.
  const matching = filter(rows, filters, {
    status: ['applyStatus', 'in'],
    wasteId: 'is',
    wasteCode: 'is',
    figureCode: 'is',
    wasteSource: 'is',
  })
    .filter((row) => row.place !== 'DRK' && !row.out?.manual)
    .sort((a, b) => (b.transitCode ?? '').localeCompare(a.transitCode ?? ''))
  // applicationRow looks up an order for each package, so mapping after paging limits that work to
  // the rows of one page.
  const { body } = page(matching, paging)
  return { total: body['total'], rows: (body['rows'] as Package[]).map(applicationRow) }
}

/**
 * Compares the limit with the sum for each waste code, not with single packages. With a limit of
 * 10, two packages of 6 and 5 are refused at 11, while 6 and 4 pass at exactly 10. The sum covers
 * the packages of this one application.
 */
function requireWithinContract(to: Receiver, rows: Package[]): void {
  for (const { wasteCode } of rows) {
    // Only null and undefined are refused here. A limit of 0 gets past this line and then fails
    // the weight comparison for a positive total.
    const limit = contractWeightOf(to, wasteCode) ?? refuse('该单位不能接收所选危废')
    if (total(rows.filter((row) => row.wasteCode === wasteCode)) > limit) {
      refuse(`转运重量不能超过合同重量${limit}吨`)
    }
  }
}

/** Applications for a transfer: by a producer, by a plant, and by a plant's salesman. */
export default function transitApplicationArea(api: Api): void {
  const root = '/biz/waste/transitOrder'

  api.post(`${root}/applyList`, ({ body, query, user }) => {
    const { companyId } = user.company
    const word = String(body['code'] ?? '')
    const rows = packagesOf(companyId).filter((row) =>
      [row.wasteName, row.wasteCode, row.figureCode].some((text) => text.includes(word)),
    )
    // The page sits one level down, under rows, with its own code and total. The sum comes from
    // stockOf narrowed by wasteSource alone, so the search word and the status do not change it.
    return new Reply({
      rows: { code: 200, ...applicationPage(rows, body, query) },
      sum: total(filter(stockOf(companyId), body, { wasteSource: 'is' })),
    })
  })

  api.get(`${root}/genGetOrgList`, ({ query, user }) => {
    const from = siteOf(user.company.companyId)
    const codes = String(query['wasteCode'] ?? '').split(',')
    const wastes = codes.map((wasteCode) => ({ wasteCode }))
    // Builds three levels: the plant's permit, the contract code, and the waste codes with their
    // contract weights. cfApplyTransit expects the chosen permit back as cfLicenseNumber.
    return receivers
      .filter((to) => mayTake(to, wastes))
      .map((to) => ({
        text: `${to.companyName}（${to.permit}）`,
        value: to.permit,
        address: `${from.address}危废间门口`,
        children: [
          {
            value: contractCodeOf(from.companyId, to),
            children: codes.map((value) => ({
              value,
              contractWeight: contractWeightOf(to, value),
            })),
          },
        ],
      }))
  })
  api.post(`${root}/cfApplyTransit`, ({ body, user }) => {
    const to =
      receivers.find((one) => one.permit === body['cfLicenseNumber']) ?? refuse('请选择危废去向')
    const rows = chosenPackages(user.company.companyId, body['transitListVoList'])
    // Has to come before apply, so that an application over the contract weight leaves no order
    // behind.
    requireWithinContract(to, rows)
    apply(user, rows, { to, transitTime: body['transitTime'], address: body['address'] })
  })
  api.post(`${root}/applyTransit`, ({ body, user }) => {
    requireRole(user, ...plantRoles)
    apply(user, chosenPackages(user.company.companyId, body['data']), {
      to: receiverOf(body['receiveCompanyId']),
      transitTime: body['transitTime'],
      address: body['address'],
    })
  })

  // Resolves a single code within the caller's company. The non-null assertion relies on
  // chosenPackages refusing a code that it cannot find instead of returning an empty list.
  const ownPackage = ({ user }: Call, figureCode: unknown) =>
    chosenPackages(user.company.companyId, [{ figureCode }])[0]!
  api.get(`${root}/getTranitInfo`, (call) => {
    const row = ownPackage(call, call.query['figureCode'])
    const order = orderByCode(row.transitCode)
    const tracking = trackingOf(row)
    // The transitCode of this reply is the transport number of the booking, not the package's own
    // transitCode. The fields fill in stages: those of the order first, then the carrier, then the
    // crew.
    return {
      ...applicationRow(row),
      receiveTime: row.createTime,
      sendTansitTime: order?.applyTime ?? null,
      receiveUserName: order?.to.contact ?? null,
      receiveUserPhonenumber: order?.to.contactPhone ?? null,
      trackingCompanyName: tracking?.carrierName ?? null,
      driver: tracking?.crew?.driver ?? null,
      driverPhone: tracking?.crew?.driverPhone ?? null,
      trackCarNumber: tracking?.crew?.carNumber ?? null,
      transitCode: tracking?.transportNumber ?? null,
    }
  })
  api.post(`${root}/editTranit`, (call) => {
    const row = ownPackage(call, call.body['figureCode'])
    const order = orderByCode(row.transitCode)
    const transitTime = String(call.body['transitTime'] ?? '')
    // The appointment is closed to change once the package is out or its trip has a startTime. A
    // package without an order is refused too, which the lines below rely on when they read order.
    refuseUnless(order && !row.out && !trackingOf(row)?.startTime)
    // Compared as text, so both values need the same format with the year first. An equal time is
    // refused as well.
    if (transitTime <= order.transitTime) refuse('新的日期必须晚于原预约日期')
    // The time is stored on the order, so the other packages with the same transit code move with
    // it.
    order.transitTime = transitTime
  })

  // The salesman's plant has a contract with every producer whose waste it may take.
  function plantOf({ user }: Call): Receiver {
    // The assertion below relies on a user with this role belonging to a company that receiverOf
    // knows.
    requireRole(user, Role.plantSalesperson)
    return receiverOf(user.company.companyId)!
  }
  const producerOf = (licence: unknown) =>
    producers.find((one) => one.licenseNumber === licence) ?? refuse('请选择产废单位')

  api.get(`${root}/salesmanGetOrg`, (call) => {
    const to = plantOf(call)
    return producers.map(({ companyId, companyName, licenseNumber }) => {
      const contractCode = contractCodeOf(companyId, to)
      // Wastes that the plant may not take are left out. A producer with none left is still
      // listed, with an empty list under its contract.
      const children = ownWastes
        .filter((one) => one.companyId === companyId && mayTake(to, [one]))
        .map(({ name, wasteCode }) => ({
          text: `${name}（${wasteCode}）`,
          value: wasteCode,
          contractWeight: contractWeightOf(to, wasteCode),
          children: null,
        }))
      return {
        text: companyName,
        value: licenseNumber,
        children: [{ text: contractCode, value: contractCode, children }],
      }
    })
  })
  api.get(`${root}/salesmanGetWasteList`, (call) => {
    const { query } = call
    const to = plantOf(call)
    const rows = packagesOf(producerOf(query['cfLicenseNumber']).companyId).filter(
      (row) => row.applyStatus !== 'YSQ' && mayTake(to, [row]),
    )
    return applicationPage(rows, query, query)
  })
  api.get(`${root}/salesmanGetApplyList`, (call) => {
    const { query } = call
    const to = plantOf(call)
    const licence = query['cfLicenseNumber']
    // Without a licence the list covers all producers. An unknown licence is refused by producerOf
    // instead of giving an empty list.
    const ids = (licence ? [producerOf(licence)] : producers).map((one) => one.companyId)
    // Plants are compared by identity, so orders must hold the same receiver object that
    // receiverOf returns; a copy would match nothing.
    const rows = packages.rows.filter(
      (row) => ids.includes(row.companyId) && orderByCode(row.transitCode)?.to === to,
    )
    return applicationPage(rows, query, query)
  })
  api.post(`${root}/salesmanApplyTransit`, (call) => {
    const { body, user } = call
    const to = plantOf(call)
    const from = producerOf(body['cfLicenseNumber'])
    // The code must belong to this pairing of producer and plant, so a contract of the same plant
    // with another producer does not pass unless the codes are equal.
    if (body['contractCode'] !== contractCodeOf(from.companyId, to)) refuse('合同不存在')
    const rows = chosenPackages(from.companyId, body['transitListVoList'])
    requireWithinContract(to, rows)
    // The pickup address comes from the producer's record, not from the request as in the other
    // two application routes.
    apply(user, rows, { to, transitTime: body['transitTime'], address: from.address })
  })
}
