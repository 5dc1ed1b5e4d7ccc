import type { fyResultCode } from '@/api/oilServer'
import { refreshPages } from '@/composables/refreshPages'
import { send } from '@/composables/send'
import { showDialog } from '@/runtime/notices'
import { openPage, topPage, usePage, type PagePath } from '@/runtime/pages'
import type { QueryInput } from '@/runtime/query'
import { wait } from '@/runtime/timers'

/** Sends a write to the oil server. Resolves with its result code, or undefined when it failed. */
export async function sendOil(request: () => Promise<fyResultCode>, loading = '提交中,请稍后...') {
  const reply = await send(async () => ({ code: 200, result: await request() }), { loading })
  return reply?.result
}

export async function askYesNo(text: string): Promise<boolean> {
  const answer = await showDialog({ title: '提示', text, confirmText: '是', cancelText: '否' })
  return answer.confirm
}

/**
 * Returns a function that opens a page over a saved form, once its toast has been read. Await it in
 * `useSubmit`: the form stays in the stack, so it is locked only until then.
 */
export function useOpenAfterSave() {
  const page = usePage()
  return async (path: PagePath, query: QueryInput) => {
    refreshPages()
    await wait(1000)
    if (topPage.value === page) openPage(path, query)
  }
}
