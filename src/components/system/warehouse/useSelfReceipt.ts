import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { markReported } from '@/api/failures'
import {
  getNewTodayQuotation,
  getSelfReceiptOrderInfo,
  type ReceiptKind,
  type SelfReceiptOrder,
  type ServedReceipt,
  storageFacilities,
} from '@/api/warehouse/selfReceiptOrderApi'
import { useDicts } from '@/composables/useDicts'
import { useRecord } from '@/composables/useRecord'
import { useOptions, useSideRequest } from '@/composables/useSideRequest'
import { showLoading } from '@/runtime/notices'
import { textOf } from '@/utils/serverData'
import { delivererWriter } from './deliverer'
import {
  formOf,
  linesOf,
  newLine,
  newReceipt,
  receiptSums,
  type VarietyLine,
  withWeight,
} from './selfReceipt'

const varietyDicts = { DC: 'social_source_battery_type', FY: 'social_source_oil_type' } as const

/** The receipt being entered, with the varieties, prices and facilities of its waste kind. */
export function useSelfReceipt(id: string, isDraft: boolean) {
  const receipt = ref(newReceipt())
  const lines = shallowRef<VarietyLine[]>([])
  const isNew = ref(!id)
  const sums = computed(() => receiptSums(receipt.value, lines.value))
  const deliverer = shallowRef(delivererWriter(receipt.value))
  const kind = computed(() => receipt.value.ylRegisterType)
  const hasRecord = () => isNew.value || !!receipt.value.id

  const { dicts } = useDicts(varietyDicts.DC, varietyDicts.FY)
  const varieties = computed(() => (kind.value ? dicts[varietyDicts[kind.value]] : []))

  const { options: facilities } = useOptions(
    () => storageFacilities({ ylRegisterType: kind.value }),
    (one) => ({ text: textOf(one.storageName), value: textOf(one.id) }),
    { parent: () => (hasRecord() ? kind.value : '') },
  )

  const prices = useSideRequest(
    () => getNewTodayQuotation({ quotationTimeStr: receipt.value.receiptTime, type: kind.value }),
    (reply) => reply.data ?? [],
    { parent: () => (hasRecord() ? kind.value + receipt.value.receiptTime : '') },
  )

  /** The prices for the current kind and day, or undefined if they cannot be loaded. */
  async function currentPrices() {
    // A change of kind or day starts its request on the next tick.
    await nextTick()
    return (await prices.ensure()) ? prices.value.value : undefined
  }

  async function addLine(specs: string) {
    const kindAtTap = kind.value
    const close = showLoading('正在获取当日报价...')
    const quotations = await currentPrices().finally(close)
    const isPresent = lines.value.some((line) => line.specs === specs)
    if (!quotations || kind.value !== kindAtTap || isPresent) return
    lines.value = [...lines.value, newLine(specs, quotations)]
  }

  watch(varieties, ([first]) => {
    if (isNew.value && kind.value === 'FY' && first && !lines.value.length) void addLine(first.text)
  })

  /** Batteries and oil are stored apart, so changing the kind clears the facility. */
  function setKind(next: ReceiptKind) {
    if (!isNew.value || next === kind.value) return
    Object.assign(receipt.value, { ylRegisterType: next, storageId: '', storageName: '' })
    lines.value = []
  }

  /** An oil delivery is usually one variety, so its first line takes the net weight. */
  function setWeight(field: 'grossWeight' | 'tareWeight', weight: string) {
    receipt.value[field] = weight
    const [first, ...rest] = lines.value
    if (receipt.value.ylRegisterType !== 'FY' || !first) return
    const net = sums.value.weight
    lines.value = [withWeight(first, Number(net) > 0 ? net : ''), ...rest]
  }

  function setReceipt(next: SelfReceiptOrder) {
    receipt.value = next
    lines.value = []
    deliverer.value = delivererWriter(receipt.value)
  }

  function startNext() {
    setReceipt(newReceipt())
    isNew.value = true
    void prices.reload()
  }

  async function fill(stored: ServedReceipt) {
    setReceipt(formOf(stored))
    // Only oil is priced again, when its moisture is corrected.
    const quotations = kind.value === 'FY' ? await currentPrices() : []
    if (!quotations) throw markReported(new Error('no quotation'))
    lines.value = linesOf(stored, isDraft, quotations)
  }

  return {
    receipt,
    lines,
    sums,
    isNew,
    record: id ? useRecord(() => getSelfReceiptOrderInfo(id), fill) : undefined,
    varieties,
    facilities,
    deliverer,
    addLine,
    setKind,
    setWeight,
    startNext,
  }
}
