import { callAssumed } from '@/api/assumedEndpoints'
import type { DataReply } from '@/api/request'
import type { Served } from '@/utils/serverData'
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
