import { showDialog } from '@/runtime/notices'
import { openPage, type PagePath, useIsOnTop } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'
import { refreshPages } from '@/runtime/refreshPages'
import { wait } from '@/runtime/timers'

export async function askYesNo(text: string, title = '提示'): Promise<boolean> {
  const answer = await showDialog({ title, text, confirmText: '是', cancelText: '否' })
  return answer.confirm
}

/**
 * Returns a function that opens a page over a saved form, once its toast has been read. Await it in
 * `useSubmit`. The form stays in the stack, so it needs a lock of its own from then on.
 */
export function useOpenAfterSave(ms = 1000) {
  const isOnTop = useIsOnTop()
  return async (path: PagePath, query: QueryInput) => {
    refreshPages()
    await wait(ms)
    if (isOnTop.value) openPage(path, query)
  }
}
