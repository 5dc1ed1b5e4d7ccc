import type { PriceRow, ProdOrder, ProdOrderLine } from '@/api/market/jointRecycleApi'
import {
  exact,
  minus,
  type Numeric,
  sentText,
  sum,
  times,
  validateEach,
  validateFigures,
} from '@/utils/decimal'
import { sameId } from '@/utils/serverData'

/** A delivery being entered; its lists are always present. */
export type DeliveryForm = ProdOrder & {
  detailList: ProdOrderLine[]
  poundReceiptList: NonNullable<ProdOrder['poundReceiptList']>
}

export const newDelivery = (): DeliveryForm => ({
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

/** Gives the lines the prices of today; a publication may have given their products new keys. */
export function repriced(
  lines: readonly ProdOrderLine[],
  products: readonly PriceRow[],
): ProdOrderLine[] {
  const current = productLines(products)
  return lines.map((line) => {
    const alike = current.filter((one) => sameId(one.wasteSpecsId, line.wasteSpecsId))
    const product =
      current.find((one) => sameId(one.productKey, line.productKey)) ??
      (alike.length === 1 ? alike[0] : undefined)
    return product ? { ...product, grossWeight: line.grossWeight } : line
  })
}

/** Turns a withdrawn delivery into the form of a new one. */
export const renewed = (withdrawn: ProdOrder): DeliveryForm => ({
  ...newDelivery(),
  ...withdrawn,
  poundReceiptList: withdrawn.poundReceiptList ?? [],
  detailList: withdrawn.detailList ?? [],
  orderId: '',
  status: 1,
})

/** The body of a new order. Net equals gross until the warehouse enters its deductions. */
export const deliveryToSend = (order: DeliveryForm): DeliveryForm => ({
  ...order,
  detailList: order.detailList.map((line) => {
    const grossWeight = sentText(line.grossWeight)
    return { ...line, grossWeight, netWeight: grossWeight }
  }),
})

export const noLinesText = '当前仓库暂无明细，请重新选择仓库！'

/** Returns the first error message, or "". */
export function validateDelivery({ wasteId, wareId, detailList }: DeliveryForm): string {
  if (!wasteId) return '请选择危废类型！'
  if (!wareId) return '请选择仓库！'
  if (!detailList.length) return noLinesText
  const error = validateEach(detailList, (line) =>
    validateFigures(line.productName, { 重量: line.grossWeight }),
  )
  if (error) return error
  return detailList.some((line) => exact(line.grossWeight).gt(0)) ? '' : '至少填写一个产品的重量！'
}

/** A deduction of 0 is never too much: a product that was not delivered weighs 0 as well. */
export const isOverDeducted = (tareWeight: Numeric, grossWeight: Numeric) =>
  exact(tareWeight).gt(0) && exact(tareWeight).gte(exact(grossWeight))

/** Names the first line whose amount cannot be computed, or returns "". */
export const validateWeighing = (lines: readonly ProdOrderLine[]): string =>
  validateEach(lines, ({ productName, grossWeight, price }) =>
    validateFigures(productName, {
      毛重: grossWeight,
      单价: exact(grossWeight).eq(0) ? '' : price,
    }),
  )

/** The body of a weight confirmation. */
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

/** Computes each line's net weight and amount. */
export const weighed = (lines: readonly ProdOrderLine[]) =>
  lines.map((line) => {
    const netWeight = minus(line.grossWeight, line.tareWeight)
    return { ...line, netWeight, totalPrice: times(netWeight, line.price) }
  })

export const orderSums = (lines: readonly ProdOrderLine[]) => ({
  weight: sum(lines.map((line) => line.netWeight)),
  amount: sum(lines.map((line) => line.totalPrice)),
})
