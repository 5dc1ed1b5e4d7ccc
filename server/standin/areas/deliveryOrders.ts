/*
 * Runs recyclers' delivery orders to a joint warehouse, from placing through weighing to
 * confirmation or withdrawal. Seeded and posted orders are both built by delivery, which fixes the
 * prices, and computeTotals derives the amounts again when deductions are entered. Routes that act
 * on an existing order fetch it through own, so visibility is settled before any change. What they
 * get is the stored row itself, so move and Object.assign update the table directly.
 */
import type { ProdOrder, ProdOrderLine } from '../../../src/api/market/jointRecycleApi'
import {
  isOverDeducted,
  orderSums,
  productLines,
  weighed,
} from '../../../src/components/system/market/deliveryOrder'
import { Role } from '../../../src/utils/roles'
import { forbid } from '../core/access'
import type { Api } from '../core/api'
import {
  filter,
  move,
  type Moves,
  newId,
  page,
  pick,
  refuse,
  round,
  type Row,
  table,
  type Values,
  when,
} from '../core/engine'
import { type Account, accountOf } from '../records/accounts'
import {
  checkMarketplace,
  isJointStaff,
  jointWarehouses,
  jointWastes,
  ownJointWarehouse,
  recyclePrices,
} from '../records/recyclePrices'

/**
 * status is widened to a plain string and detailList made mandatory, so the code here can use the
 * lines without checking for them.
 */
type Delivery = Omit<ProdOrder, 'status'> &
  Row & { userId: string; status: string; detailList: ProdOrderLine[] }

/**
 * Orders go from 1 to 2 to 3, or from 1 to 4. Withdrawal starts only from 1, so an order that has
 * been weighed can no longer take that path.
 */
const moves = {
  weigh: { from: ['1'], to: '2' },
  confirm: { from: ['2'], to: '3' },
  withdraw: { from: ['1'], to: '4' },
} satisfies Moves

/** Computes amounts and totals from the prices that the lines were ordered at. */
function computeTotals(lines: readonly ProdOrderLine[]) {
  // A blank gross weight means the product was not delivered in this order, so its net weight
  // stays blank instead of showing a computed number.
  const detailList = weighed(lines).map((line) => ({
    ...line,
    netWeight: line.grossWeight === '' ? '' : line.netWeight,
    fee: round(line.totalPrice, 2),
  }))
  const { weight, amount } = orderSums(detailList)
  return { detailList, totalWeight: weight, totalFee: round(amount, 2) }
}

function delivery(user: Account, form: Partial<ProdOrder>, hoursAgo = 0) {
  const waste = jointWastes.get(form.wasteId)
  const warehouse = jointWarehouses.find(({ wareId }) => wareId === form.wareId)
  if (!warehouse) refuse('仓库不存在')
  // Each line keeps the current price, regardless of what the phone sent or later publications.
  const lines = (form.detailList ?? []).map((line) => {
    const { wareId, wasteId, price } = recyclePrices.get(line.productKey)
    // Every line must belong to the warehouse and waste named in the order header, so one order
    // cannot mix them.
    if (wareId !== warehouse.wareId || wasteId !== waste.wasteId) refuse('该仓库没有此产品')
    // Number('') is 0, so an unpriced product may stay in the list as long as no weight is entered
    // for it.
    if (price === '' && Number(line.grossWeight)) refuse('该产品暂无报价')
    return { ...line, price }
  })
  const id = newId()
  return {
    id,
    orderId: id,
    orderCode: `SC${when(0, -hoursAgo).replace(/\D/g, '').slice(0, 12)}${id.slice(-4)}`,
    userId: user.id,
    createName: user.nickName,
    createTime: when(0, -hoursAgo),
    wasteId: waste.wasteId,
    wasteName: waste.wasteAliasName || waste.wasteName,
    ...warehouse,
    status: '1',
    poundReceiptList: form.poundReceiptList ?? [],
    ...computeTotals(lines),
  }
}

const slip = { name: '磅单.svg', position: '/static/images/demo/gate.svg' }

