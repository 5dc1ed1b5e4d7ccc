import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { getCompanyOrderInfo, updateSocialSource } from '@/api/driver/driverOrderPayApi'
import { type HaulOrder, postTripartiteCompany } from '@/api/driver/socialSourceHaulApi'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useRecord } from '@/composables/useRecord'
import { useSaved, useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'
import { showLoading, showToast } from '@/runtime/notices'
import { fetchAhead, openPage } from '@/runtime/pages'
import { useTimers } from '@/runtime/timers'
import { type Id, isMissing, type Served } from '@/utils/serverData'
import { passesGate } from './departureGate'
import { destinationAt, destinationOf } from './destination'
import {
  amountToPay,
  editedOrder,
  formLine,
  newWasteRegistration,
  photosOf,
  priceTotal,
  producerOf,
  totalOf,
  validate,
  type WasteKind,
} from './registration'
import { useDestination } from './useDestination'

interface RegistrationOptions {
  kind: WasteKind
  /** The order to edit; empty for a new registration. */
  orderId: Id | undefined
  /** Completes the lines before they are validated. */
  beforeSubmit?: () => Promise<unknown>
  onEdited: () => void
}

const listPage = '/pages/system/driver/transportRecord'

/** The state of a driver's registration form, from the first field to the payment. */
export function useRegistration({ kind, orderId, beforeSubmit, onEdited }: RegistrationOptions) {
  const isEdit = !isMissing(orderId)
  const producer = reactive(producerOf())
  const photos = reactive(photosOf())
  const lines = ref([formLine()])
  const destination = useDestination()
  const uploads = useUploads()
  const { after } = useTimers()
  fetchAhead([listPage])

  function fill(stored?: Served<HaulOrder>) {
    Object.assign(producer, producerOf(stored))
    Object.assign(photos, photosOf(stored))
    destination.chosen.value = stored ? destinationOf(stored) : destinationAt()
    lines.value = stored ? (stored.generationOrderVoList ?? []).map(formLine) : [formLine()]
  }

  const order = isEdit ? useRecord(() => getCompanyOrderInfo(orderId), fill) : undefined
  // `validate` checks the stored figures that an amount is computed from.
  const fields = useFields({ stored: () => order?.record.value })
  const payTotal = computed(() => totalOf(lines.value, order?.record.value))
  const pricedFigures = computed(() =>
    lines.value.map(({ weight, wastePrice }) => [weight, wastePrice]),
  )
  const form = () => ({
    kind,
    producer,
    photos,
    destination: destination.chosen.value,
    lines: lines.value,
  })

  /** The saved order while it waits for its payment. */
  const unpaid = shallowRef<{ payTotal: Id; payPhone: string; payNo: string }>()
  const isSaved = ref(false)
  /** A reply without data leaves the form filled, although the order exists. */
  const { isSaved: isRepeat, markSaved } = useSaved(() => [newWasteRegistration(form())])
  let isClosed = false
  let unblock = () => {}
  onScopeDispose(() => {
    isClosed = true
    unblock()
  })

  async function create() {
    const carNumber = producer.carNumber.trim()
    const body = newWasteRegistration(form())
    const amount = payTotal.value
    const inspect = () => openPage('/pages/system/driver/startInspect', { carNumber })
    const close = showLoading('正在提交...')
    if (!(await passesGate(carNumber, inspect).finally(close))) return
    const reply = await send(() => postTripartiteCompany(body), {
      loading: '正在提交...',
      failed: '提交失败！',
    })
    if (!reply) return
    const created = reply.data
    if (!created) return markSaved([body])
    isSaved.value = true
    showToast('提交成功！', { icon: 'success' })
    // An order can be paid only from this form, so it must stay open until the sheet shows.
    unblock = showLoading('')
    after(1500, () => {
      unblock()
      unpaid.value = {
        payTotal: amountToPay(created.totalMoney, amount),
        payPhone: created.phoneId || body.sysAccount.phoneId,
        payNo: created.payNo ?? '',
      }
    })
  }

  async function saveEdit(stored: Served<HaulOrder>) {
    const texts = { loading: '正在提交...', done: '修改成功！', failed: '提交失败！' }
    if (await send(() => updateSocialSource(editedOrder(stored, form())), texts)) onEdited()
  }

  const { submit: sureClick, isBusy } = useSubmit(async () => {
    if (isSaved.value || !fields.isWellFormed()) return
    if (!(await uploads.settled())) return
    const [areBranchesKnown] = await Promise.all([destination.branches.ensure(), beforeSubmit?.()])
    // The driver may have left the form while it waited.
    if (isClosed) return
    if (!areBranchesKnown && !destination.chosen.value.pointName) {
      return showToast('收集网点加载失败，暂时无法提交，请稍后重试！', { ms: 3000 })
    }
    lines.value.forEach(priceTotal)
    const needsBranch = destination.branches.options.value.length > 0
    if (!fields.check(() => validate(form(), { needsBranch, stored: order?.record.value }))) return
    // Completing the lines may have turned them into the saved ones again.
    if (isRepeat.value) return
    if (!order) await create()
    else if (order.record.value) await saveEdit(order.record.value)
  })

  /** Empties the form and opens a tab of the order list. */
  function finish(current: 1 | 2) {
    fill()
    unpaid.value = undefined
    isSaved.value = false
    openPage(listPage, { current })
  }

  return {
    order,
    producer,
    photos,
    lines,
    destination,
    payTotal,
    ifValid: fields.ifValid,
    pricedFigures,
    unpaid,
    isSaved,
    isRepeat,
    isBusy,
    sureClick,
    finish,
  }
}
