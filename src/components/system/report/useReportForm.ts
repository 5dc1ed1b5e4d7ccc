import { type Ref, ref } from 'vue'
import type { TestItem } from '@/api/report/inspectReportApi'
import type { DataReply } from '@/api/request'
import { send } from '@/composables/send'
import { useFields } from '@/composables/useFields'
import { newRecord, useRecord } from '@/composables/useRecord'
import { returnTo, useSubmit } from '@/composables/useSubmit'
import { type PagePath, usePage } from '@/runtime/pages'
import { fillForm, keepNulls, type Served } from '@/utils/serverData'
import { blankItem } from './inspectReport'

type StoredReport = Served<{ inspectList: TestItem[] }>

/** Adds, shows or edits a report that is entered by hand, with its test items. */
export function useReportForm<T extends { inspectList?: TestItem[] | null }>(options: {
  blank: () => T
  load: (query: { id: string }) => Promise<DataReply<StoredReport>>
  add: (report: T) => Promise<DataReply>
  edit: (report: T) => Promise<DataReply>
  /** Returns the message for the first missing field, or "". */
  missing?: (report: T) => string
  list: PagePath
}) {
  const { type = 'add', id = '' } = usePage().query
  const form = ref(options.blank()) as Ref<T>
  const items = ref([blankItem()])

  const record = useRecord<StoredReport>(
    () => (type === 'add' ? newRecord({}) : id && options.load({ id })),
    (stored) => {
      // An edit sends the whole stored record back.
      form.value = { ...stored, ...fillForm(options.blank(), stored as Partial<T>) }
      const storedItems = (stored.inspectList ?? []).map((item) => ({ ...item }) as TestItem)
      if (storedItems.length) items.value = storedItems
    },
  )

  const fields = useFields({ stored: () => record.record.value })
  const { submit, isBusy } = useSubmit(async () => {
    if (!fields.check(() => options.missing?.(form.value))) return
    const report = { ...form.value, inspectList: items.value }
    const stored = record.record.value as Partial<T>
    const save = () =>
      type === 'add' ? options.add(report) : options.edit(keepNulls(report, stored))
    const texts = { loading: '正在提交...', done: '提交成功', failed: '提交失败' }
    if (!(await send(save, texts))) return
    await returnTo(options.list)
    return true
  })

  return { isView: type === 'view', form, items, record, submit, isBusy }
}
