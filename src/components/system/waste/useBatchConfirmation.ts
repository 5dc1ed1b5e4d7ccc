import { computed, ref } from 'vue'
import { getGenerationOrderList, SendBack } from '@/api/generationConfirmApi'
import type { Disposition, GenerationOrder } from '@/api/generationOrderApi'
import { send } from '@/composables/send'
import { usePagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { useSubmit } from '@/composables/useSubmit'
import { modal } from '@/runtime/modal'
import { showDialog } from '@/runtime/notices'
import { onPullDown } from '@/runtime/pages'

export type BatchConfirmation = ReturnType<typeof useBatchConfirmation>

interface Settings {
  /** Whether a pull-down, a confirmation and a send-back also clear the search text. */
  clearsSearch?: boolean
  /** Fields that each selected batch carries when it is posted. */
  extraFields?: (row: GenerationOrder) => object
}

/** Lists the waiting and the confirmed batches of one disposition, with selection and send-back. */
export function useBatchConfirmation(
  disposition: Disposition,
  { clearsSearch, extraFields }: Settings = {},
) {
  const code = ref('')
  const current = ref(0)
  const isWaiting = computed(() => current.value === 0)

  function clear() {
    selection.clear()
    if (clearsSearch) code.value = ''
  }
  // Registered before the list, which then reloads with the cleared search.
  onPullDown(clear)

  const list = usePagedList({
    query: () => ({ code: code.value, disposition, status: isWaiting.value ? 'DRK' : 'YQR' }),
    load: getGenerationOrderList,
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

  /** Returns false and shows a toast when no row is selected. */
  function hasChosen(): boolean {
    if (!checked.value.length) modal.msgError('请先选中数据！')
    return checked.value.length > 0
  }

  const { submit: sendBack, isBusy } = useSubmit(async () => {
    if (!hasChosen()) return
    const { confirm } = await showDialog({ text: '请确认是否退回选中记录！' })
    if (!confirm) return
    const texts = { loading: '正在提交中...', done: '退回成功！' }
    if (await send(() => SendBack(checked.value), texts)) await reset()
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
