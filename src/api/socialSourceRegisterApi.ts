import type { Served } from '@/utils/serverData'
import { callAssumed } from './assumedEndpoints'
import type { DataReply } from './request'
import type { OrderPayload } from './socialSourceOrderApi'

export interface CreatedOrder {
  orderId: string
  generationId: string
  redirectAppUrl?: string
}

export type BatteryCatalogueEntry = Served<{
  ampereNum: number
  /** Kilograms a piece. */
  weight: number
}>

export const addSocialSource = (order: OrderPayload) =>
  callAssumed<DataReply<CreatedOrder>>('addSocialSource', order)

export const getBatteryVarietyList = (query: { variety: string }) =>
  callAssumed<DataReply<BatteryCatalogueEntry[]>>('getBatteryVarietyList', query)
