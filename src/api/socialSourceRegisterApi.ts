import { getData, post } from './request'
import type { OrderPayload } from './socialSourceOrderApi'

export interface CreatedOrder {
  orderId: string
  generationId: string
  redirectAppUrl?: string
}

export interface BatteryCatalogueEntry {
  ampereNum: number
  /** Kilograms a piece. */
  weight: number
}

export const addSocialSource = (order: OrderPayload) =>
  post<CreatedOrder>('/biz/socialSource/add', order)

export const getBatteryVarietyList = (query: { variety: string }) =>
  getData<BatteryCatalogueEntry[]>('/biz/socialSource/getBatteryVarietyList', query)
