import { computed, ref, shallowRef } from 'vue'
import { isOk } from '@/api/request'
import {
  getNewTodayQuotation,
  getSelfReceiptOrderInfo,
  storageFacilities,
  type ReceiptKind,
  type ReceiptQuotation,
  type StorageFacility,
} from '@/api/selfReceiptOrderApi'
import { getDicts, type DictEntry } from '@/api/dictApi'
import { showLoading } from '@/runtime/notices'
import { dealDict, type Option } from '@/utils/ranvo'
import {
  linesOf,
  newLine,
  newReceipt,
  receiptSums,
  withWeight,
  type VarietyLine,
} from './selfReceipt'
import { useRecord } from '@/composables/useRecord'

const varieties = { DC: 'social_source_battery_type', FY: 'social_source_oil_type' }

/** The receipt being entered, with what its waste kind offers: varieties, prices and facilities. */
export function useSelfReceipt(id: string, isHeld: boolean) {
  const receipt = ref(newReceipt())
  const lines = shallowRef<VarietyLine[]>([])
  const isNew = ref(!id)
  const sums = computed(() => receiptSums(receipt.value, lines.value))

  const options = shallowRef<Option<DictEntry>[]>([])
  const facilities = shallowRef<StorageFacility[]>([])
  /** Varieties or facilities did not come; `loadKind` asks again. */
  const hasFailed = ref(false)

  let prices: Promise<readonly ReceiptQuotation[] | undefined> | undefined

  /** The prices of the receipt's day; those that did not come are asked for at the next need. */
  function loadPrices() {
    const { receiptTime, ylRegisterType } = receipt.value
    const own = getNewTodayQuotation({ quotationTimeStr: receiptTime, type: ylRegisterType }).then(
      (reply) => (isOk(reply) ? (reply.data ?? []) : undefined),
      () => undefined,
    )
    prices = own
    void own.then((list) => {
      if (!list && prices === own) prices = undefined
    })
    return own
  }

  async function addLine(specs: string) {
    const kind = receipt.value.ylRegisterType
    const close = showLoading('正在获取当日报价...')
    const quotations = await (prices ?? loadPrices()).finally(close)
    const isGone = receipt.value.ylRegisterType !== kind
    if (!quotations || isGone || lines.value.some((line) => line.specs === specs)) return
    lines.value = [...lines.value, newLine(specs, quotations)]
  }

  async function loadFacilities(kind: ReceiptKind) {
    const reply = await storageFacilities({ ylRegisterType: kind }).catch(() => undefined)
    if (receipt.value.ylRegisterType !== kind) return
    if (reply && isOk(reply)) facilities.value = reply.data ?? []
    else hasFailed.value = true
  }

  async function loadKind() {
    const kind = receipt.value.ylRegisterType
    hasFailed.value = false
    options.value = []
    facilities.value = []
    void loadPrices()
    void loadFacilities(kind)
    const reply = await getDicts(varieties[kind]).catch(() => undefined)
    if (receipt.value.ylRegisterType !== kind) return
    if (!reply || !isOk(reply)) return void (hasFailed.value = true)
    options.value = dealDict(reply.data)
    const [first] = options.value
    if (isNew.value && kind === 'FY' && first && !lines.value.length) await addLine(first.text)
  }

  /** Batteries and oil are stored apart, so another kind needs another place. */
  function setKind(kind: ReceiptKind) {
    if (!isNew.value || kind === receipt.value.ylRegisterType) return
    Object.assign(receipt.value, { ylRegisterType: kind, storageId: '', storageName: '' })
    lines.value = []
    void loadKind()
  }

  /** An oil delivery is mostly one variety: it weighs what the scales say. */
  function setWeight(field: 'grossWeight' | 'tareWeight', weight: string) {
    receipt.value[field] = weight
    const [first, ...rest] = lines.value
    if (receipt.value.ylRegisterType !== 'FY' || !first) return
    const net = sums.value.weight
    lines.value = [withWeight(first, Number(net) > 0 ? net : ''), ...rest]
  }

  function startAnew() {
    receipt.value = newReceipt()
    lines.value = []
    isNew.value = true
    void loadKind()
  }

  const record = id
    ? useRecord(
        () => getSelfReceiptOrderInfo(id),
        (found) => {
          receipt.value = { ...newReceipt(), ...found }
          lines.value = linesOf(found, isHeld)
          void loadKind()
        },
      )
    : undefined
  if (!id) void loadKind()

  return {
    receipt,
    lines,
    sums,
    isNew,
    record,
    options,
    facilities,
    hasFailed,
    loadKind,
    loadPrices,
    addLine,
    setKind,
    setWeight,
    startAnew,
  }
}
