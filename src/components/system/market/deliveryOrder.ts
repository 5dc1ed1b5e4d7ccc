import type { PriceRow, ProdOrder, ProdOrderLine } from '@/api/jointRecycleApi'
import { exact, minus, sentText, sum, times, type Numeric } from '@/utils/decimal'

export const newDelivery = (): ProdOrder => ({
  orderId: '',
  wasteId: '',
  wasteName: '',
  wareId: '',
  wareName: '',
  status: 1,
  poundReceiptList: [],
  detailList: [],
})

export const productLines = (products: readonly PriceRow[]): ProdOrderLine[] =>
  products.map((product) => ({
    ...product,
    productName: product.wasteSpecsAliasName || product.wasteSpecsName,
    productKey: product.wasteProdDetailId,
    grossWeight: '',
    tareWeight: '',
    netWeight: '',
  }))

/** A withdrawn delivery, to be sent as a new one. */
export const renewed = (withdrawn: ProdOrder): ProdOrder => ({
  ...newDelivery(),
  ...withdrawn,
  orderId: '',
  status: 1,
})

/** The order as the warehouse gets it: until that deducts something, net is gross. */
export const deliveryToSend = (order: ProdOrder): ProdOrder => ({
  ...order,
  detailList: order.detailList.map((line) => {
    const grossWeight = sentText(line.grossWeight)
    return { ...line, grossWeight, netWeight: grossWeight }
  }),
})

export const noLinesText = '当前仓库暂无明细，请重新选择仓库！'

/** Why the order cannot be sent; an empty text when it can. */
export function deliveryFault({ wasteId, wareId, detailList }: ProdOrder): string {
  if (!wasteId) return '请选择危废类型！'
  if (!wareId) return '请选择仓库！'
  if (!detailList.length) return noLinesText
  return detailList.some((line) => exact(line.grossWeight).gt(0)) ? '' : '至少填写一个产品的重量！'
}

export const isOverDeducted = (tareWeight: Numeric, grossWeight: Numeric) =>
  String(tareWeight ?? '') !== '' && exact(tareWeight).gte(exact(grossWeight))

/** The order as it goes back to the recycler. */
export const weighedToSend = (
  order: ProdOrder,
  id: string,
  lines: readonly ProdOrderLine[],
): ProdOrder => ({
  ...order,
  id,
  status: 2,
  detailList: lines.map((line) => ({ ...line, tareWeight: sentText(line.tareWeight) })),
})

/** The lines with what is left after the deductions, and what that is worth. */
export const weighed = (lines: readonly ProdOrderLine[]) =>
  lines.map((line) => {
    const netWeight = minus(line.grossWeight, line.tareWeight)
    return { ...line, netWeight, totalPrice: times(netWeight, line.price) }
  })

export const orderSums = (lines: readonly ProdOrderLine[]) => ({
  weight: sum(lines.map((line) => line.netWeight)),
  amount: sum(lines.map((line) => line.totalPrice)),
})
