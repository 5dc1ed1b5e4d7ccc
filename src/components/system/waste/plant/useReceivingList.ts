import { computed, ref } from 'vue'
import { logUnexpected } from '@/api/failures'
import { type DataReply, isOk } from '@/api/request'
import type { GenerationOrder } from '@/api/waste/generationOrderApi'
import { getHsManual, hsManual, type ToStorePage } from '@/api/waste/plantReceiveApi'
import { getHSGetVerifyList } from '@/api/waste/plantVerifyApi'
import { packageKey } from '@/components/system/waste/packageKey'
import { useLatest } from '@/composables/useLatest'
import { usePagedList } from '@/composables/usePagedList'

export type ReceivingTab = 'scanned' | 'toStore' | 'weighed' | 'records'

const flat = ({ code, data }: DataReply<ToStorePage>) => ({
  code,
  rows: data?.rows ?? [],
  total: data?.total ?? null,
})

/** The tabs, search and list of the receiving page, and the count of batches that wait. */
export function useReceivingList() {
  const tab = ref<ReceivingTab>('toStore')
  /** True on the two tabs whose batches have still to be weighed. */
  const isEntry = computed(() => tab.value === 'scanned' || tab.value === 'toStore')
  const typed = ref('')
  const applied = ref('')
  const hasSwitched = ref(false)
  const toStoreCount = ref(0)

  const paged = usePagedList<GenerationOrder, object, { tab: ReceivingTab; text: string }>({
    query: () => ({ tab: tab.value, text: applied.value }),
    async load({ tab, text, ...paging }) {
      const search = { value: text, code: '', oldValue: text, ...paging }
      if (tab === 'scanned') return flat(await getHsManual(search))
      if (tab === 'toStore') return flat(await hsManual(search))
      const status = tab === 'weighed' ? 'DRK' : 'YQR'
      return getHSGetVerifyList({ ...search, value: '', code: text, status, disposition: 'WFRC' })
    },
    onReply() {
      if (tab.value === 'toStore') toStoreCount.value = paged.total.value
    },
  })
  // Pages overlap when a label was scanned between them, and every scanned row is stored.
  const rows = computed(() => [
    ...new Map(paged.rows.value.map((row) => [packageKey(row), row])).values(),
  ])
  const list = { ...paged, rows }

  function show(next: ReceivingTab) {
    tab.value = next
    hasSwitched.value = true
    typed.value = applied.value = ''
    return list.restart()
  }

  const requestCount = useLatest(() =>
    hsManual({ value: '', code: '', oldValue: '', pageNum: 1, pageSize: 10 }),
  )

  async function recount() {
    const reply = await requestCount().catch(logUnexpected)
    if (reply && isOk(reply)) toStoreCount.value = Number(reply.data?.total) || 0
  }

  /** Shows a tab afresh after a change that may also have changed the waiting batches. */
  function reload(next = tab.value) {
    if (next !== 'toStore') void recount()
    return show(next)
  }

  /** Applies the typed text. The batch tabs empty the bar, so leaving it again drops the filter. */
  function search() {
    if (typed.value === applied.value) return
    applied.value = typed.value
    if (!isEntry.value) typed.value = ''
  }

  const tabs = computed(() => [
    { text: '扫码列表', value: 'scanned' as const },
    { text: '待入库', value: 'toStore' as const, badge: toStoreCount.value },
    { text: '确认重量', value: 'weighed' as const },
    { text: '入库记录', value: 'records' as const },
  ])
  const placeholder = computed(() => {
    if (!isEntry.value) return '请输入废物名称/代码/产生批次编码'
    return hasSwitched.value ? '请输入产废单位/废物名称/代码' : '请输入产废单位/废物名称'
  })

  const clearSearch = () => (applied.value = '')

  return { tab, tabs, isEntry, typed, placeholder, list, show, reload, search, clearSearch }
}
