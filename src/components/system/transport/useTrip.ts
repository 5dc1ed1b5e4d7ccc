import { computed, ref, shallowRef } from 'vue'
import { isRefusal } from '@/api/failures'
import { isOk } from '@/api/request'
import type { TrackingOrder } from '@/api/trackingOrderListApi'
import {
  arrivePointTask,
  driverAffirm,
  getAffirmList,
  getInTransitList,
  type LoadingLine,
  startOrEndTask,
  type TripStep,
} from '@/api/trackingTaskApi'
import { refreshPages } from '@/composables/refreshPages'
import { send } from '@/composables/send'
import { useRecord } from '@/composables/useRecord'
import { goBack, useLeaveLater, useSubmit, withPause } from '@/composables/useSubmit'
import { showToast } from '@/runtime/notices'
import { usePage } from '@/runtime/pages'
import { getStored, removeStored, setStored } from '@/runtime/storage'
import { type Id, isOneOf } from '@/utils/serverData'
import {
  destinationStatusOf,
  type Handover,
  handoverKey,
  handoverOf,
  idsOf,
  type Loadings,
  nextStepAt,
  ordersBefore,
  ordersIn,
  type Stop,
  stopsOf,
} from './trip'

/**
 * The driver's trip: the one that the server holds, or else a new one from the task list's
 * selection. Starting, loading and ending each take two requests; when only the first succeeded,
 * the next tap sends only the second.
 */
export function useTrip() {
  const leaveLater = useLeaveLater()
  const handover = shallowRef({ ...handoverOf([]), ...getStored<Handover>(handoverKey) })
  const page = usePage()
  /** Leaves this page out, which keeps showing an ended trip. */
  const markChanged = () => refreshPages(page)
  /** True between a successful step and the end of the reload. */
  const isStale = ref(false)
  const isEnded = ref(false)
  const loading = shallowRef<{ stop: Stop; lines: LoadingLine[]; orders: TrackingOrder[] }>()
  let loadings: Loadings = handover.value.loadings ?? {}
  let isStarted = false
  /** An end went unanswered, so the server may have carried it out. */
  let mayHaveEnded = false

  function storeLoadings(next: Loadings) {
    loadings = next
    setStored(handoverKey, { ...handover.value, loadings })
  }

  /** Keeps only the confirmations whose step is still to be reported. */
  function pruneLoadings(trip: TrackingOrder[]) {
    const waiting = idsOf(trip.filter((order) => Number(order.fromStep) === 2))
    const kept = Object.entries(loadings).filter(([id]) => isOneOf(id, waiting))
    if (kept.length < Object.keys(loadings).length) storeLoadings(Object.fromEntries(kept))
  }

  /** Replaces a handover that describes another trip than the server's, keeping its start point. */
  function adopt(trip: TrackingOrder[]) {
    const { detailIds, startAddressName, mapData } = handover.value
    if (!trip.length || trip.some((order) => isOneOf(order.id, detailIds))) return
    const own = handoverOf(trip)
    own.mapData.startAddress = mapData.startAddress
    handover.value = { ...own, startAddressName }
  }

  let lastTrip: TrackingOrder[] = []
  const running = useRecord(
    async () => {
      const reply = await getInTransitList()
      if (!isOk(reply)) return reply
      // An ended trip stays on screen; an empty list would look like a new one.
      if (mayHaveEnded && !reply.data?.length) isEnded.value = true
      else lastTrip = reply.data ?? []
      return { ...reply, data: lastTrip }
    },
    (trip) => {
      isStale.value = false
      adopt(trip)
      pruneLoadings(trip)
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
    if (reply) markChanged()
    return reply
  }

  /** Like `call`, for a request whose outcome matters even when its reply is lost. */
  async function attempt(request: () => Promise<{ code: number }>) {
    let failure: 'refused' | 'unknown' = 'refused'
    const reply = await call(() =>
      request().catch((error: unknown) => {
        if (!isRefusal(error)) failure = 'unknown'
        throw error
      }),
    )
    return reply ? 'accepted' : (failure as 'refused' | 'unknown')
  }

  async function reload() {
    markChanged()
    isStale.value = true
    await running.reload()
  }

  async function report(step: TripStep) {
    if (!(await call(() => arrivePointTask(step)))) return
    showToast('操作成功', { icon: 'success' })
    // The next step's button appears in the same place, where a double tap would hit it.
    await withPause(reload())
  }

  const mark = (orders: readonly TrackingOrder[], state: Loadings[string]): Loadings =>
    Object.fromEntries(idsOf(orders).map((id) => [id, state]))

  /** Reports only the orders whose load was confirmed; the stop keeps waiting for the others. */
  const reportLoaded = (stop: Stop) =>
    report(
      nextStepAt(
        stop,
        ordersBefore(stop, 3).filter((order) => loadings[order.id] === 'accepted'),
      ),
    )

  async function confirmLoading(stop: Stop) {
    const open = ordersBefore(stop, 3)
    const waiting = open.filter((order) => loadings[order.id] !== 'accepted')
    if (waiting.length) {
      const reply = await call(() =>
        getAffirmList(waiting.map((order) => ({ trackingNumber: order.transportNumber }))),
      )
      if (!reply) return
      const lines = reply.data ?? []
      const listed = ordersIn(lines, waiting)
      // The server no longer asks for a load, so its confirmation arrived although the reply was lost.
      const arrived = waiting.filter((order) => loadings[order.id] && !listed.includes(order))
      if (arrived.length) storeLoadings({ ...loadings, ...mark(arrived, 'accepted') })
      if (lines.length) {
        loading.value = { stop, lines, orders: listed }
        return
      }
    }
    if (open.some((order) => loadings[order.id] === 'accepted')) await reportLoaded(stop)
    else showToast('当前暂无确认数据，请稍后再试！')
  }

  async function affirm() {
    if (!loading.value) return
    const { stop, lines, orders: listed } = loading.value
    const before = loadings
    // Stored first: the app may be closed while it waits.
    storeLoadings({ ...before, ...mark(listed, 'sent') })
    const outcome = await attempt(() => driverAffirm(lines))
    if (outcome === 'refused') storeLoadings(before)
    if (outcome !== 'accepted') return
    storeLoadings({ ...before, ...mark(listed, 'accepted') })
    loading.value = undefined
    await reportLoaded(stop)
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

  async function end(detailIds: Id[]) {
    const outcome = await attempt(() => startOrEndTask({ type: 'end', detailIds }))
    if (outcome === 'accepted') isEnded.value = true
    else if (outcome === 'unknown') mayHaveEnded = true
    // A withdrawn order may have come back to the trip.
    else await reload()
  }

  async function stepAtDestination() {
    const detailIds = idsOf(orders.value)
    if (!destinationStatus.value) return report({ destinationStatus: 1, fromStep: 3, detailIds })
    // The trip may have ended even if the response is lost, and its banner must then disappear.
    markChanged()
    if (!isEnded.value) await end(detailIds)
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
