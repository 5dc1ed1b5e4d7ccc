import { computed, ref, shallowRef } from 'vue'
import { addFigureCodeLabel, type FigureCodeLabel } from '@/api/warehouse/figureCodeLabelApi'
import { send } from '@/composables/send'
import { showDialog } from '@/runtime/notices'
import type { TagSize } from '@/utils/ble/label'
import { tagFromLabel } from '@/utils/ble/wasteLabel'

/** Asks whether to print a code that the server already holds. */
export async function confirmReprint(): Promise<boolean> {
  const { confirm } = await showDialog({
    title: '系统提示',
    text: '当前数字识别码已经打印过，当前数字识别码已打印过，请确认是否继续打印？',
    confirmText: '确认',
  })
  return confirm
}

/** The print preview of a stored label. Each print is added to the label's log. */
export function useLabelPreview() {
  const shown = shallowRef<FigureCodeLabel>()
  const isPreviewing = ref(false)

  return {
    shown,
    isPreviewing,
    tagFrom: computed(() => shown.value && tagFromLabel(shown.value)),
    preview(label: FigureCodeLabel) {
      shown.value = label
      isPreviewing.value = true
    },
    printDone({ printNum, tagSize }: { printNum: string | number; tagSize: TagSize }) {
      const label = shown.value
      if (!label) return
      const print = { printSize: tagSize, printNumber: printNum }
      void send(() => addFigureCodeLabel({ ...label, ...print }))
    },
  }
}
