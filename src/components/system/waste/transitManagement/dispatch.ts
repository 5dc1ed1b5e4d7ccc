import type { DispatchBody, OutsideCarrier, TransitOrder } from '@/api/waste/transitOrderApi'
import type { StatusStates } from '@/components/common/display/status'
import { orderStates } from '@/components/common/waste/transit'
import { validateStoredWeights } from '@/components/system/waste/numberRules'
import { sum } from '@/utils/decimal'
import type { Id } from '@/utils/serverData'

export const dispatcherStates: StatusStates = { ...orderStates, '*': orderStates['YTH'] }

const weighedLines = (order: TransitOrder) =>
  (order.wasteList ?? []).map((line) => ({ ...line, weight: line.weight ?? line.wasteWeight }))

export const validateOrderWeights = (orders: readonly TransitOrder[]): string =>
  validateStoredWeights(orders.flatMap(weighedLines))

/** Returns selected orders as a dispatch or a send-back posts them. */
export const postedOrders = (orders: readonly TransitOrder[]) =>
  orders.map((order) => ({
    ...order,
    isCheck: true,
    // An order with an unreadable weight can be sent back, but has no total.
    wasteWeight: validateOrderWeights([order])
      ? null
      : sum(weighedLines(order).map((line) => line.weight)),
  }))

export interface DispatchForm {
  carrier: { text: string; value: Id } | undefined
  receiver: { text: string; value: Id; address: string } | undefined
  outside: OutsideCarrier
  remark: string
}

export const blankDispatch = (): DispatchForm => ({
  carrier: undefined,
  receiver: undefined,
  outside: {
    trackingCompanyName: '',
    carNumber: '',
    driver: '',
    driverPhone: '',
    supercargo: '',
    supercargoPhone: '',
  },
  remark: '',
})

export const isOutsideCarrier = ({ carrier }: DispatchForm) => !!carrier?.text.includes('其他运输')

/** Returns the message for the first missing entry, or "". */
export function validateDispatch(form: DispatchForm): string {
  if (isOutsideCarrier(form)) {
    const isTyped = Object.values(form.outside).every((text: string) => text.trim())
    return isTyped && form.receiver ? '' : '必填项不能为空'
  }
  if (!form.carrier) return '请选择运输单位'
  return form.receiver ? '' : '请选择收运终点'
}

export const dispatchBody = (
  form: DispatchForm,
  orders: readonly TransitOrder[],
): DispatchBody => ({
  data: postedOrders(orders),
  trackCompanyId: form.carrier?.value ?? '',
  recieveCompanyId: form.receiver?.value ?? '',
  recieveCompanyAddress: form.receiver?.text ?? '',
  remark: form.remark,
  ...(isOutsideCarrier(form) && form.outside),
})
