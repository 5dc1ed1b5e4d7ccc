import { ref, type Ref } from 'vue'
import type { TestItem } from '@/api/inspectReportApi'
import type { DataReply } from '@/api/request'
import { isOk } from '@/api/request'
import { modal } from '@/runtime/modal'
import { showLoading, showToast } from '@/runtime/notices'
import { usePage, type PagePath } from '@/runtime/pages'
import { blankItem } from './inspectReport'
import { useFields } from '@/composables/useFields'
import { useRecord } from '@/composables/useRecord'
import { returnTo, useSubmit } from '@/composables/useSubmit'

/** A report entered by hand: added, viewed or edited, with the lines of what was tested. */
export function useReportForm<T extends { inspectList?: TestItem[] | null }>(options: {
  blank: () => T
  load: (query: { id: string }) => Promise<DataReply<T>>
  add: (report: T) => Promise<DataReply>
  edit: (report: T) => Promise<DataReply>
  list: PagePath
}) {
  const { type = 'add', id = '' } = usePage().query
  const form = ref(options.blank()) as Ref<T>
  const items = ref([blankItem()])

  const record = useRecord(
    async () =>
      type === 'add' ? { code: 200, data: options.blank() } : await options.load({ id }),
    (found) => {
      form.value = { ...found }
      if (found.inspectList?.length) items.value = structuredClone(found.inspectList)
    },
  )

  const fields = useFields()
  const { submit, isBusy } = useSubmit(async () => {
    const fault = fields.validate()
    if (fault) return showToast(fault)
    const close = showLoading('正在提交...')
    const report = { ...form.value, inspectList: items.value }
    const reply = await (type === 'add' ? options.add(report) : options.edit(report)).finally(close)
    if (!isOk(reply)) return
    modal.msgSuccess('提交成功')
    await returnTo(options.list)
    return true
  })

  return { isView: type === 'view', form, items, record, submit, isBusy }
}
