import {
  getProdOrderDetails,
  type ProdOrder,
  updateOrderStatus,
} from '@/api/market/jointRecycleApi'
import { isOk } from '@/api/request'
import { send, type SendOptions } from '@/composables/send'
import { showToast } from '@/runtime/notices'
import { refreshPages } from '@/runtime/refreshPages'
import { exact } from '@/utils/decimal'
import { isMissing, isOneOf, textOf } from '@/utils/serverData'

const isSameFigure = (a: ProdOrder['totalFee'], b: ProdOrder['totalFee']) =>
  isMissing(a) || isMissing(b) || exact(a).eq(exact(b))

/**
 * Sends an order with a new status and the rest as the server has it now. If that is no longer what
 * the list shows, the list reloads instead. Returns the order that was sent, if that succeeded.
 */
export async function changeStatus(listed: ProdOrder, status: 3 | 4, texts: SendOptions) {
  let sent: ProdOrder | undefined
  const isSent = await send(async () => {
    const reply = await getProdOrderDetails(listed.orderId)
    if (!isOk(reply)) return reply
    const order = reply.data
    const isAsListed =
      // It has the new one already if an earlier reply was lost.
      isOneOf(order?.status, [textOf(listed.status), status]) &&
      isSameFigure(order?.totalWeight, listed.totalWeight) &&
      isSameFigure(order?.totalFee, listed.totalFee)
    if (isAsListed) return updateOrderStatus((sent = { ...listed, ...order, status }))
    showToast('订单已更新，请核对！')
    refreshPages()
    return { code: 500 }
  }, texts)
  return isSent && sent
}
