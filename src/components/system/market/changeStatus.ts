import { isRefusal } from '@/api/failures'
import {
  getProdOrderDetails,
  type ProdOrder,
  updateOrderStatus,
} from '@/api/market/jointRecycleApi'
import { isOk, networkErrorText, silently } from '@/api/request'
import { send, type SendOptions } from '@/composables/send'
import { showToast } from '@/runtime/notices'
import { refreshPages } from '@/runtime/refreshPages'
import { exact } from '@/utils/decimal'
import { isMissing, isOneOf, pickFields } from '@/utils/serverData'

const isSameFigure = (a: ProdOrder['totalFee'], b: ProdOrder['totalFee'], margin: number) =>
  isMissing(a) || isMissing(b) || exact(a).minus(exact(b)).abs().lt(margin)

/**
 * Sends an order with a new status and the rest as the server has it now. If that is no longer what
 * the list shows, the list reloads instead. Returns the order that was sent, if that succeeded.
 */
export async function changeStatus(listed: ProdOrder, status: 3 | 4, texts: SendOptions) {
  let sent: ProdOrder | undefined
  const isSent = await send(async () => {
    const details = silently(() => getProdOrderDetails(listed.orderId))
    const reply = await details.catch((error: unknown) => {
      // A server may keep the details from one of the two parties.
      if (isRefusal(error)) return undefined
      showToast(networkErrorText, { ms: 3000 })
      throw error
    })
    if (reply && !isOk(reply)) return reply
    const order = reply?.data
    const isAsListed =
      // It has the new one already if an earlier reply was lost.
      (isMissing(order?.status) || isOneOf(order?.status, [status === 3 ? 2 : 1, status])) &&
      isSameFigure(order?.totalWeight, listed.totalWeight, 0.01) &&
      // Rounded lines add up to a few cents more or less than the rounded total.
      isSameFigure(order?.totalFee, listed.totalFee, 0.1)
    if (isAsListed) {
      // The details may lack what the list has.
      const known = pickFields(order, Object.keys(order ?? {}) as (keyof ProdOrder)[])
      return updateOrderStatus((sent = { ...listed, ...known, status }))
    }
    showToast('订单已更新，请核对！')
    refreshPages()
    return { code: 500 }
  }, texts)
  return isSent && sent
}
