import type { OrderPayload } from '../../../src/api/socialSources/socialSourceOrderApi'
import { Role } from '../../../src/utils/roles'
import { isOneOf } from '../../../src/utils/serverData'
import { restricted } from '../core/access'
import type { Api } from '../core/api'
import type { Desk } from '../core/desk'
import { filter, move, newId, page, refuse, round, today, when } from '../core/engine'
import { qrPicture } from '../core/files'
import { nationalPage } from '../core/origins'
import { total } from '../core/sums'
import { type Account, accounts, warehouses } from '../records/accounts'
import { todaysDeparture } from '../records/departures'
import { haulOrders, haulRowsOf, storeDelivery } from '../records/haulOrders'
import {
  bindingOf,
  bindWarehouse,
  collectors,
  confirmationAddress,
  confirmOrder,
  header,
  labelOf,
  line,
  type Order,
  orderMoves,
  orders,
  ordersOf,
  photosOf,
  readBack,
  rowsOf,
  storeFields,
  totalOf,
} from '../records/orders'
import { pickups } from '../records/pickups'
import { receiveOrder } from '../records/stockFlow'
import { isInCollection } from '../records/stores'

const catalogue: Record<string, [ampere: number, weight: number][]> = {
  动力电池: [
    [12, 4.2],
    [20, 6.8],
    [32, 10.5],
    [45, 14.6],
  ],
  启动电池: [
    [45, 12.5],
    [60, 15.8],
    [100, 27],
  ],
  储能电池: [
    [100, 32],
    [200, 60],
  ],
}

