import { computed, ref, watch } from 'vue'
import { getGenerationOrderList, SendBack } from '@/api/generationConfirmApi'
import type { Disposition, GenerationOrder } from '@/api/generationOrderApi'
import { isOk } from '@/api/request'
import { modal } from '@/runtime/modal'
import { showDialog, showLoading } from '@/runtime/notices'
import { usePagedList } from '@/composables/usePagedList'
import { useSelection } from '@/composables/useSelection'
import { useSubmit } from '@/composables/useSubmit'

/** The batches of one destination: those that wait, to be ticked, and those that are confirmed. */
export function useBatchConfirmation(disposition: Disposition) {
  const code = ref('')
  const current = ref(0)
  const list = usePagedList<GenerationOrder>({
    load: (page) =>
      getGenerationOrderList({
        code: code.value,
        ...page,
        disposition,
        status: current.value ? 'YQR' : 'DRK',
      }),
  })
  const selection = useSelection(list.rows)
  watch([code, current], list.restart)

  const isWaiting = computed(() => current.value === 0)
  const weightTotal = computed(() => selection.total('weight'))

  /** False, with a notice, while nothing is ticked. */
  function hasChosen(): boolean {
    if (!selection.selected.value.length) modal.msgError('请先选中数据！')
    return selection.selected.value.length > 0
  }

  const { submit: sendBack, isBusy } = useSubmit(async () => {
    if (!hasChosen()) return
    const { confirm } = await showDialog({ text: '请确认是否退回选中记录！' })
    if (!confirm) return
    const close = showLoading('正在提交中...')
    const reply = await SendBack(selection.selected.value).finally(close)
    if (!isOk(reply)) return
    modal.msgSuccess('退回成功！')
    await list.restart()
  })

  return { code, current, list, selection, isWaiting, weightTotal, hasChosen, sendBack, isBusy }
}
