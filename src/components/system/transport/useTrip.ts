import { computed, ref, shallowRef } from 'vue'
import { isRefusal } from '@/api/failures'
import type { TrackingOrder } from '@/api/transport/trackingOrderListApi'
import {
  arrivePointTask,
  driverAffirm,
  getAffirmList,
  getInTransitList,
  type LoadingLine,
  startOrEndTask,
  type TripStep,
} from '@/api/transport/trackingTaskApi'
import { send } from '@/composables/send'
import { orEmpty, useRecord } from '@/composables/useRecord'
import { useLeaveLater, useSubmit, withPause } from '@/composables/useSubmit'
import { hideToast, showDialog, showSheet, showToast, toast } from '@/runtime/notices'
import { usePage } from '@/runtime/pages'
import { refreshPages } from '@/runtime/refreshPages'
import { getStored, setStored } from '@/runtime/storage'
import { joined } from '@/utils/format'
import {
  destinationStatusOf,
  type Handover,
  handoverKey,
  handoverOf,
  idsOf,
  type MapData,
  nextStepAt,
  ordersBefore,
  ordersIn,
  type Stop,
  stopsOf,
} from './trip'

/**
 * The driver's trip: the one that the server holds, or else a new one from the task list's
 * selection. Each step is followed by a reload, also after a failure: a step may have counted
 * although its reply was lost.
 */
export function useTrip() {
  const page = usePage()
  const leaveLater = useLeaveLater()
  const handover = { ...handoverOf([]), ...getStored<Handover>(handoverKey) }
  const orders = shallowRef<TrackingOrder[]>(
    handover.isCheckList.map((order) =>
      // One in transit belongs to a trip that has ended, but whose arrival was not reported.
      order.transportStatus === 'YSZ' ? order : { ...order, fromStep: '', destinationStatus: 0 },
    ),
  )
  /** The route as it was planned when the page opened. */
  const mapData = shallowRef<MapData>()
  const loading = shallowRef<{ stop: Stop; orders: TrackingOrder[]; lines: LoadingLine[] }>()
  /** True from the end of a step until the trip has been reloaded. */
  const isStale = ref(false)

  const running = useRecord(
    () => orEmpty(getInTransitList()),
    (trip) => {
      isStale.value = false
      if (trip.length) {
        orders.value = trip
        // From now on the selection would look like a new trip once this one has ended.
        setStored(handoverKey, { ...handover, isCheckList: [] })
      }
      const { startAddress } = handover.mapData
      mapData.value ??= { ...handoverOf(orders.value).mapData, startAddress }
    },
  )
  /** A trip that has ended may still be listed until its arrival is reported. */
  const isRunning = computed(
    () => !!running.record.value?.some((order) => order.transportStatus !== 'YWC'),
  )
  const stops = computed(() => stopsOf(orders.value))
  const destinationStatus = computed(() => destinationStatusOf(orders.value))

  /** True when the server itself refused the last request; false when its reply was lost. */
  let isRefused = false

  function call<R extends { code: number }>(request: () => Promise<R>) {
    isRefused = false
    const attempt = () =>
      request().catch((error: unknown) => {
        isRefused = isRefusal(error)
        throw error
      })
    return send(attempt, { loading: '正在提交中...', failed: '操作失败，请稍后重试!' })
  }

  /** Pass `isOver` if nothing is left to report once the server no longer lists the trip. */
  async function reload(isOver = destinationStatus.value !== 1) {
    const wasRunning = isRunning.value
    isStale.value = true
    // The next step's button appears in the same place, where a double tap would hit it.
    await withPause(running.reload())
    if (isOver && wasRunning && !running.record.value?.length) orders.value = []
  }

  async function report(step: TripStep) {
    if (await call(() => arrivePointTask(step))) showToast('操作成功', { icon: 'success' })
    await reload()
  }

  /** Shows the loads that wait for confirmation. */
  async function checkLoading(stop: Stop, waiting = ordersBefore(stop, 3)) {
    const numbers = waiting.map((order) => ({ trackingNumber: order.transportNumber }))
    const reply = await call(() => getAffirmList(numbers))
    if (!reply) return
    if (!reply.data?.length) return askToGoOn(stop, waiting)
    loading.value = { stop, orders: ordersIn(reply.data, waiting), lines: reply.data }
  }

  /** Only the driver knows whether loads that cannot be confirmed now were confirmed before. */
  async function askToGoOn(stop: Stop, loaded: TrackingOrder[]) {
    loading.value = undefined
    const numbers = loaded.map((order) => order.transportNumber)
    const { confirm } = await showDialog({
      title: '当前暂无确认数据',
      text: `运输单号：${joined(numbers, '、')}。如您已确认过以上装货，可以继续；否则请稍后再试。`,
      confirmText: '已确认，继续',
      cancelText: '稍后再试',
    })
    if (confirm) await report(nextStepAt(stop, loaded))
  }

  async function affirm() {
    if (!loading.value) return
    const { stop, orders: loaded, lines } = loading.value
    if (await call(() => driverAffirm(lines))) {
      loading.value = undefined
      return report(nextStepAt(stop, loaded))
    }
    if (!isRefused) return checkLoading(stop)
    // A load confirmed before may still be listed. On its own, it does not hold back the others.
    const isAlone = loaded.length === 1
    const title = `装货确认未成功：${toast.value?.text ?? ''}`
    hideToast()
    const choices = ['稍后再试', isAlone ? '之前已确认过，继续' : '逐单确认']
    const choice = await showSheet({ title, choices })
    // The next try loads them again, since the producer may have corrected them.
    loading.value = undefined
    if (choice !== 1) return
    return isAlone ? report(nextStepAt(stop, loaded)) : checkLoading(stop, loaded.slice(0, 1))
  }

  async function stepAt(stop: Stop) {
    if (stop.step === 2) return checkLoading(stop)
    const start = { type: 'start', detailIds: idsOf(orders.value) } as const
    if (!isRunning.value && !(await call(() => startOrEndTask(start)))) return reload()
    await report(nextStepAt(stop))
  }

  async function stepAtDestination() {
    const status = destinationStatus.value
    const detailIds = idsOf(orders.value.filter((order) => destinationStatusOf([order]) === status))
    const step = { destinationStatus: status + 1, fromStep: 3, detailIds }
    if (!status) return report(step)
    const end = { type: 'end', detailIds } as const
    // Refused and gone: another phone has ended the trip.
    if (isRunning.value && !(await call(() => startOrEndTask(end)))) return reload(isRefused)
    if (!(await call(() => arrivePointTask(step)))) return reload()
    showToast('订单完成，将在2秒后返回任务界面!', { ms: 2000 })
    return leaveLater(2000)
  }

  const { submit, isBusy } = useSubmit((work: () => Promise<unknown>) => {
    refreshPages(page)
    return work()
  })

  return {
    startName: handover.startAddressName,
    mapData,
    running,
    isRunning,
    orders,
    stops,
    destinationStatus,
    loading,
    isStale,
    isBusy,
    reload: () => submit(() => reload()),
    stepAt: (stop: Stop) => submit(() => stepAt(stop)),
    affirm: () => submit(affirm),
    stepAtDestination: () => submit(stepAtDestination),
  }
}