export default function orderArea(open: Api, desk: Desk): void {
  const api = restricted(open, isInCollection)
  const own = (id: unknown, user: Account) => {
    const order = orders.get(id)
    if (isOneOf(user.roles[0], collectors) && order.driverId !== user.id) refuse('数据不存在')
    return order
  }

  api.get('/biz/socialSource/list', ({ query, user, role }) => {
    if (role === Role.transportDriver) return page(haulRowsOf(user, query), query)
    const { status, ...rest } = query
    // "YTH" also lists what the warehouse rejected; labels exist once the store has confirmed.
    const wanted: Record<string, string> = { YTH: 'YTH,YTD', label: 'DRK,DCGQR,DHSQR,YRK' }
    const rows = filter(
      ordersOf(user).flatMap(rowsOf),
      { ...rest, sourceStatus: wanted[String(status)] ?? status },
      {
        sourceStatus: 'in',
        tripartiteName: 'has',
        nickName: 'has',
        hsCompanyName: 'has',
        generationCode: 'has',
        generationId: 'has',
        wasteName: 'has',
        wasteCode: 'has',
        receiptTimeStr: 'is',
      },
    )
    return page(rows, query, {
      totalWeight: total(rows),
    })
  })

  api.get('/biz/socialSource/cfGetInfo', ({ query, user }) => readBack(own(query['id'], user)))
  api.get('/biz/socialSource/getOrderStatus', ({ query, user }) => ({
    status: own(query['id'], user).status,
  }))

  api.post('/biz/socialSource/add', ({ body, user, role }) => {
    const given = body as unknown as OrderPayload
    const kind = given.generationOrders?.[0]?.ylRegisterType ?? refuse('请填写废物信息')
    if (role !== kind.toLowerCase()) refuse('当前角色不能登记该类废物')
    if (!given.sysAccount?.companyName) refuse('请选择门店')
    if (given.generationOrders.some((one) => !(Number(one.weight) > 0))) refuse('重量必须大于0')
    if (!bindingOf(user.id)) refuse('请先选择今日收货仓库！')
    const id = newId()
    const order = orders.add({
      ...header(user),
      ...storeFields(given.sysAccount),
      ...photosOf(given.wmsSocialSource),
      id,
      kind,
      patcher: todaysDeparture(user.carNum)?.patcher ?? '',
      status: 'DQR',
      warehouseId: bindingOf(user.id),
      ackQrCode: qrPicture(confirmationAddress(id)),
      lines: given.generationOrders.map((one) => line(one, 'DQR')),
      totalMoney: totalOf(given.generationOrders),
    })
    return {
      orderId: order.id,
      generationId: order.generationId,
      ...(kind !== 'ZHWF' && {
        redirectAppUrl: nationalPage('new', order.generationId),
      }),
    }
  })

  api.post('/biz/socialSource/edit', ({ body, user }) => {
    const given = body as unknown as OrderPayload
    const order = own(given.wmsSocialSource?.id, user)
    if (order.accountId !== given.sysAccount?.id) refuse('数据不存在')
    if (!order.lines.every((one) => ['DRK', 'DCGQR'].includes(one.sourceStatus))) {
      refuse('当前状态不允许该操作！')
    }
    const state = order.lines[0]!.sourceStatus
    Object.assign(
      order,
      storeFields({ ...given.sysAccount, latitude: order.latitude, longitude: order.longitude }),
    )
    Object.assign(order, photosOf(given.wmsSocialSource))
    order.lines = given.generationOrders.map((one) => line(one, state))
    order.totalMoney = totalOf(order.lines)
  })

  api.get('/biz/socialSource/getBatteryVarietyList', ({ query }) =>
    (catalogue[String(query['variety'])] ?? []).map(([ampereNum, weight], at) => ({
      id: at + 1,
      type: 'DC',
      ampereNum,
      weight,
    })),
  )

  open.get('/biz/waste/getInfo', ({ query }) => {
    const ids: Record<string, string> = { '900-052-31': '8001', '900-214-08': '8002' }
    const id = ids[String(query['code'])]
    return id && { id, wasteCode: query['code'] }
  })

  api.post('/biz/socialSource/applyDeliver', ({ body, user }) => {
    const payNos = Array.isArray(body) ? (body as string[]) : []
    const found = ordersOf(user).filter((row) =>
      row.lines.some((one) => payNos.includes(one.payNo)),
    )
    if (!found.length) refuse('请选择入库数据')
    for (const order of found) {
      for (const one of order.lines) {
        if (payNos.includes(one.payNo)) move(one, 'sourceStatus', orderMoves.arrive)
      }
      if (order.lines.every((one) => one.sourceStatus === 'DHSQR')) {
        move(order, 'status', orderMoves.arrive)
        order.applyDeliverTime = when()
      }
    }
    const reported = found.find((order) => order.kind !== 'ZHWF')
    return reported ? { redirectAppUrl: nationalPage('end', reported.generationId) } : {}
  })

  api.get('/biz/socialSource/getLabelReprint', ({ query, user }) => {
    const order = ordersOf(user).find((row) =>
      row.lines.some((one) => one.payNo === query['payNo']),
    )
    const one = order?.lines.find((row) => row.payNo === query['payNo'])
    return order && one && labelOf(order, one)
  })

  const todayOrders = (user: Account) =>
    ordersOf(user).filter((row) => row.createTime.startsWith(today()))
  const weightOf = (rows: Order[]) => total(rows.flatMap((row) => row.lines))

  api.get('/biz/socialSource/getBusinessStatistics', ({ user }) => {
    const rows = todayOrders(user)
    return {
      orderCount: rows.length,
      orderWeight: weightOf(rows),
      totalMoney: round(
        rows.reduce((sum, row) => sum + Number(row.totalMoney), 0),
        2,
      ),
    }
  })

  const perDay = (
    rows: Order[],
    dayOf: (row: Order) => string | undefined,
    query: Record<string, unknown>,
  ) => {
    const dated = rows
      .map((row) => ({ row, datetime: dayOf(row)?.slice(0, 10) ?? '' }))
      .filter(({ datetime }) => datetime)
    const wanted = filter(dated, query, {
      beginTime: ['datetime', 'from'],
      endTime: ['datetime', 'to'],
    })
    const days = [...new Set(wanted.map((one) => one.datetime))].sort().reverse()
    const list = days.map((datetime) => {
      const of = wanted.filter((one) => one.datetime === datetime).map((one) => one.row)
      return {
        datetime,
        orderCount: of.length,
        orderWeight: weightOf(of),
        totalMoney: round(
          of.reduce((sum, row) => sum + Number(row.totalMoney), 0),
          2,
        ),
      }
    })
    return {
      totalWeight: round(
        list.reduce((sum, day) => sum + day.orderWeight, 0),
        6,
      ),
      totalMoney: round(
        list.reduce((sum, day) => sum + day.totalMoney, 0),
        2,
      ),
      list,
    }
  }
  api.get('/biz/socialSource/getHarvestStatistics', ({ user, query }) =>
    perDay(ordersOf(user), (row) => row.createTime, query),
  )
  api.get('/biz/socialSource/getDeliveryStatistics', ({ user, query }) =>
    perDay(ordersOf(user), (row) => row.receiptTime, query),
  )

  api.get('/system/socialSourceRole/queryWareHouse', ({ user }) => ({
    changeWareHouse: ordersOf(user).some((row) => row.status === 'DQR' && row.createTime > today())
      ? 0
      : 1,
    wareHouseList: warehouses.map(({ warehouseId, warehouseName }) => ({
      id: warehouseId,
      name: warehouseName,
      selected: bindingOf(user.id) === warehouseId ? 1 : 0,
    })),
  }))
  api.get('/system/socialSourceRole/updateBinding', ({ query, user }) => {
    const warehouseId = String(query['wareHouseId'] ?? '')
    if (!warehouseId) return
    if (!warehouses.some((one) => one.warehouseId === warehouseId)) refuse('仓库不存在')
    bindWarehouse(user.id, warehouseId)
  })

  const forDesk = (order: Order) => ({
    ...readBack(order),
    driverName: accounts.find(order.driverId)?.nickName,
  })
  desk.get('orders', (query) => filter(orders.rows, query, { status: 'in' }).map(forDesk))
  desk.get('orders/one', ({ id }) => forDesk(orders.get(id)))
  desk.codes('废物标签', () =>
    orders.rows.slice(0, 40).flatMap((order) =>
      order.lines.map((one) => ({
        name: `${one.wasteName} ${one.weight} 吨，${order.tripartiteName}`,
        code: labelOf(order, one).figureCode,
      })),
    ),
  )
  desk.post('orders/confirm', ({ id }) => confirmOrder(id))
  desk.post('orders/receive', ({ id, reason }) => {
    const hauled = haulOrders.find(id) ?? pickups.find(id)
    if (hauled) storeDelivery(hauled)
    else receiveOrder(id, reason as string | undefined)
  })
}
