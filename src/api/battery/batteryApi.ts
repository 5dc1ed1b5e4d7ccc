import { create, getRows, type Params } from '@/api/request'
import type { Id, ServedRow } from '@/utils/serverData'

/** Weights are tonnes and unit prices yuan per tonne, both sent as typed. */
interface BatteryLine {
  productName: string
  weight: string
  unitPrice: string
}

export interface BatteryInbound {
  /** A value of the dictionary `battery_type`. */
  type: string
  carNum: string
  driver: string
  driverPhone: string
  collectTime: string
  childList: BatteryLine[]
}

/** A listed inbound line, with the fields of its consignment. */
export type InboundLine = ServedRow<
  Omit<BatteryInbound, 'childList'> &
    BatteryLine & {
      code: string
      typeLabel: string
      /** The line's amount in yuan. */
      price: string
      /** Tonnes still in store. */
      totalNumber: string
      operator: string
      storageTime: string
    }
>

export interface BatteryOutbound {
  outTime: string
  destination: string
  /** Inbound lines with the outbound weight and price in place of their own. */
  childList: (InboundLine & { inChildId: Id; weight: string; unitPrice: string })[]
}

export type OutboundLine = ServedRow<
  Omit<BatteryOutbound, 'childList'> &
    BatteryLine & { code: string; inCode: string; type: string; operator: string }
>

export const putWarehouseAdd = (data: BatteryInbound) => create('/biz/batteryInbound/add', data)

/** `status` "DCK" keeps the lines that still have stock. */
export const getLedgerList = (params: Params) =>
  getRows<InboundLine>('/biz/batteryInbound/getList', params)

export const outWarehouseAdd = (data: BatteryOutbound) => create('/biz/batteryOutbound/add', data)

export const getoutLedgerList = (params: Params) =>
  getRows<OutboundLine>('/biz/batteryOutbound/getList', params)
