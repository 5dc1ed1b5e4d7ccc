import { getFigureCodeInfo } from '@/api/figureCodeLabelApi'
import { isOk } from '@/api/request'
import { showDialog } from '@/runtime/notices'

/** Whether a label may be printed: a code that is in use already needs the user's word. */
export async function mayPrint(figureCode: string): Promise<boolean> {
  const reply = await getFigureCodeInfo({ figureCode })
  if (!isOk(reply)) return false
  if (!reply.data) return true
  const { confirm } = await showDialog({
    title: '系统提示',
    text: '当前数字识别码已经打印过，当前数字识别码已打印过，请确认是否继续打印？',
    confirmText: '确认',
  })
  return confirm
}
