import type { DataReply } from '@/api/request'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useLeaveLater, useSaved, useSubmit } from '@/composables/useSubmit'
import { openPage, type PagePath } from '@/runtime/pages'

export const incomplete = '请输入必填项！'

interface Consignment {
  /** The vehicle or the destination: with another one, the same goods are another load. */
  party: () => string
  /** Per line, what is being moved and its weight. */
  loads: () => [goods: unknown, weight: string][]
  /** Returns what is wrong with the consignment's own fields, or "". */
  validateHead: () => string
  /** The required values of all lines. */
  lineValues: () => string[]
  post: () => Promise<DataReply>
  ledger: PagePath
}

/**
 * Checks and posts a consignment, then opens its ledger above the form. The form stays filled, so
 * it cannot be sent again while it still holds one of the loads that were saved.
 */
export function useConsignment({
  party,
  loads,
  validateHead,
  lineValues,
  post,
  ledger,
}: Consignment) {
  const fields = useFields()
  const leaveLater = useLeaveLater()
  const { isSaved, markSaved } = useSaved(() =>
    loads().map(([goods, weight]) => [party().trim(), goods, Number(weight)]),
  )

  const { submit: sendAdd, isBusy } = useSubmit(async () => {
    const isMissing = lineValues().some((value) => !value.trim())
    const error = validateHead() || (isMissing ? incomplete : '')
    if (!fields.check(() => error, { icon: 'error' })) return
    if (!(await send(post, { loading: '正在提交...', done: '提交成功', failed: '提交失败' })))
      return
    markSaved()
    void leaveLater(1500, () => openPage(ledger))
  })

  const rowDel = (lines: unknown[], at: number) => lines.splice(at, 1)

  return { sendAdd, rowDel, isBusy, isSaved, ifValid: fields.ifValid }
}
