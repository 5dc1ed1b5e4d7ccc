/*
 * Maps an order's dispatch and transport statuses onto one line of five stages, with a title, a
 * tone and a time for each. The position in `stageTitles` is the shared key: tones, times and
 * `stageOf` all count from it, so a stage can be added or moved only in all of them together.
 */
import type { TrackingOrder } from '@/api/transport/trackingOrderListApi'
import type { StatusStates } from '@/components/common/display/status'
import { displayText } from '@/utils/format'

export const transportStates = {
  DYS: { text: '待运输', tone: 'plain' },
  YDCFDW: { text: '到达产废单位', tone: 'info' },
  YSZ: { text: '运输中', tone: 'warn' },
  YWC: { text: '已完成', tone: 'theme' },
} satisfies StatusStates

export const optionsOf = (states: Record<string, { text: string }>) =>
  Object.entries(states).map(([value, { text }]) => ({ text, value }))

export const stageTitles = ['待派车', '已派车', '到达产废单位', '运输中', '运输结束']

/** The tones of `send_car_status`. */
export const dispatchTones = { DPC: 'warn', YPC: transportStates.DYS.tone } as const

/**
 * Relies on the key order of `transportStates`: the DPC tone and then its four tones match the
 * five titles one by one.
 */
const stageTones = [dispatchTones.DPC, ...Object.values(transportStates).map(({ tone }) => tone)]
export const stageStates: StatusStates = Object.fromEntries(
  stageTitles.map((text, at) => [at, { text, tone: stageTones[at]! }]),
)

/**
 * DYS is left out on purpose of the fallback: a dispatched order with that, an unknown or no
 * status is at stage 1.
 */
const stages: Record<string, number> = { YDCFDW: 2, YSZ: 3, YWC: 4 }

/** Returns the order's position in `stageTitles`. */
export const stageOf = ({ sendCarStatus, transportStatus }: TrackingOrder) =>
  sendCarStatus === 'DPC' ? 0 : (stages[transportStatus ?? ''] ?? 1)

/** Returns the times to show under the stages that have been reached. */
export const stageTimes = (order: TrackingOrder) =>
  ['', order.sendCarTime, '', '', order.endTime]
    .slice(0, stageOf(order) + 1)
    .map((time) => displayText(time).replace(' ', '\n'))
