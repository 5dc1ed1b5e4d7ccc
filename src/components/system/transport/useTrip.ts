import { computed, ref, shallowRef } from 'vue'
import type { TrackingOrder } from '@/api/trackingOrderListApi'
import {
  arrivePointTask,
  driverAffirm,
  getAffirmList,
  getInTransitList,
  startOrEndTask,
  type LoadingLine,
  type TripStep,
} from '@/api/trackingTaskApi'
import { send } from '@/composables/send'
import { useRecord } from '@/composables/useRecord'
import { goBack, useLeaveLater, useSubmit } from '@/composables/useSubmit'
import { showToast } from '@/runtime/notices'
import { onBackPress } from '@/runtime/pages'
import { getStored, removeStored } from '@/runtime/storage'
import { wait } from '@/runtime/timers'
import { isOneOf } from '@/utils/serverData'
import {
  destinationStatusOf,
  handoverKey,
  handoverOf,
  idsOf,
  nextStepAt,
  ordersBefore,
  stopsOf,
  type Handover,
  type Stop,
} from './trip'

/**
 * The driver's trip: the one that the server holds, or else a new one from the task list's
 * selection. Starting, loading and ending each take two requests; when only the first succeeded,
 * the next tap sends only the second.
 */
export function useTrip() {
  const leaveLater = useLeaveLater()
  const handover = shallowRef({ ...handoverOf([]), ...getStored<Handover>(handoverKey) })
  const hasChanged = ref(false)
  /** True between a successful step and the end of the reload. */
  const isStale = ref(false)
  const isEnded = ref(false)
  const loading = shallowRef<{ stop: Stop; lines: LoadingLine[] }>()
  const affirmed = new Set<string>()
  let isStarted = false

  /** Replaces a handover that describes another trip than the server's, keeping its start point. */
  function adopt(trip: TrackingOrder[]) {
    const { detailIds, startAddressName, mapData } = handover.value
    if (!trip.length || trip.some((order) => isOneOf(order.id, detailIds))) return
    const own = handoverOf(trip)
    own.mapData.startAddress = mapData.startAddress
    handover.value = { ...own, startAddressName }
  }

  const running = useRecord(
    async () => {
      const reply = await getInTransitList()
      return { ...reply, data: reply.data ?? [] }
    },
    (trip) => {
      isStale.value = false
      adopt(trip)
    },
  )
  const isRunning = computed(() => !!running.record.value?.length)
  const orders = computed<TrackingOrder[]>(() =>
    isRunning.value
      ? running.record.value!
      : handover.value.isCheckList.map((one) => ({ ...one, fromStep: '', destinationStatus: 0 })),
  )
  const stops = computed(() => stopsOf(orders.value))
  const hasArrived = ref(false)
  const destinationStatus = computed(() =>
    hasArrived.value ? 2 : destinationStatusOf(orders.value),
  )

  async function call<R extends { code: number }>(request: () => Promise<R>) {
    const reply = await send(request, { loading: '正在提交中...', failed: '操作失败，请稍后重试!' })
    if (reply) hasChanged.value = true
    return reply
  }

  async function reload() {
    hasChanged.value = isStale.value = true
    await running.reload()
  }

  async function report(step: TripStep) {
    if (!(await call(() => arrivePointTask(step)))) return
    showToast('操作成功', { icon: 'success' })
    // The next step's button appears in the same place, where a double tap would hit it.
    await Promise.all([reload(), wait(500)])
  }

  async function confirmLoading(stop: Stop) {
    const open = ordersBefore(stop, 3)
    if (open.every((order) => affirmed.has(String(order.id)))) return report(nextStepAt(stop))
    const reply = await call(() =>
      getAffirmList(open.map((order) => ({ trackingNumber: order.transportNumber }))),
    )
    if (!reply) return
    if (reply.data?.length) loading.value = { stop, lines: reply.data }
    // Confirmed during an earlier visit, whose step was lost.
    else if (open.every((order) => Number(order.actualWeight) > 0)) await report(nextStepAt(stop))
    else showToast('当前暂无确认数据，请稍后再试！')
  }

  async function affirm() {
    if (!loading.value) return
    const { stop, lines } = loading.value
    if (!(await call(() => driverAffirm(lines)))) return
    for (const order of stop.orders) affirmed.add(String(order.id))
    loading.value = undefined
    await report(nextStepAt(stop))
  }

  async function stepAt(stop: Stop) {
    if (stop.step === 2) return confirmLoading(stop)
    if (!isRunning.value && !isStarted) {
      const { detailIds } = handover.value
      isStarted = !!(await call(() => startOrEndTask({ type: 'start', detailIds })))
      if (!isStarted) return
    }
    await report(nextStepAt(stop))
  }

  async function stepAtDestination() {
    const detailIds = idsOf(orders.value)
    if (!destinationStatus.value) return report({ destinationStatus: 1, fromStep: 3, detailIds })
    // The trip may have ended even if the response is lost, and its banner must then disappear.
    hasChanged.value = true
    isEnded.value ||= !!(await call(() => startOrEndTask({ type: 'end', detailIds })))
    if (!isEnded.value) return
    removeStored(handoverKey)
    const arrival = { destinationStatus: 2, fromStep: 3, detailIds }
    if (!(await call(() => arrivePointTask(arrival)))) return
    // No reload: the server now holds no trip, which would look like a new one.
    hasArrived.value = true
    showToast('订单完成，将在2秒后返回任务界面!', { ms: 2000 })
    return leaveLater(goBack, 2000)
  }

  const { submit, isBusy } = useSubmit((work: () => Promise<unknown>) => work())

  onBackPress(() => {
    if (hasChanged.value) void goBack()
    return hasChanged.value
  })

  return {
    handover,
    running,
    isRunning,
    orders,
    stops,
    destinationStatus,
    loading,
    isEnded,
    isStale,
    isBusy,
    reload: () => submit(reload),
    stepAt: (stop: Stop) => submit(() => stepAt(stop)),
    affirm: () => submit(affirm),
    stepAtDestination: () => submit(stepAtDestination),
  }
}
