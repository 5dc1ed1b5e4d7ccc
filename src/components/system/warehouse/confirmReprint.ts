import { showDialog } from '@/runtime/notices'

/** Asks whether to print a code that the server already holds. */
export async function confirmReprint(): Promise<boolean> {
  const { confirm } = await showDialog({
    title: '系统提示',
    text: '当前数字识别码已经打印过，当前数字识别码已打印过，请确认是否继续打印？',
    confirmText: '确认',
  })
  return confirm
}
