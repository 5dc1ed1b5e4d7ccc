import { computed, ref, watch } from 'vue'
import type { Params } from '@/api/request'
import { getGenerationOrderList, hsGetPageList, SendBack } from '@/api/waste/generationConfirmApi'
import type { Disposition, GenerationOrder } from '@/api/waste/generationOrderApi'
import { getHSGetVerifyList, wlwfSendBack } from '@/api/waste/plantVerifyApi'
import { send } from '@/composables/send'
import { usePagedList } from '@/composables/usePagedList'
import { useSearchDrafts } from '@/composables/useSearchDrafts'
import { useSelection } from '@/composables/useSelection'
import { useSubmit } from '@/composables/useSubmit'
import { modal } from '@/runtime/modal'
import { showDialog } from '@/runtime/notices'
import { validateStoredWeights } from './numberRules'

export type BatchConfirmation = ReturnType<typeof useBatchConfirmation>

const sources = {
  own: { load: getGenerationOrderList, sendBack: SendBack },
  plantStore: {
    load: (query: Params) => hsGetPageList({ ...query, wasteSource: 'ZCWF' }),
    sendBack: SendBack,
  },
  outside: { load: getHSGetVerifyList, sendBack: wlwfSendBack },
}

interface Settings {
  /** Which list and send-back endpoints to use. */
  source?: keyof typeof sources
  /** Whether a tab change, a pull-down, a confirmation and a send-back also clear the search text. */
  clearsSearch?: boolean
  /** Fields that each selected batch carries when it is posted. */
  extraFields?: (row: GenerationOrder) => object
}

/** Lists the waiting and the confirmed batches of one disposition, with selection and send-back. */
export function useBatchConfirmation(
  disposition: Disposition,
  { source = 'own', clearsSearch, extraFields }: Settings = {},
) {
  const api = sources[source]
  const code = ref('')
  const current = ref(0)
  const isWaiting = computed(() => current.value === 0)

  const drafts = useSearchDrafts()

  function clearSearch() {
    if (!clearsSearch) return
    code.value = ''
    drafts.discard()
  }

  function clear() {
    selection.clear()
    clearSearch()
  }
  watch(current, clearSearch, { flush: 'sync' })

  const list = usePagedList({
    query: () => ({ code: code.value, disposition, status: isWaiting.value ? 'DRK' : 'YQR' }),
    load: api.load,
    beforePullDown: clear,
  })
  const selection = useSelection(list)
  const weightTotal = computed(() => selection.total('weight'))
  /** The selected batches in list order, as they are posted. */
  const checked = computed(() =>
    selection.selected.value.map((row) => ({ ...row, isCheck: true, ...extraFields?.(row) })),
  )

  function reset() {
    clear()
    return list.restart()
  }

  /** Returns false and shows a toast when no row is selected or the weights cannot be summed. */
  function hasChosen(validate = validateStoredWeights): boolean {
    const error = checked.value.length ? validate(checked.value) : '请先选中数据！'
    if (error) modal.msgError(error)
    return !error
  }

  const { submit: sendBack, isBusy } = useSubmit(async () => {
    // A batch with an unreadable weight can still be sent back.
    if (!hasChosen(() => '')) return
    const { confirm } = await showDialog({ text: '请确认是否退回选中记录！' })
    // The selection may have changed behind the dialog.
    if (!confirm || !hasChosen(() => '')) return
    const texts = { loading: '正在提交中...', done: '退回成功！', failed: '退回失败！' }
    if (await send(() => api.sendBack(checked.value), texts)) await reset()
  })

  return {
    code,
    current,
    list,
    selection,
    checked,
    isWaiting,
    weightTotal,
    hasChosen,
    reset,
    sendBack,
    isBusy,
  }
}
