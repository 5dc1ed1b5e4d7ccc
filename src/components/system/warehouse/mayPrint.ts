import { getFigureCodeInfo } from '@/api/figureCodeLabelApi'
import { send } from '@/composables/send'
import { showDialog } from '@/runtime/notices'

/** Returns whether a label may be printed. A code that is already in use needs a confirmation. */
export async function mayPrint(figureCode: string): Promise<boolean> {
  const reply = await send(() => getFigureCodeInfo({ figureCode }))
  if (!reply) return false
  if (!reply.data) return true
  const { confirm } = await showDialog({
    title: '系统提示',
    text: '当前数字识别码已经打印过，当前数字识别码已打印过，请确认是否继续打印？',
    confirmText: '确认',
  })
  return confirm
}