export const deliveries = table<Delivery>(() =>
  Array.from({ length: 30 }, (_, at) => {
    // Every fifth order moves through three wastes and the rest use the first: at = 5 gives
    // 7000202, at = 10 gives 7000203 and at = 15 is back to 7000201.
    const wasteId = String(7000201 + (at % 5 ? 0 : (at / 5) % 3))
    const { wareId } = ownJointWarehouse
    const status = String((at % 3) + 1)
    const products = recyclePrices.rows.filter(
      (row) => row.wasteId === wasteId && row.wareId === wareId,
    )
    // On odd orders the second product is left without weights, and orders in status 1 have no
    // deduction yet. For at = 3 the first line weighs 120.5 + 24 = 144.5.
    const detailList = productLines(products).map((line, row) => ({
      ...line,
      grossWeight: row === 1 && at % 2 ? '' : 120.5 + at * 8 + row * 35,
      tareWeight: status === '1' || (row === 1 && at % 2) ? '' : 2.5 + row,
    }))
    const form = { wasteId, wareId, poundReceiptList: at % 4 ? [slip] : [], detailList }
    // delivery starts each order at 1, so the seeded status must come after the spread. Its checks
    // apply here too: a seeded product with a weight but no price would stop the table from being
    // built.
    return { ...delivery(accountOf('13800000051')!, form, 3 + at * 9), status }
  }),
)

/** A warehouse sees the orders sent to it; a recycler sees their own. */
function deliveriesOf(user: Account) {
  checkMarketplace(user)
  return deliveries.rows.filter((row) =>
    isJointStaff(user) ? row.wareId === ownJointWarehouse.wareId : row.userId === user.id,
  )
}

/**
 * Searches only the orders the caller may see, so another recycler's order gives the same answer
 * as an unknown id.
 */
const own = (user: Account, id: unknown) =>
  deliveriesOf(user).find((row) => row.id === String(id)) ?? refuse('订单不存在')

export default function deliveryOrderArea(api: Api): void {
  const linesIn = (body: Values) => {
    const detailList = pick<ProdOrder, 'detailList'>(body, ['detailList']).detailList ?? []
    if (!detailList.some((line) => Number(line.grossWeight) > 0)) refuse('请填写产品重量')
    if (detailList.some((line) => Number(line.grossWeight) < 0 || Number(line.tareWeight) < 0)) {
      refuse('重量不能为负数')
    }
    return detailList
  }

  api.get('/biz/prodOrder/list', ({ query, user }) =>
    page(filter(deliveriesOf(user), query, { status: 'is', wasteId: 'is' }), query),
  )
  api.get('/biz/prodOrder/:id', ({ params, user }) => own(user, params['id']))

  api.post('/biz/prodOrder/addOrder', ({ body, user, role }) => {
    checkMarketplace(user)
    if (role !== Role.recycler) forbid()
    // Deductions are blanked whatever the phone sent, since they are entered by the warehouse in
    // editOrder.
    const detailList = linesIn(body).map((line) => ({ ...line, tareWeight: '' }))
    const form = pick<ProdOrder, keyof ProdOrder>(body, ['wasteId', 'wareId', 'poundReceiptList'])
    deliveries.add(delivery(user, { ...form, detailList }))
  })

  api.post('/biz/prodOrder/editOrder', ({ body, user }) => {
    if (!isJointStaff(user)) forbid()
    const order = own(user, body['orderId'])
    // Only the deductions are taken from the body; gross weights and prices stay as ordered.
    // linesIn still checks the body, so it must carry at least one positive gross weight.
    const deductions = new Map(linesIn(body).map((line) => [line.productKey, line.tareWeight]))
    const detailList = order.detailList.map((line) => ({
      ...line,
      tareWeight: line.grossWeight === '' ? '' : Number(deductions.get(line.productKey) ?? 0),
    }))
    if (detailList.some((line) => isOverDeducted(line.tareWeight || '', line.grossWeight))) {
      refuse('扣减不能大于等于毛重')
    }
    // The status moves before the lines are written, so if the move throws, the earlier amounts
    // remain.
    move(order, 'status', moves.weigh)
    Object.assign(order, computeTotals(detailList))
  })

  api.post('/biz/prodOrder/updateStatus', ({ body, user }) => {
    const order = own(user, body['orderId'])
    if (Number(body['status']) === 4) return move(order, 'status', moves.withdraw)
    // Any target other than 3 ends here, and warehouse staff cannot confirm their own weighing.
    if (Number(body['status']) !== 3 || isJointStaff(user)) forbid()
    move(order, 'status', moves.confirm)
  })
}
