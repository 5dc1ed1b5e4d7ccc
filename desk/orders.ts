import type { SocialSource } from '@/api/socialSources/socialSourceOrderApi'
import { sum } from '@/utils/decimal'

export type DeskOrder = SocialSource & { driverName: string }

export const weightOf = (order: DeskOrder) =>
  sum(order.generationOrderVoList.map((line) => line.weight))
