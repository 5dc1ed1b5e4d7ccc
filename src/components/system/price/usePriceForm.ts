import { ref } from 'vue'
import type { PriceTotal } from '@/api/price/priceTotalApi'
import type { DataReply } from '@/api/request'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { useLeaveLater, useSubmit } from '@/composables/useSubmit'
import { useUploads } from '@/composables/useUploads'
import { usePage } from '@/runtime/pages'
import { readRecord } from '@/runtime/query'

/** Reads the query of a price form. `bundle` is the set being edited. */
export function usePriceQuery() {
  const { query } = usePage()
  const isEdit = query['viewType'] === 'edit'
  const record = isEdit ? readRecord<PriceTotal>(query, 'param') : undefined
  const bundle = record?.id ? (record as PriceTotal) : undefined
  return { isEdit, type: query['type'] || 'DC', bundle, isUsable: !isEdit || !!bundle }
}

/** The vouchers and the submit that both price forms share. */
export function usePriceSubmit(form: {
  /** The set being edited. */
  stored: PriceTotal | undefined
  vouchers: string[]
  errorOf: (vouchers: readonly string[]) => string
  request: (attachment: string) => Promise<DataReply>
}) {
  const vouchers = ref(form.vouchers)
  const fields = useFields({ stored: () => form.stored })
  const uploads = useUploads()
  const leaveLater = useLeaveLater()

  const { submit, isBusy } = useSubmit(async () => {
    if (!fields.isWellFormed() || !(await uploads.settled())) return
    if (!fields.check(() => form.errorOf(vouchers.value))) return
    const reply = await send(() => form.request(vouchers.value.join(',')), {
      loading: '正在提交中...',
      done: '提交成功！',
      failed: '提交失败！',
    })
    return reply && leaveLater()
  })

  return { vouchers, submit, isBusy, ifValid: fields.ifValid }
}
