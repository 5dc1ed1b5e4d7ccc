import { computed, reactive, type Ref, ref } from 'vue'
import { repeatsLostWrite } from '@/api/lostWrites'
import { getCarDriver } from '@/api/socialSources/socialSourceDriverApi'
import {
  type CollectionOrderLine,
  getOrderDetails,
  type OrderHeader,
  type OrderPayload,
  postOrderEdit,
  type ServedOrder,
  type StoreBlock,
} from '@/api/socialSources/socialSourceOrderApi'
import { addSocialSource, type CreatedOrder } from '@/api/socialSources/socialSourceRegisterApi'
import { getCodeWasteInfo } from '@/api/socialSources/wasteCatalogApi'
import { getStoreInfoNew } from '@/api/socialStore/socialStoreApi'
import { passesGate } from '@/components/system/driver/departureGate'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { newRecord, useRecord } from '@/composables/useRecord'
import { useSideRequest } from '@/composables/useSideRequest'
import { returnTo, useSaved, useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'
import { hideLoading, showDialog, showLoading, showToast } from '@/runtime/notices'
import { fetchAhead, openPage, usePage } from '@/runtime/pages'
import { refreshPages } from '@/runtime/refreshPages'
import { exact, sum } from '@/utils/decimal'
import { isOneOf, sameId, type Served } from '@/utils/serverData'
import { blockOfOrder, blockOfStore, emptyBlock, emptyHeader, headerOfOrder } from './storeBlock'

interface WasteCode {
  wasteCode: string
  wasteRelationId: string
}

/** An edit sends a stored line back whole; the fields that the form edits must not be null. */
const editableLine = (line: Served<CollectionOrderLine>) =>
  ({
    ...line,
    wasteId: line.wasteId ?? '',
    weight: line.weight ?? '',
    wastePrice: line.wastePrice ?? '',
    totalMoney: line.totalMoney ?? '',
  }) as CollectionOrderLine

/** Returns true, with a toast, for an order that can no longer be changed. */
function isSettled(order: ServedOrder | null | undefined): boolean {
  if (!isOneOf(order?.status, ['YRK', 'YTD', 'YTH'])) return false
  showToast('该订单已入库或退单，不能修改！')
  refreshPages()
  return true
}

const inspect = () => openPage('/pages/system/socialSources/common/startInspect')

interface CollectionOptions {
  /** The lines of an empty form. */
  newLines: () => CollectionOrderLine[]
  newHeader?: () => OrderHeader
  /** The order's waste code, for kinds that have a fixed one. */
  wasteCode?: string
  /** The national catalogue code of every line's waste. */
  lineCode?: string
  /** The field of a line that the total sums; `totalMoney` by default. */
  amountField?: 'totalMoney' | 'wastePrice'
  /** Maps the lines of a stored order to the form's. */
  toForm?: (lines: CollectionOrderLine[], order: ServedOrder) => CollectionOrderLine[]
  /** Maps a form line to the request's. */
  toOrder?: (line: CollectionOrderLine) => CollectionOrderLine
  /** Returns the first validation message, or "". */
  validateLines: (lines: CollectionOrderLine[]) => string
  /** Called after a new order has been saved. */
  onCreated: (created: CreatedOrder) => unknown
}

/**
 * The shared state of the three collection forms: store, photos, lines and totals, the departure
 * check, and submitting a new or edited order.
 */
export function useCollection(options: CollectionOptions) {
  const page = usePage()
  const { orderId = '', unitCode = '' } = page.query
  const isEdit = orderId !== ''
  // Once the order exists, the next pages must open even if the connection drops or a build is
  // deployed.
  fetchAhead(['/pages/common/webview/index', '/pages/system/socialSources/driver/submitOrder'])

  const car = useSideRequest(getCarDriver, ({ data }) => data)
  const carNumber = () => car.value.value?.carNum ?? ''
  const { lineCode, wasteCode, amountField = 'totalMoney' } = options
  const waste = lineCode
    ? useSideRequest(
        () => getCodeWasteInfo({ code: lineCode }),
        ({ data }) => data,
      )
    : undefined
  const store: StoreBlock = reactive(emptyBlock())
  const header: OrderHeader = reactive((!isEdit && options.newHeader?.()) || emptyHeader())
  const lines: Ref<CollectionOrderLine[]> = ref(isEdit ? [] : options.newLines())
  /** The company's code for the waste; loaded when a store is picked. */
  const codes: Ref<WasteCode[]> = ref([])
  const fields = useFields()
  const uploads = useUploads()
  let storeChoice = 0
  let lookup: Promise<unknown> = Promise.resolve()

  const totalWeight = computed(() => sum(lines.value.map((line) => line.weight)))
  const totalMoney = computed(() => sum(lines.value.map((line) => line[amountField])))

  /** The latest choice wins over a card that is still being looked up. */
  function setStore(block: StoreBlock) {
    storeChoice++
    const { id, handleBy } = store
    const isSame = sameId(block.companyId, store.companyId)
    Object.assign(store, block, id !== undefined && { id }, isSame && { handleBy })
  }

  async function findStore(card: string) {
    const own = ++storeChoice
    const reply = await send(() => getStoreInfoNew({ unitCode: card }), { loading: '正在识别...' })
    if (!reply || own !== storeChoice) return
    if (reply.data) setStore(blockOfStore(reply.data))
    else showToast('未找到该门店')
  }

  const order = useRecord<ServedOrder>(
    () => (isEdit ? getOrderDetails({ id: orderId }) : newRecord({ id: '' })),
    (stored) => {
      if (!isEdit) return
      setStore(blockOfOrder(stored))
      Object.assign(header, headerOfOrder(stored))
      const storedLines = (stored.generationOrderVoList ?? []).map(editableLine)
      lines.value = options.toForm?.(storedLines, stored) ?? storedLines
      isSettled(stored)
    },
  )

  if (isEdit) page.title.value = '修改订单'
  else if (unitCode) void findStore(unitCode)

  function reset() {
    Object.assign(store, emptyBlock())
    Object.assign(header, options.newHeader?.() ?? emptyHeader())
    lines.value = options.newLines()
    codes.value = []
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

  const { isSaved, markSaved } = useSaved(() => [payload()])

  /** Asks the server, since the warehouse may have received or returned the order meanwhile. */
  async function isOpen(): Promise<boolean> {
    const reply = await send(() => getOrderDetails({ id: orderId }), { loading: '正在提交中...' })
    return !!reply && !isSettled(reply.data)
  }

  async function save(): Promise<void> {
    const texts = { loading: '正在提交中...', failed: '提交失败！' }
    if (isEdit) {
      if (!(await isOpen())) return
      const reply = await send(() => postOrderEdit(payload()), texts)
      if (reply) await returnTo('/pages/system/socialSources/driver/myOrder')
      return
    }
    const reply = await send(() => addSocialSource(payload()), texts)
    if (!reply) return
    const created = reply.data
    // The order exists even so, and the form stays filled.
    if (!created) return markSaved()
    reset()
    await options.onCreated(created)
  }

  const { submit: saveOrder, isBusy } = useSubmit(async () => {
    if (!order.isReady.value) return showToast('订单加载中，请稍后再试')
    const check = () => fields.check(() => options.validateLines(lines.value))
    if (!check()) return
    if (!(await uploads.settled())) return
    const close = showLoading('正在提交中...')
    try {
      // The driver may have been given another vehicle since the form was opened.
      if (!repeatsLostWrite(page, payload())) void car.reload()
      await lookup
      if (!(await car.ensure()) || (waste && !(await waste.ensure()))) return
      // Again, since the lines may have changed meanwhile.
      if ((await passesGate(carNumber(), inspect)) && check() && (await meansTonnes())) await save()
    } finally {
      close()
    }
  })

  return {
    isEdit,
    order,
    isReady: order.isReady,
    store,
    header,
    lines,
    codes,
    totalWeight,
    totalMoney,
    ifValid: fields.ifValid,
    uploads,
    setStore,
    findStore,
    /** Makes the submit wait for a look-up. */
    waitFor: (work: Promise<unknown>) => void (lookup = work),
    saveOrder,
    isBusy,
    isSaved,
  }
}

export type Collection = ReturnType<typeof useCollection>
