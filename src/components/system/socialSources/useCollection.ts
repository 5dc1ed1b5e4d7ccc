import { markReported } from '@/api/failures'
import { computed, reactive, ref, shallowRef, type Ref } from 'vue'
import { isOk } from '@/api/request'
import { getCarDepartInfo, getCarDriver } from '@/api/socialSourceDriverApi'
import {
  getOrderDetails,
  postOrderEdit,
  type CollectionOrderLine,
  type OrderHeader,
  type OrderPayload,
  type SocialSource,
  type StoreBlock,
} from '@/api/socialSourceOrderApi'
import { addSocialSource, type CreatedOrder } from '@/api/socialSourceRegisterApi'
import { getStoreInfoNew } from '@/api/socialStoreApi'
import { getCodeWasteInfo } from '@/api/wasteCatalogApi'
import { modal } from '@/runtime/modal'
import { hideLoading, showDialog, showLoading, showToast } from '@/runtime/notices'
import { fetchAhead, openPage, usePage } from '@/runtime/pages'
import { exact, sum } from '@/utils/decimal'
import { blockOfOrder, blockOfStore, emptyBlock, emptyHeader, headerOfOrder } from './storeBlock'
import { usePrefetched } from '@/composables/usePrefetched'
import { returnTo, useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'

export interface WasteCode {
  wasteCode: string
  wasteRelationId: string
}

interface CollectionOptions {
  /** The lines of an empty form. */
  newLines: () => CollectionOrderLine[]
  newHeader?: () => OrderHeader
  /** The waste code that the order names, where its kind names one. */
  wasteCode?: string
  /** The code under which the national list has the waste of every line. */
  lineCode?: string
  /** Changes the lines of an order that was read back into what the form edits. */
  toForm?: (lines: CollectionOrderLine[], order: SocialSource) => CollectionOrderLine[]
  /** Changes a line into what the order says of it. */
  toOrder?: (line: CollectionOrderLine) => CollectionOrderLine
  /** What keeps the form from being sent, or nothing. */
  faultOf: (lines: CollectionOrderLine[]) => string
  /** Goes on with a created order. */
  onCreated: (created: CreatedOrder) => unknown
}

/**
 * What the three registrations of collected waste have in common: the store, the photos, the lines
 * with their totals, the departure gate, and sending a new or a changed order once.
 */
export function useCollection(options: CollectionOptions) {
  const page = usePage()
  const { orderId = '', unitCode = '' } = page.query
  const isEdit = orderId !== ''
  // Once the order exists, the next pages must open even if the line drops or a build is deployed.
  fetchAhead(['/pages/common/webview/index', '/pages/system/socialSources/driver/submitOrder'])

  const car = usePrefetched(getCarDriver)
  const carNumber = () => car.value.value?.carNum ?? ''
  const { lineCode, wasteCode } = options
  const waste = lineCode ? usePrefetched(() => getCodeWasteInfo({ code: lineCode })) : undefined
  const store: StoreBlock = reactive(emptyBlock())
  const header: OrderHeader = reactive(options.newHeader?.() ?? emptyHeader())
  const lines: Ref<CollectionOrderLine[]> = ref(isEdit ? [] : options.newLines())
  /** What the store's company calls the waste; known once a store was picked. */
  const codes: Ref<WasteCode[]> = ref([])
  const order = shallowRef<SocialSource>()
  const hasFailed = ref(false)
  const uploads = useUploads()
  let storeChoice = 0
  let lookup: Promise<unknown> = Promise.resolve()

  const totalWeight = computed(() => sum(lines.value.map((line) => line.weight)))
  const totalMoney = computed(() => sum(lines.value.map((line) => line.totalMoney)))

  /** The latest choice wins over a card that is still being looked up. */
  function setStore(block: StoreBlock) {
    storeChoice++
    const { id } = store
    Object.assign(store, block, id === undefined ? {} : { id })
  }

  async function findStore(card: string) {
    const own = ++storeChoice
    const close = showLoading('正在识别...')
    try {
      const reply = await getStoreInfoNew({ unitCode: card })
      if (own !== storeChoice || !isOk(reply)) return
      if (reply.data) setStore(blockOfStore(reply.data))
      else showToast('未找到该门店')
    } catch {
      // The request layer has shown why.
    } finally {
      close()
    }
  }

  async function loadOrder() {
    hasFailed.value = false
    try {
      const reply = await getOrderDetails({ id: orderId })
      if (!isOk(reply) || !reply.data) throw markReported(new Error('no order'))
      const found = reply.data
      setStore(blockOfOrder(found))
      Object.assign(header, headerOfOrder(found))
      const saved = structuredClone(found.generationOrderVoList ?? [])
      lines.value = options.toForm?.(saved, found) ?? saved
      order.value = found
    } catch {
      hasFailed.value = true
    }
  }

  if (isEdit) {
    page.title.value = '修改订单'
    void loadOrder()
  } else if (unitCode) {
    void findStore(unitCode)
  }

  function reset() {
    Object.assign(store, emptyBlock())
    Object.assign(header, options.newHeader?.() ?? emptyHeader())
    lines.value = options.newLines()
    codes.value = []
  }

  /** Nobody drives off with a vehicle that was not checked, or was found faulty. */
  async function passesGate(): Promise<boolean> {
    const reply = await getCarDepartInfo({ carNumber: carNumber() })
    if (!isOk(reply)) return false
    const isFaulty = reply.data && String(reply.data.status) === 'false'
    if (reply.data && !isFaulty) return true
    hideLoading()
    const { confirm } = await showDialog({
      title: '系统提示',
      text: isFaulty
        ? '当前车牌填写的车辆检查信息中包含异常内容，不允许发车，请重新填写车辆检查或者选择车牌号！点击【确定】可前往填写车辆检查。'
        : '当前车牌未填写发车前检查，填写后方可提交订单，是否前往填写？',
    })
    if (confirm) openPage('/pages/system/socialSources/common/startInspect')
    return false
  }

  async function meansTonnes(): Promise<boolean> {
    if (exact(totalWeight.value).lt(30)) return true
    hideLoading()
    const text = '当前单位为吨，请核实数据是否正确?'
    return (await showDialog({ title: '系统提示', text })).confirm
  }

  const payload = (): OrderPayload => ({
    ...(codes.value[0] ?? (wasteCode && !isEdit ? { wasteCode, wasteRelationId: '' } : {})),
    sysAccount: { ...store, carNumber: carNumber() },
    wmsSocialSource: { ...header },
    generationOrders: lines.value.map((line) => ({
      ...(options.toOrder?.(line) ?? line),
      wasteId: line.wasteId || (waste?.value.value?.id ?? ''),
    })),
  })

  async function change(): Promise<void> {
    const reply = await postOrderEdit(payload())
    if (!isOk(reply)) return modal.msgError('提交失败！')
    await returnTo('/pages/system/socialSources/driver/myOrder')
  }

  async function create(): Promise<void> {
    const reply = await addSocialSource(payload())
    if (!isOk(reply)) return modal.msgError('提交失败！')
    if (!reply.data) return
    reset()
    await options.onCreated(reply.data)
  }

  async function send(): Promise<void> {
    const close = showLoading('正在提交中...')
    await (isEdit ? change() : create()).finally(close)
  }

  const { submit: saveOrder, isBusy } = useSubmit(async () => {
    if (isEdit && !order.value) return showToast('订单加载中，请稍后再试')
    const fault = options.faultOf(lines.value)
    if (fault) return showToast(fault)
    if (!(await uploads.settled())) return
    const close = showLoading('正在提交中...')
    try {
      await lookup
      if (!(await car.isKnown()) || (waste && !(await waste.isKnown()))) return
      if ((await passesGate()) && (await meansTonnes())) await send()
    } finally {
      close()
    }
  })

  return {
    isEdit,
    isReady: computed(() => !isEdit || order.value !== undefined),
    hasFailed,
    loadOrder,
    store,
    header,
    lines,
    codes,
    totalWeight,
    totalMoney,
    uploads,
    setStore,
    findStore,
    /** The order is not sent before this has ended. */
    waitFor: (work: Promise<unknown>) => void (lookup = work),
    saveOrder,
    isBusy,
  }
}

export type Collection = ReturnType<typeof useCollection>
